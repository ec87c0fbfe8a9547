import { createHash } from 'node:crypto';
import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

/** Everything that a build of the client depends on. */
const SOURCES = ['src/**/*.*', 'protocol/**/*.*', 'shared-remote-resources/**/*.*'];
const SETTINGS = [
  'angular.json',
  'package-lock.json',
  'tsconfig.json',
  'tsconfig.app.json',
  'tools/build/join-files.ts',
];

/** A text that changes whenever the client would be built differently. */
export function sourceFingerprint(root: string): string {
  const hash = createHash('sha256');
  const files = globSync([...SOURCES, ...SETTINGS], { cwd: root, exclude: ['**/*.spec.ts'], withFileTypes: true })
    .filter(entry => entry.isFile())
    .map(entry => join(entry.parentPath, entry.name))
    .sort();
  for (const file of files) hash.update(file.slice(root.length)).update('\0').update(readFileSync(file)).update('\0');
  return hash.digest('hex');
}
