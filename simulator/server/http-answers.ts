/*
 * Translates between Node's HTTP objects and the plain requests and answers that routes work with.
 * A body is read first, under a size limit, and then goes into the request; on the way back the
 * kind of body decides its encoding and content type.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import type { HttpAnswer, HttpRequest } from './routes';

/** Preferences with many workspaces are the largest bodies that clients send. */
const MAX_BODY_BYTES = 2 * 1024 * 1024;

/** Reads the body; nothing comes back when it is too long. */
export async function readBody(request: IncomingMessage): Promise<string | undefined> {
  const chunks: Buffer[] = [];
  let length = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    length += chunk.length;
    // Chunks above the limit are counted but not kept, so memory stays bounded while the request
    // is read to its end. Decoding waits for the joined bytes, because a character may be split
    // between two chunks.
    if (length <= MAX_BODY_BYTES) chunks.push(chunk);
  }
  return length > MAX_BODY_BYTES ? undefined : Buffer.concat(chunks).toString('utf8');
}

export function httpRequest(request: IncomingMessage, address: URL, path: string, body: string): HttpRequest {
  return {
    method: request.method ?? 'GET',
    path,
    query: address.searchParams,
    headers: request.headers,
    body,
    bearer: /^Bearer +(\S+)$/i.exec(request.headers.authorization ?? '')?.[1],
  };
}

export function writeAnswer(response: ServerResponse, answer: HttpAnswer, headers: Record<string, string>): void {
  const { body, type } = encodeBody(answer.body);
  // Later entries win: a route that sets `Content-Type` itself, as an HTML page does, replaces the
  // type derived from its body.
  response.writeHead(answer.status ?? 200, {
    'Content-Type': type,
    'Cache-Control': 'no-store',
    'X-Content-Type-Options': 'nosniff',
    ...headers,
    ...answer.headers,
  });
  response.end(body);
}

function encodeBody(body: unknown): { readonly body: string | Uint8Array; readonly type: string } {
  // Only undefined means an empty body; null goes on to JSON and leaves as the text "null".
  if (body === undefined) return { body: '', type: 'text/plain; charset=utf-8' };
  if (typeof body === 'string') return { body, type: 'text/plain; charset=utf-8' };
  if (body instanceof Uint8Array) return { body, type: 'application/octet-stream' };
  return { body: JSON.stringify(body), type: 'application/json; charset=utf-8' };
}
