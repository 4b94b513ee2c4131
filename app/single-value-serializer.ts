import { DefaultUrlSerializer, type UrlTree } from '@angular/router';

/** Reads `?q=milk&q=tea` as "tea": pages expect one text for each parameter, not a list. */
export class SingleValueSerializer extends DefaultUrlSerializer {
  override parse(url: string): UrlTree {
    const tree = super.parse(url);
    for (const [name, value] of Object.entries<unknown>(tree.queryParams))
      if (Array.isArray(value)) tree.queryParams[name] = value.at(-1);
    return tree;
  }
}
