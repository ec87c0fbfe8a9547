import { ChildProcess, spawn, SpawnOptions } from 'node:child_process';
import { delimiter, join } from 'node:path';

/** The repository, whatever folder a command was started in. */
export const ROOT = join(import.meta.dirname, '..', '..');
const PROGRAMS = join(ROOT, 'node_modules', '.bin');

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
