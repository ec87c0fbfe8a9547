import { mkdirSync, watch } from 'node:fs';
import { join } from 'node:path';
import { ChildProcess } from 'node:child_process';
import { ROOT, start } from '../run/program';

/** Where the builds of `npm run dev` stand. */
export const DEVELOPMENT_FOLDER = join(ROOT, '.angular', 'development');
/** A build writes many files; the page is told once they have all come. */
const QUIET_MS = 300;

/** Builds the client now and after every change; `built` hears of each build that brought something new. */
export function watchClientBuild(built: () => void): ChildProcess {
  mkdirSync(DEVELOPMENT_FOLDER, { recursive: true });
  let timer: NodeJS.Timeout | undefined;
  const watcher = watch(DEVELOPMENT_FOLDER, () => {
    clearTimeout(timer);
    timer = setTimeout(built, QUIET_MS);
  });
  const build = start('ng', ['build', '--configuration', 'development', '--watch', '--progress=false']);
  build.once('exit', () => watcher.close());
  return build;
}
