/*
 * Answers HTTP requests on the loopback addresses by asking one Site for a Reply and writing it
 * out, packed as the request accepts. Both listeners share that Site and one map of packed bodies.
 * A request passes the method check and the reload stream first, then goes through `reply` and
 * `send`.
 */
import { once } from 'node:events';
import { createServer, IncomingMessage, RequestListener, Server, ServerResponse } from 'node:http';
import { AddressInfo } from 'node:net';
import { pack, Packed } from './compression';
import { Reply, Site, SiteOptions } from './site';

/** Whoever publishes the application sends them with every file. */
export const HEADERS = {
  'X-Content-Type-Options': 'nosniff',
  'Referrer-Policy': 'strict-origin-when-cross-origin',
  'Cross-Origin-Opener-Policy': 'same-origin-allow-popups',
  'Permissions-Policy': 'camera=(), microphone=()',
  Vary: 'Accept-Encoding',
};

export interface SiteServer {
  readonly address: string;
  close(): Promise<void>;
}

/**
 * `once` rejects if the server emits an error before it listens, so a taken port or a missing
 * address reaches the caller as a rejection.
 */
async function listen(listener: RequestListener, host: string, port: number): Promise<Server> {
  const server = createServer(listener).listen(port, host);
  await once(server, 'listening');
  return server;
}

/** What has been packed once: each visitor asks for the same files. */
type PackedFiles = Map<string, Promise<Packed>>;

async function send(request: IncomingMessage, response: ServerResponse, reply: Reply, files: PackedFiles) {
  // The tag is weak because one version goes out in several encodings, whose bytes differ.
  const version = reply.version && `W/"${reply.version}"`;
  const headers = { ...HEADERS, ...reply.headers, ...(version ? { ETag: version } : {}) };
  if (version && request.headers['if-none-match'] === version) return response.writeHead(304, headers).end();
  const type = reply.headers['Content-Type'] ?? '';
  const accepted = String(request.headers['accept-encoding'] ?? '');
  const name = `${request.url ?? ''} ${reply.version ?? ''} ${accepted}`;
  const packed = files.get(name) ?? pack(reply.body, type, accepted);
  // The promise is stored before it is awaited, so simultaneous requests share one packing.
  // Replies without a version are packed anew each time, as nothing would tell that their content
  // changed.
  if (version) files.set(name, packed);
  const { body, encoding } = await packed;
  const length = { 'Content-Length': body.length, ...(encoding ? { 'Content-Encoding': encoding } : {}) };
  return response.writeHead(reply.status, { ...headers, ...length }).end(request.method === 'HEAD' ? undefined : body);
}

/** Serves the built application to this machine alone, under both of its local addresses. */
export async function serveSite(options: SiteOptions, port = 0): Promise<SiteServer> {
  const site = new Site(options);
  const files: PackedFiles = new Map();
  const listener: RequestListener = (request, response) => {
    const address = request.url ?? '/';
    if (request.method !== 'GET' && request.method !== 'HEAD') response.writeHead(405, { Allow: 'GET, HEAD' }).end();
    else if (address === options.reload?.eventsPath) options.reload.attach(response);
    else {
      site
        .reply(address)
        .then(reply => send(request, response, reply, files))
        .catch((error: unknown) => {
          console.error(`${address}:`, error);
          // Headers may already be out, so the connection is cut instead of leaving the browser
          // waiting.
          response.destroy();
        });
    }
  };
  const server = await listen(listener, '127.0.0.1', port);
  // With port 0 the system chooses, and the second listener must use the same number.
  const { port: taken } = server.address() as AddressInfo;
  // "localhost" means ::1 on many machines; some have no such address at all.
  const second = await listen(listener, '::1', taken).catch(() => undefined);
  return { address: `http://localhost:${taken}`, close: () => closeAll([server, ...(second ? [second] : [])]) };
}

async function closeAll(servers: readonly Server[]): Promise<void> {
  // `close` calls back once all connections have ended, so lasting ones, such as an event stream,
  // are cut first.
  for (const server of servers) server.closeAllConnections();
  await Promise.all(servers.map(server => new Promise(resolve => server.close(resolve))));
}
