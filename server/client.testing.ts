import { randomUUID } from 'node:crypto';
import { createApp } from './app.ts';
import { DEMO_PASSWORD } from './seed/core.ts';

const app = createApp({ test: true });

interface Answer {
  status: number;
  // Tests read whatever the server sends.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  body: any;
}

/** A client of the server with its own copy of the shop; `as` signs in one of the demo's people there. */
export class Visitor {
  private readonly headers: Record<string, string>;
  private readonly address: string;
  private readonly hasLeft: boolean;

  constructor(
    headers: Record<string, string> = { 'x-world': randomUUID() },
    address = '127.0.0.1',
    hasLeft = false,
  ) {
    this.headers = headers;
    this.address = address;
    this.hasLeft = hasLeft;
  }

  async as(name: string, password = DEMO_PASSWORD): Promise<Visitor> {
    const sent = { username_or_email: `${name}@example.org`, password };
    const { body } = await this.post('token/', sent);
    return new Visitor({ ...this.headers, Authorization: `Bearer ${body.data.token}` }, this.address);
  }

  /** Somebody else in the same copy of the shop, at another network address. */
  elsewhere = (address = '127.0.0.2') => new Visitor(this.headers, address);

  /** The same person, whose connections end before the server has answered. */
  leaving = () => new Visitor(this.headers, this.address, true);

  /** The same person in another copy of the shop. */
  anew = () => new Visitor({ ...this.headers, 'x-world': randomUUID() });

  get = (path: string) => this.ask('GET', path);
  delete = (path: string) => this.ask('DELETE', path);
  post = (path: string, body: unknown) => this.ask('POST', path, body);
  patch = (path: string, body: unknown) => this.ask('PATCH', path, body);

  async ask(method: string, path: string, body?: unknown): Promise<Answer> {
    const answer = await this.fetch(method, path.startsWith('/') ? path : `/api/${path}`, body);
    const text = await answer.text();
    return { status: answer.status, body: text && JSON.parse(text) };
  }

  async fetch(method: string, path: string, body?: unknown): Promise<Response> {
    const isPlain = body !== undefined && !(body instanceof FormData) && typeof body !== 'string';
    const url = new URL(path, 'http://localhost:4200').href;
    const headers = {
      ...this.headers,
      ...(!(body instanceof FormData) && { 'Content-Type': 'application/vnd.api+json' }),
    };
    const sent = isPlain ? JSON.stringify(body) : body;
    const incoming = { socket: { remoteAddress: this.address, destroyed: this.hasLeft } };
    return app.request(url, { method, headers, body: sent }, { incoming });
  }
}

/** A JSON:API document; links are given as `field: [type, id]`. */
export function document(
  type: string,
  attributes: object,
  links: Record<string, [string, string] | null> = {},
) {
  const relationships = Object.fromEntries(
    Object.entries(links).map(([field, link]) => [field, { data: link && { type: link[0], id: link[1] } }]),
  );
  return { data: { type, attributes, relationships } };
}
