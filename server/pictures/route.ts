import { drawPicture } from './index.ts';

const drawn = new Map<string, string>();

/** The file at `/media/<name>` for the demo shop's own pictures; undefined if there is none of that name. */
export function pictureFile(name: string): { body: string; type: string } | undefined {
  const body = drawn.get(name) ?? drawPicture(name);
  if (body === undefined) return undefined;
  drawn.set(name, body);
  return { body, type: 'image/svg+xml' };
}
