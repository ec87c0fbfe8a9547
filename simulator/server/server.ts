import { createServer, IncomingMessage, Server, ServerResponse } from 'node:http';
import { createServer as createSecureServer } from 'node:https';
import type { AddressInfo } from 'node:net';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import type { Clock } from '../clock/clock';
import { Area, findArea } from './area';
import { httpRequest, readBody, writeAnswer } from './http-answers';
import { Line, Traffic } from './line';
import { logFailure, type Log } from './log';
import { isTooDeep } from './nesting';
import { Origins } from './origins';
import type { HttpAnswer } from './routes';
import type { Wording } from './wording';

const MAX_FRAME_BYTES = 256 * 1024;
/** Browsers run the timers of hidden tabs once a minute, so a silent client may still be there. */
const SILENCE_MS = 150_000;
const SILENCE_CHECK_MS = 10_000;
/** Longer than clients keep an idle line, or it is closed just when it carries the next request. */
const KEEP_ALIVE_MS = 600_000;

export interface ServerOptions {
  /** Asked for each request, because the areas change when the brokerage starts anew. */
  readonly areas: () => readonly Area[];
  /** Real time in earnest; limits and faults of lines count in it. */
  readonly lineClock: Clock;
  readonly origins: Origins;
  readonly log: Log;
  /** Hears of every message on a socket. */
  readonly traffic?: Traffic;
  /** How answers and news are worded; as the areas give them when left out. */
  /** Asked for each new line and each HTTP answer. */
  readonly wording?: () => Wording | undefined;
  /** Certificate and key as PEM texts; without them the server speaks plain HTTP. */
  readonly tls?: { readonly cert: string; readonly key: string };
}

/** HTTP and sockets of all areas on one port, open to this machine alone. */
export class BrokerageServer {
  readonly lines = new Set<Line>();
  private readonly http: Server;
  private readonly sockets = new WebSocketServer({ noServer: true, maxPayload: MAX_FRAME_BYTES });
  private readonly silenceCheck;

  constructor(private readonly options: ServerOptions) {
    const answer = (request: IncomingMessage, response: ServerResponse): void => void this.answer(request, response);
    this.http = options.tls ? createSecureServer(options.tls, answer) : createServer(answer);
    this.http.keepAliveTimeout = KEEP_ALIVE_MS;
    this.http.on('upgrade', (request: IncomingMessage, socket: Duplex, head: Buffer) =>
      this.upgrade(request, socket, head),
    );
    this.silenceCheck = options.lineClock.every(SILENCE_CHECK_MS, () => this.dropSilentLines());
  }

  /** Gives the port, which the system chooses for 0. */
  listen(port: number): Promise<number> {
    return new Promise((resolve, reject) => {
      this.http.once('error', reject);
      this.http.listen(port, '127.0.0.1', () => resolve((this.http.address() as AddressInfo).port));
    });
  }

  close(): Promise<void> {
    this.silenceCheck.cancel();
    for (const line of this.lines) line.drop();
    this.http.closeAllConnections();
    return new Promise(resolve => this.http.close(() => resolve()));
  }

  private async answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const { origins, log } = this.options;
    try {
      if (request.method === 'OPTIONS') {
        writeAnswer(response, { status: 204 }, origins.preflight(request.headers));
        return;
      }
      await this.route(request, answer => writeAnswer(response, answer, origins.headers(request.headers)));
    } catch (error) {
      logFailure(log, request.method ?? 'A request', error);
      if (!response.headersSent) writeAnswer(response, { status: 500 }, origins.headers(request.headers));
    }
  }

  private async route(request: IncomingMessage, reply: (answer: HttpAnswer) => void): Promise<void> {
    const address = addressOf(request);
    const place = address && findArea(this.options.areas(), decodePath(address.pathname));
    if (!place) return reply({ status: 404 });
    const { area, path } = place;
    if (area.admits?.(request) === false) return reply({ status: 403 });
    const route = area.routes.findRoute(request.method ?? 'GET', path);
    if (!route) return reply({ status: 404 });
    const body = await readBody(request);
    if (body === undefined) return reply({ status: 413 });
    if (isTooDeep(body)) return reply({ status: 400 });
    if (area.faults.refusal(path) !== undefined) return reply({ status: 503 });
    const answer = await route.answer(httpRequest(request, address, path, body));
    area.faults.pass(path, () => reply(this.options.wording?.()?.answer(path, answer) ?? answer));
  }

  private upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    const { areas, origins, lineClock, traffic, wording } = this.options;
    const address = addressOf(request);
    const place = address && findArea(areas(), decodePath(address.pathname));
    const endpoint = place?.area.routes.findEndpoint(place.path);
    const origin = request.headers.origin;
    if (!place || !endpoint || (origin !== undefined && !origins.allows(origin))) {
      socket.end(`HTTP/1.1 ${endpoint ? '403 Forbidden' : '404 Not Found'}\r\nConnection: close\r\n\r\n`);
      return;
    }
    this.sockets.handleUpgrade(request, socket, head, client => {
      // A frame above the limit arrives here after the library has closed the socket with code 1009.
      client.on('error', error => this.options.log(`${endpoint.channel} socket: ${error.message}`));
      const line = new Line(client, endpoint, place.area.faults, lineClock, traffic, wording?.());
      this.lines.add(line);
      client.on('close', () => this.lines.delete(line));
    });
  }

  private dropSilentLines(): void {
    const oldest = this.options.lineClock.now() - SILENCE_MS;
    for (const line of this.lines) if (line.lastFrame < oldest) line.drop();
  }
}

function addressOf(request: IncomingMessage): URL | undefined {
  const address = `http://localhost${request.url ?? '/'}`;
  return URL.canParse(address) ? new URL(address) : undefined;
}

function decodePath(path: string): string {
  try {
    return decodeURIComponent(path);
  } catch {
    return path;
  }
}
