import type { IncomingHttpHeaders } from 'node:http';

export interface HttpRequest {
  readonly method: string;
  /** Decoded path, without the prefix of the demo environment: `/search/symbols`. */
  readonly path: string;
  readonly query: URLSearchParams;
  readonly headers: IncomingHttpHeaders;
  readonly body: string;
  /** The token of `Authorization: Bearer`, for `Sessions.bearer()`. */
  readonly bearer: string | undefined;
}

export interface HttpAnswer {
  /** 200 when left out. */
  readonly status?: number;
  readonly headers?: Readonly<Record<string, string>>;
  /** Text and bytes leave as they stand, everything else as JSON. */
  readonly body?: unknown;
}

export interface HttpRoute {
  readonly method: 'GET' | 'POST' | 'PUT' | 'DELETE';
  /** Answers this path and everything below it, unless a longer path is registered too. */
  readonly path: string;
  readonly answer: (request: HttpRequest) => HttpAnswer | Promise<HttpAnswer>;
}

export type SocketChannel = 'Trade' | 'TradePush' | 'Price' | 'PriceMeta';

/** The server's end of one socket. */
export interface ClientSocket {
  /**
   * `type` names an answer for the control commands: "1/101" on trade sockets, "41" on price sockets. They may hold it
   * back or lose it; `gone` is called when it has left or was lost.
   */
  send(text: string, type?: string, gone?: () => void): void;
  /** Tells whose socket this is, so that control commands find it. */
  identify(userId: string | undefined): void;
  close(code?: number, reason?: string): void;
  /** Bytes that wait for a slow reader. */
  readonly waitingBytes: number;
}

export interface Conversation {
  text(frame: string): void;
  /** 1000 means that the client closed on purpose. */
  closed(code: number): void;
}

export interface SocketEndpoint {
  readonly path: string;
  readonly channel: SocketChannel;
  /** Answers a request that came above the limit of requests a second. */
  readonly tooManyRequests: string;
  readonly open: (socket: ClientSocket) => Conversation;
}

/** What one environment answers, by path. */
export class Routes {
  private readonly routes: HttpRoute[] = [];
  private readonly endpoints = new Map<string, SocketEndpoint>();

  http(...routes: readonly HttpRoute[]): void {
    this.routes.push(...routes);
    this.routes.sort((one, other) => other.path.length - one.path.length);
  }

  socket(endpoint: SocketEndpoint): void {
    this.endpoints.set(endpoint.path, endpoint);
  }

  findRoute(method: string, path: string): HttpRoute | undefined {
    return this.routes.find(route => route.method === method && isBelow(route.path, path));
  }

  findEndpoint(path: string): SocketEndpoint | undefined {
    return this.endpoints.get(path);
  }
}

function isBelow(prefix: string, path: string): boolean {
  return path === prefix || path.startsWith(prefix.endsWith('/') ? prefix : `${prefix}/`);
}
