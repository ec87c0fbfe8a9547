import { ChildProcess, spawn, SpawnOptions } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

/** The repository, whatever folder a command was started in. */
export const ROOT = join(import.meta.dirname, '..', '..');
const PROGRAMS = join(ROOT, 'node_modules', '.bin');

export function isProgram(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** The first program on the PATH that has one of the names. */
export function findProgram(...names: readonly string[]): string | undefined {
  const folders = (process.env['PATH'] ?? '').split(delimiter);
  return folders.flatMap(folder => names.map(name => join(folder, name))).find(isProgram);
}

/** Starts one of the project's programs with the project's own Node. */
export function start(program: string, args: readonly string[], options: SpawnOptions = {}): ChildProcess {
  const PATH = [PROGRAMS, process.env['PATH']].join(delimiter);
  return spawn(program, args, {
    cwd: ROOT,
    stdio: 'inherit',
    ...options,
    env: { ...process.env, PATH, ...options.env },
  });
}

/** Resolves with the exit code; a program that was ended by a signal or never began counts as failed. */
export function exitCode(child: ChildProcess): Promise<number> {
  return new Promise((resolve, reject) => {
    child.once('error', reject);
    child.once('exit', code => resolve(code ?? 1));
  });
}

export async function run(program: string, args: readonly string[], options?: SpawnOptions): Promise<number> {
  return exitCode(start(program, args, options));
}
