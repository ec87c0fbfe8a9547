import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { ROOT, run } from '../run/program';
import { sourceFingerprint } from './source-fingerprint';

/** Where the production build stands. */
export const CLIENT_FOLDER = join(ROOT, 'dist');
/** Stands inside the build, so that a build by hand removes it and is made again. */
const FINGERPRINT_FILE = join(CLIENT_FOLDER, '.fingerprint');

/** Builds the client for production, unless the last build was made from the same sources. */
export async function ensureClientBuild(): Promise<void> {
  const fingerprint = sourceFingerprint(ROOT);
  const built = existsSync(FINGERPRINT_FILE) && readFileSync(FINGERPRINT_FILE, 'utf8') === fingerprint;
  if (built) return;
  console.log('Building the client ...');
  const code = await run('ng', ['build', '--progress=false']);
  if (code !== 0) throw new Error('The client could not be built; the reason stands above.');
  writeFileSync(FINGERPRINT_FILE, fingerprint);
}
