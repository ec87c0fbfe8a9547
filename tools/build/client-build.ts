import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { ROOT, run } from '../run/program';
import { sourceFingerprint } from './source-fingerprint';

/** Where the production build stands. */
export const CLIENT_FOLDER = join(ROOT, 'dist');
const GALLERY_OUTPUT = join('.angular', 'gallery');
/** Where the build for the journeys through the gallery stands; production builds have none. */
export const GALLERY_FOLDER = join(ROOT, GALLERY_OUTPUT, 'browser');

/** Builds the client for production, unless the last build was made from the same sources. */
export async function ensureClientBuild(): Promise<void> {
  await ensureBuild(CLIENT_FOLDER, ['--stats-json'], async () => {
    const code = await run('tsx', [join('tools', 'build', 'join-files.ts'), CLIENT_FOLDER]);
    if (code !== 0) throw new Error('The files of the client could not be joined; the reason stands above.');
  });
}

export async function ensureGalleryBuild(): Promise<void> {
  await ensureBuild(GALLERY_FOLDER, ['--configuration=development', `--output-path=${GALLERY_OUTPUT}`]);
}

async function ensureBuild(folder: string, options: readonly string[], finish?: () => Promise<void>): Promise<void> {
  const fingerprint = sourceFingerprint(ROOT);
  // Inside the build, so that a build by hand removes it and is made again.
  const file = join(folder, '.fingerprint');
  if (existsSync(file) && readFileSync(file, 'utf8') === fingerprint) return;
  console.log('Building the client ...');
  const code = await run('ng', ['build', '--progress=false', ...options]);
  if (code !== 0) throw new Error('The client could not be built; the reason stands above.');
  await finish?.();
  writeFileSync(file, fingerprint);
}
