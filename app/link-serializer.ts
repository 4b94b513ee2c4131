import { Location } from '@angular/common';
import { DefaultUrlSerializer, type UrlTree } from '@angular/router';

/**
 * Reads the addresses that people write in links. A slash at the end would be one more path segment, and a plain "%", as
 * in `?q=100%`, an error. `?q=milk&q=tea` means "tea": pages expect one text for each parameter, not a list.
 */
export class LinkSerializer extends DefaultUrlSerializer {
  override parse(url: string): UrlTree {
    const tree = super.parse(Location.stripTrailingSlash(url).replace(/%(?![\da-f]{2})/gi, '%25'));
    for (const [name, value] of Object.entries<unknown>(tree.queryParams))
      if (Array.isArray(value)) tree.queryParams[name] = value.at(-1);
    return tree;
  }
}
