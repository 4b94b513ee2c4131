import { DefaultUrlSerializer } from '@angular/router';

const addresses = new DefaultUrlSerializer();

/** The screens for signing in and out, and the path segments "." and "..", which lead to another path. */
const REFUSED = /^\/auth(?![^/;?#])|^[^?#]*\/\.\.?(?![^/;?#])/;

/**
 * The path that a link's `redirect` parameter asks the app to open; undefined for one outside the app, since
 * anybody can write such links, and for the screens for signing in and out, which would redirect again.
 */
export function innerPath(url: unknown): string | undefined {
  if (typeof url !== 'string' || !/^\/(?![/\\])/.test(url)) return undefined;
  const path = url.split(/[?#]/, 1)[0]!;
  const pieces = path.split('/').filter(Boolean);
  try {
    const address = addresses.serialize(addresses.parse(`/${pieces.join('/')}${url.slice(path.length)}`));
    return REFUSED.test(address) ? undefined : address;
  } catch {
    return undefined;
  }
}
