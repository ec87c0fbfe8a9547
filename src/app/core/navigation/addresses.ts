import { DefaultUrlSerializer } from '@angular/router';

/** First parts of addresses that choose the application mode and go on to the rest. */
const MODE_PREFIXES: readonly string[] = ['web', 'mob', 'desktop', 'mobile'];
/** First parts of the addresses that a login may lead to. */
const PRIVATE_PATHS: readonly string[] = ['secure', 'one-stop-trade', ...MODE_PREFIXES];

const urlSerializer = new DefaultUrlSerializer();

/** The path of the page itself, without other outlets, query, mode and leading "/", as menus write it. */
export function primaryPath(address: string): string {
  const segments: string[] = [];
  let group = urlSerializer.parse(address).root.children['primary'];
  while (group) {
    segments.push(...group.segments.map(segment => segment.path));
    group = group.children['primary'];
  }
  return segments.slice(MODE_PREFIXES.includes(segments[0] ?? '') ? 1 : 0).join('/');
}

/** An address of our own that only a logged-in user can see. */
export function isPrivateAddress(address: string, origin: string): boolean {
  const target = URL.parse(address, `${origin}/`);
  return target?.origin === origin && PRIVATE_PATHS.includes(target.pathname.split('/')[1] ?? '');
}

/** An address from outside that the page may leave for: only https, on this machine also http; null for any other. */
export function safeAddress(text: unknown): string | null {
  const url = typeof text === 'string' ? URL.parse(text) : null;
  const isLocal = url?.protocol === 'http:' && ['localhost', '127.0.0.1', '[::1]'].includes(url.hostname);
  return url && (url.protocol === 'https:' || isLocal) ? url.href : null;
}
