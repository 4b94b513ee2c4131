import { DefaultUrlSerializer } from '@angular/router';

const addresses = new DefaultUrlSerializer();

/** The screens for signing in and out, and pieces "." and "..", which the browser resolves to another address. */
const REFUSED = /^\/auth(?![^/;?#])|^[^?#]*\/\.\.?(?![^/;?#])/;

/**
 * Where a link's parameter asks the app to go next; undefined unless that is a place in the app, since such
 * links can come from anybody. The screens for signing in and out are none: they lead on to where it asks to go.
 */
export function innerPath(wish: unknown): string | undefined {
  if (typeof wish !== 'string' || !/^\/(?![/\\])/.test(wish)) return undefined;
  const [path] = wish.split(/[?#]/, 1);
  const pieces = path.split('/').filter(Boolean);
  try {
    const address = addresses.serialize(addresses.parse(`/${pieces.join('/')}${wish.slice(path.length)}`));
    return REFUSED.test(address) ? undefined : address;
  } catch {
    return undefined;
  }
}
