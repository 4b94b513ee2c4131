import { randomBytes, randomUUID } from 'node:crypto';
import type { Call, Entry, Extension, Values, World } from '../extension.ts';
import { order } from '../filter.ts';
import { formIn, isMultipart } from '../multipart.ts';
import { forbidden, invalid } from '../refusal.ts';
import { SEEDED_FILES } from '../seed/back-office/map-file.ts';
import { isObject, pick } from '../values.ts';

const LARGEST_FILE = 25 * 1024 * 1024;
const MOST_CHUNKS = 100;
/** The memory that a chunk takes besides its content. */
const BYTES_PER_CHUNK = 300;
/** How long an upload may take. */
const UPLOAD_MS = 60 * 60 * 1000;

/** Accepted files by extension: the content type to serve them with, and their first bytes. */
const ACCEPTED: Record<string, [type: string, start: string]> = {
  jpg: ['image/jpeg', '\xff\xd8\xff'],
  jpeg: ['image/jpeg', '\xff\xd8\xff'],
  png: ['image/png', '\x89PNG'],
  gif: ['image/gif', 'GIF8'],
  webp: ['image/webp', 'RIFF'],
  pdf: ['application/pdf', '%PDF'],
  kmz: ['application/vnd.google-earth.kmz', 'PK\x03\x04'],
  // Text or binary.
  crt: ['application/x-x509-ca-cert', ''],
  key: ['application/octet-stream', ''],
};

/** A shop's logins at its bank. Superusers upload them for the server alone: nobody can download them. */
const CREDENTIALS = ['crt', 'key'];

/** Types of record that an upload creates. */
type Uploaded = 'Media' | 'ProductMedia';

interface StoredFile {
  body: Uint8Array<ArrayBuffer>;
  type: string;
  isPrivate?: boolean;
}

interface Chunk {
  bytes: Buffer;
  name: string;
  number: number;
}

export const UPLOADS: Extension = {
  actions: {
    'POST media': (call) => startUpload('Media', call),
    'PATCH media/:id': (call) => continueUpload('Media', call),
    'POST store/product-images': (call) => startUpload('ProductMedia', call),
    'PATCH store/product-images/:id': (call) => continueUpload('ProductMedia', call),
  },
  types: {
    Media: {
      order: ['-created'],
      secret: ['owner', 'is_sent'],
      fileSize: ({ bytes, total_chunks }) =>
        (Number(bytes) || 0) + (Number(total_chunks) || 0) * BYTES_PER_CHUNK,
      isDisposable: () => true,
      removing: ({ is_sent }, { superuser }) => {
        if (!superuser && is_sent) throw forbidden('O arquivo já foi enviado.');
      },
      removed: dropFile,
    },
    ProductMedia: { order: ['position'], removed: dropFile },
    Product: {
      computed: {
        has_image: (product, { world }) => !!firstPicture(product, world),
        first_image: (product, { world }) => firstPicture(product, world)?.file_url ?? null,
        first_image_alt: (product, { world }) => firstPicture(product, world)?.alt ?? null,
      },
    },
  },
};

/** Notes the files in a form's answer. From now on, visitors can't delete them. */
export function noteSent(answer: Entry, world: World): void {
  for (const [path] of JSON.stringify(answer.data).matchAll(/\/media\/[\w./-]+/g))
    for (const { id } of world.with('Media', 'file_url', path)) world.change('Media', id, { is_sent: true });
}

function dropFile(media: Entry, { world }: Call): void {
  files(world).delete(String(media.file_url));
  uploads(world).delete(media);
}

const firstPicture = (product: Entry, world: World) =>
  [...world.with('ProductMedia', 'product', product.id)].sort((one, other) =>
    order(one.position, other.position),
  )[0];

/** Links the pictures of a new product, which were uploaded before it had an id. */
export function takePictures(product: Entry, { body, world }: Call): void {
  const links = isObject(body) && isObject(body.data) && body.data.relationships;
  const images = isObject(links) && isObject(links.images) && links.images.data;
  for (const image of Array.isArray(images) ? images : [])
    if (world.get('ProductMedia', image?.id)) world.change('ProductMedia', image.id, { product: product.id });
}

/** A file that was uploaded to this copy of the shop, by its path. */
export const uploadedFile = (world: World, path: string): StoredFile | undefined => files(world).get(path);

async function startUpload(type: Uploaded, call: Call): Promise<Response> {
  const form = await formOf(call);
  const chunk = await chunkOf(form);
  const extension = String(form.get('extension')).toLowerCase();
  const bytes = Number(form.get('bytes'));
  const isAccepted = call.superuser || !CREDENTIALS.includes(extension);
  if (!isAccepted || !Object.hasOwn(ACCEPTED, extension)) throw invalid('Esse tipo de arquivo não é aceito.');
  const total_chunks = Number(form.get('total_chunks') ?? 1);
  if (!(bytes <= LARGEST_FILE)) throw invalid('O arquivo é grande demais.');
  if (!(bytes >= 0 && total_chunks >= 0 && total_chunks <= MOST_CHUNKS))
    throw invalid('O arquivo tem partes demais.');
  const extras = extrasOf(form);
  const row = call.save(type, {
    id: extras.is_secure ? randomUUID() : undefined,
    alt: '',
    ...extras,
    file: chunk.name,
    content_type: ACCEPTED[extension]![0],
    extension,
    bytes,
    total_chunks,
    current_chunk: chunk.number,
  });
  const { world } = call;
  world.after(UPLOAD_MS, row, () => {
    if (row.file_url) return;
    world.remove(type, row.id);
    uploads(world).delete(row);
  });
  return call.one(type, storeChunk(type, row, chunk, world), 201);
}

async function continueUpload(type: Uploaded, call: Call): Promise<Response> {
  const { id } = call.params;
  if (!isMultipart(call.request))
    return call.one(type, call.save(type, pick(call.sent(type), ['alt', 'position']), id));
  const chunk = await chunkOf(await formOf(call));
  const row = call.save(type, { current_chunk: chunk.number }, id);
  return call.one(type, storeChunk(type, row, chunk, call.world));
}

/** Stores a chunk and, once all have arrived, the file. A chunk that is sent again replaces its earlier copy. */
function storeChunk(type: Uploaded, row: Entry, chunk: Chunk, world: World): Entry {
  // The file is complete: the app repeats the last chunk if its answer was lost.
  if (row.file_url) return row;
  const chunks = (uploads(world).get(row) ?? new Map<number, Buffer>()).set(chunk.number, chunk.bytes);
  uploads(world).set(row, chunks);
  const size = [...chunks.values()].reduce((sum, { length }) => sum + length, 0);
  const isComplete = chunks.size >= Number(row.total_chunks);
  const [, beginning] = ACCEPTED[String(row.extension)]!;
  const first = chunks.get(Math.min(...chunks.keys()))!;
  const isBroken =
    first.toString('latin1', 0, beginning.length) !== beginning ||
    (isComplete ? size !== row.bytes : size > Number(row.bytes));
  if (!isBroken && !isComplete) return row;

  uploads(world).delete(row);
  if (isBroken) {
    world.remove(type, row.id);
    throw invalid('O arquivo chegou incompleto ou não é do tipo indicado.');
  }
  const parts = [...chunks].sort(([one], [other]) => one - other).map(([, part]) => part);
  return world.change(type, row.id, storeFile(row, Buffer.concat(parts), world));
}

/** Stores a file and returns its URLs, for its record. */
function storeFile(
  { file, content_type, extension, is_secure }: Values,
  body: Uint8Array<ArrayBuffer>,
  world: World,
): Values {
  const type = String(content_type);
  // The random path protects private files: only callers who may read the record learn it.
  const path = `/media/${randomBytes(12).toString('hex')}/${String(file)}`;
  if (!CREDENTIALS.includes(String(extension)))
    files(world).set(path, { body, type, isPrivate: !!is_secure });
  const isPicture = type.startsWith('image/');
  return {
    file_url: path,
    ...(isPicture && { image_link_lg: path, image_link_md: path, image_link_sm: path }),
  };
}

/** Keeps a JPEG that came as base64 within another record, as a private file. */
export function addPhoto(base64: unknown, { world, user }: Call): Entry {
  const bytes = Buffer.from(String(base64), 'base64');
  const [type, beginning] = ACCEPTED.jpg!;
  if (bytes.toString('latin1', 0, beginning.length) !== beginning) throw invalid('A foto não é um JPEG.');
  const photo = {
    alt: '',
    file: 'foto.jpg',
    content_type: type,
    extension: 'jpg',
    is_secure: true,
    owner: user?.id,
    created: new Date().toISOString(),
  };
  return world.add('Media', { ...photo, ...storeFile(photo, bytes, world) });
}

const uploads = (world: World) => world.state('uploads', () => new Map<Entry, Map<number, Buffer>>());
const files = (world: World) => world.state('files', () => new Map<string, StoredFile>(SEEDED_FILES));

async function formOf(call: Call): Promise<FormData> {
  const form = await formIn(call.request).catch(() => undefined);
  if (!form) throw invalid('O envio não é um formulário com arquivo.');
  return form;
}

async function chunkOf(form: FormData): Promise<Chunk> {
  const file = form.get('file');
  const number = Number(form.get('current_chunk') ?? 1);
  if (!(file instanceof File) || !Number.isInteger(number)) throw invalid('Nenhum arquivo foi enviado.');
  const name = file.name.normalize('NFD').replace(/[^\w.-]+/g, '') || 'arquivo';
  return { bytes: Buffer.from(await file.arrayBuffer()), name, number };
}

function extrasOf(form: FormData): Values {
  const product = productIn(String(form.get('product')));
  return {
    is_secure: form.get('is_secure') === 'true',
    ...(form.has('position') && { position: Number(form.get('position')) }),
    ...(product && { product }),
  };
}

/** The id of the product in the form; undefined for a new product, which has none yet. */
function productIn(text: string): string | undefined {
  try {
    const product: unknown = JSON.parse(text);
    return isObject(product) && product.id ? String(product.id) : undefined;
  } catch {
    return undefined;
  }
}
