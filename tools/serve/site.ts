/*
 * Turns an address into a complete Reply: status, headers and body. The address is split and
 * decoded, then matched in turn against the generated answers, the files of the folder, the
 * brokerage's pages and the client's routes. HTML replies finally get a policy derived from the
 * same configuration text that the client receives, so the two agree on the brokerage's port.
 */
import { contentSecurityPolicy } from './content-security-policy';
import { PageReload } from './page-reload';
import { isFilePath, readSiteFile, SiteFile } from './site-files';

/** Where the shipped configuration expects the simulated brokerage. */
export const SHIPPED_BROKERAGE_PORT = 7001;
const LOCAL_BROKERAGE = new RegExp(`(localhost|127\\.0\\.0\\.1):${SHIPPED_BROKERAGE_PORT}`, 'g');
const JSON_TYPE = 'application/json; charset=utf-8';
const SCRIPT_TYPE = 'text/javascript; charset=utf-8';
/** The files of the program are joined after the build, by a tool with hashes of its own. */
const HASHED_NAME = /-[A-Z0-9]{8}\.\w+$|^\/[\w-]+-[\w-]{8}\.js$/;
/** Paths that the brokerage answers on the application's own address. */
const BROKERAGE_PAGES = /^\/(shared-remote-resources\/|verifyDetails$)/;

export interface Reply {
  readonly status: number;
  readonly headers: Readonly<Record<string, string>>;
  readonly body: Buffer;
  /**
   * Set for files sent as they are; the server builds the ETag from it and remembers the packed
   * body under it.
   */
  readonly version?: string;
}

interface Target {
  /**
   * Already decoded, whereas the query stays as it was sent, with its question mark.
   */
  readonly path: string;
  readonly query: string;
}

export interface SiteOptions {
  /** The built application. */
  readonly folder: string;
  readonly brokeragePort: number;
  readonly reload?: PageReload;
}

/** Decides what each address of the application answers. */
export class Site {
  constructor(private readonly options: SiteOptions) {}

  async reply(address: string): Promise<Reply> {
    const target = readAddress(address);
    if (!target) return failure(400, 'This address cannot be read.');
    const reply = await this.find(target);
    if (!reply.headers['Content-Type']?.startsWith('text/html')) return reply;
    // Read again for each HTML reply, so an edited configuration counts at once. Text that is not
    // JSON makes `reply` reject.
    const policy = contentSecurityPolicy(JSON.parse(await this.configurationText()));
    return { ...reply, headers: { ...reply.headers, 'Content-Security-Policy': policy } };
  }

  /**
   * The order matters: the start page and the configuration are altered on their way out, so they
   * must be caught before the plain file lookup. A file in the folder wins over a brokerage page
   * of the same path.
   */
  private async find({ path, query }: Target): Promise<Reply> {
    if (path === '/' || path === '/index.html') return this.startPage();
    if (path === '/app-config.json') return success(JSON_TYPE, await this.configurationText());
    // Without reload the right side is undefined, which equals no path.
    if (path === this.options.reload?.scriptPath) return success(SCRIPT_TYPE, this.options.reload.script);
    const file = await readSiteFile(this.options.folder, path);
    if (file) return fileReply(file, HASHED_NAME.test(path));
    if (BROKERAGE_PAGES.test(path)) return this.askBrokerage(encodeURI(path) + query);
    // "/main-00000000.js" is a 404, while "/fd-pages/ACME.NSDQ" has no known extension and is left
    // to the client's router.
    return isFilePath(path) ? failure(404, 'There is no such file.') : this.startPage();
  }

  /** What every route of the client begins with. */
  private async startPage(): Promise<Reply> {
    const page = await readSiteFile(this.options.folder, '/index.html');
    if (!page) return failure(503, 'The application has not been built yet.');
    const text = page.body.toString();
    return success(page.type, this.options.reload?.addTo(text) ?? text);
  }

  /** The shipped configuration, pointed at the brokerage that runs behind this site. */
  private async configurationText(): Promise<string> {
    const file = await readSiteFile(this.options.folder, '/app-config.json');
    // A missing file counts as an empty configuration.
    return (file?.body.toString() ?? '{}').replace(LOCAL_BROKERAGE, `$1:${this.options.brokeragePort}`);
  }

  private async askBrokerage(address: string): Promise<Reply> {
    const ask = () => fetch(`http://127.0.0.1:${this.options.brokeragePort}${address}`);
    try {
      const answer = await ask().catch(ask); // a line that was kept open may be closed just when it is used again
      const type = answer.headers.get('Content-Type') ?? 'application/octet-stream';
      const body = Buffer.from(await answer.arrayBuffer());
      return { status: answer.status, headers: { 'Content-Type': type, 'Cache-Control': 'no-cache' }, body };
    } catch {
      // Reached when the second attempt fails too, or when the body breaks off.
      return failure(502, 'The brokerage does not answer.');
    }
  }
}

function readAddress(address: string): Target | undefined {
  try {
    // The base merely lets a bare path parse. Dot segments are resolved here, but an encoded slash
    // appears only after decoding, so `readSiteFile` has to check the decoded path. A malformed
    // escape such as "/%" throws and gives undefined.
    const url = new URL(address, 'http://localhost');
    return { path: decodeURIComponent(url.pathname), query: url.search };
  } catch {
    return undefined;
  }
}

function fileReply(file: SiteFile, hashed: boolean): Reply {
  // A hashed name may be kept for a year, since new content gets a new name; others are asked for
  // again each time.
  const caching = hashed ? 'public, max-age=31536000, immutable' : 'no-cache';
  return {
    status: 200,
    headers: { 'Content-Type': file.type, 'Cache-Control': caching },
    body: file.body,
    version: file.version,
  };
}

function success(type: string, text: string): Reply {
  return { status: 200, headers: { 'Content-Type': type, 'Cache-Control': 'no-cache' }, body: Buffer.from(text) };
}

function failure(status: number, text: string): Reply {
  // `no-store` keeps a passing failure, such as the 503 before the first build, from being shown
  // later.
  return {
    status,
    headers: { 'Content-Type': 'text/plain; charset=utf-8', 'Cache-Control': 'no-store' },
    body: Buffer.from(text),
  };
}
