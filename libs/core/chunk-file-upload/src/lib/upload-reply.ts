import type { HttpHeaders } from '@angular/common/http';

/** The body of an answer. The API writes documents: `data` for what it stored, `errors` for a refusal. */
export interface UploadResponse {
  data?: { id?: string; type?: string; attributes?: Record<string, unknown>; [member: string]: unknown };
  errors?: { detail?: string }[];
  [member: string]: unknown;
}

/**
 * The arguments that describe an answer to hooks. An item that ends without one has no body, and status 0 or
 * none.
 */
export type UploadReply = [response?: UploadResponse | null, status?: number, headers?: HttpHeaders];

/** A first chunk that was sent but not answered: the server may have created a record for it. */
export interface LostChunk {
  form: FormData;
  /** When it was first sent, by the phone's clock. */
  since: number;
}
