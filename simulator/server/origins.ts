import type { IncomingHttpHeaders } from 'node:http';

const LOCAL_HOSTS = new Set(['localhost', '127.0.0.1', '[::1]']);

/** Origins that may use the brokerage from a browser: the application on this machine and those named by hand. */
export class Origins {
  constructor(private readonly named: readonly string[] = []) {}

  allows(origin: string): boolean {
    return this.named.includes(origin) || isLocal(origin);
  }

  /** Names the asking origin, because the client sends its credentials along. */
  headers(request: IncomingHttpHeaders): Record<string, string> {
    const origin = request.origin;
    if (origin === undefined || !this.allows(origin)) return { Vary: 'Origin' };
    return { Vary: 'Origin', 'Access-Control-Allow-Origin': origin, 'Access-Control-Allow-Credentials': 'true' };
  }

  preflight(request: IncomingHttpHeaders): Record<string, string> {
    return {
      ...this.headers(request),
      'Access-Control-Allow-Methods': 'GET, POST, PUT, DELETE',
      'Access-Control-Allow-Headers': request['access-control-request-headers'] ?? '',
      'Access-Control-Max-Age': '600',
    };
  }
}

/** Whether an address, or the text of a `Host` header behind "http://", names this machine. */
export function isLocal(address: string): boolean {
  return URL.canParse(address) && LOCAL_HOSTS.has(new URL(address).hostname);
}
