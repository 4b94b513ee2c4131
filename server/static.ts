import { readFile, stat } from 'node:fs/promises';
import { extname, join, normalize, sep } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import { createHash } from 'node:crypto';
import type { Context, Hono } from 'hono';
import { getMimeType } from 'hono/utils/mime';
import type { Env } from './env.ts';
import { sendFile } from './send-file.ts';

interface StoredFile {
  bytes: Buffer;
  type: string;
  etag: string;
  br?: Buffer;
  gzip?: Buffer;
}

/** Built files with a hash of their content in the name (main-3K7q_2aB.js): browsers may cache them for ever. */
const HASHED = /^\/(files\/)?[^/]+-[\w-]{8}\.\w+$/;
const COMPRESSIBLE = /^(text\/|image\/svg|application\/(json|javascript|manifest))|xml/;

/** Serves the built app. A path without a file is a route of the app and gets `index.html`. */
export function serveBuiltApp(app: Hono<Env>, folder: string): void {
  const files = new Map<string, { written: number; file: Promise<StoredFile> }>();
  const fileAt = async (path: string) => {
    const place = normalize(join(folder, path));
    if (!place.startsWith(normalize(folder) + sep)) return undefined;
    const found = await stat(place).catch(() => undefined);
    if (!found?.isFile()) return undefined;
    // Loads the file again if it has changed: the app may be rebuilt while the server runs.
    if (files.get(place)?.written !== found.mtimeMs)
      files.set(place, { written: found.mtimeMs, file: load(place) });
    return files.get(place)!.file;
  };

  app.get('*', async (c) => {
    const { path } = c.req;
    // A page's URL may contain a dot, like a file's; only a browser that opens a page asks for HTML.
    const isPage = !extname(path) || !!c.req.header('Accept')?.includes('text/html');
    const file = (extname(path) && (await fileAt(path))) || (isPage && (await fileAt('/index.html')));
    return file ? send(c, file, HASHED.test(path)) : c.notFound();
  });
}

async function load(place: string): Promise<StoredFile> {
  const bytes = await readFile(place);
  const type = getMimeType(place) ?? 'application/octet-stream';
  const etag = `"${createHash('sha1').update(bytes).digest('base64url')}"`;
  if (!COMPRESSIBLE.test(type) || bytes.length < 1024) return { bytes, type, etag };
  const [br, gzipped] = await Promise.all([
    promisify(brotliCompress)(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 11 } }),
    promisify(gzip)(bytes),
  ]);
  return { bytes, type, etag, br, gzip: gzipped };
}

function send(c: Context<Env>, file: StoredFile, forever: boolean): Response {
  c.header('Cache-Control', forever ? 'public, max-age=31536000, immutable' : 'no-cache');
  c.header('ETag', file.etag);
  if (c.req.header('If-None-Match') === file.etag) return c.body(null, 304);

  const accepted = c.req.header('Accept-Encoding') ?? '';
  const encoding = (['br', 'gzip'] as const).find((name) => file[name] && accepted.includes(name));
  if (encoding) c.header('Content-Encoding', encoding);
  c.header('Vary', 'Accept-Encoding');
  c.header('Content-Type', file.type);
  return sendFile(c, encoding ? file[encoding]! : file.bytes);
}
