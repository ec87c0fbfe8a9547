import { readFile, stat } from 'node:fs/promises';
import { extname, join, sep } from 'node:path';

const TYPES: Readonly<Record<string, string>> = {
  '.css': 'text/css; charset=utf-8',
  '.gif': 'image/gif',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.pdf': 'application/pdf',
  '.png': 'image/png',
  '.svg': 'image/svg+xml; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.wasm': 'application/wasm',
  '.webmanifest': 'application/manifest+json; charset=utf-8',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
};

export interface SiteFile {
  readonly type: string;
  readonly body: Buffer;
  /** Changes with the content; names the version in `ETag`. */
  readonly version: string;
}

/** Whether a path can only mean a file. Routes may hold dots too: "fd-pages/ACME.NSDQ". */
export function isFilePath(path: string): boolean {
  return /^\/(assets|shared-remote-resources)\//.test(path) || extname(path).toLowerCase() in TYPES;
}

/** The file at a path of the site, unless it is missing, hidden or outside the folder. */
export async function readSiteFile(folder: string, path: string): Promise<SiteFile | undefined> {
  const file = join(folder, path);
  if (!file.startsWith(folder + sep) || path.includes('/.') || path.includes('\0')) return undefined;
  const found = await stat(file).catch(() => undefined);
  if (!found?.isFile()) return undefined;
  return {
    type: TYPES[extname(file).toLowerCase()] ?? 'application/octet-stream',
    body: await readFile(file),
    version: `${found.size.toString(36)}-${Math.trunc(found.mtimeMs).toString(36)}`,
  };
}
