const MOST_PARTS = 50;
const LONGEST_HEAD = 2000;

export const isMultipart = ({ headers }: Request) => !!headers.get('Content-Type')?.startsWith('multipart/');

/**
 * The form in a request with files; undefined if there is none. A form of a million tiny parts or headers is refused
 * unread: parsing it would keep everybody waiting for seconds.
 */
export async function formIn(request: Request): Promise<FormData | undefined> {
  const [, boundary] =
    /;\s*boundary="?([^";\s]{1,70})/i.exec(request.headers.get('Content-Type') ?? '') ?? [];
  if (!boundary) return undefined;
  const body = Buffer.from(await request.arrayBuffer());
  let parts = 0;
  for (let head = body.indexOf(`--${boundary}`); head >= 0; parts++) {
    const emptyLine = body.indexOf('\r\n\r\n', head);
    const content = emptyLine < 0 ? body.length : emptyLine;
    if (content - head > LONGEST_HEAD || parts > MOST_PARTS) return undefined;
    head = body.indexOf(`--${boundary}`, content);
  }
  const headers = { 'Content-Type': `multipart/form-data; boundary="${boundary}"` };
  return new Response(body, { headers }).formData();
}
