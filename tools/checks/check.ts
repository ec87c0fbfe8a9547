import { existsSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { exitCode, ROOT, start } from '../run/program';
import { Report, readReport } from './report';

export interface Check {
  readonly name: string;
  readonly command: readonly [program: string, ...args: string[]];
  /** File below `reports/` that the runner writes its results to. */
  readonly report?: string;
}

export interface Result extends Report {
  readonly name: string;
  readonly output: string;
  readonly seconds: number;
}

/** Runs one check and counts its tests; one that fails without a failed test counts as one failure. */
export async function runCheck({ name, command, report }: Check): Promise<Result> {
  const file = report && join(ROOT, 'reports', report);
  if (file) rmSync(file, { force: true });
  const startedMs = performance.now();
  const [program, ...args] = command;
  const child = start(program, args, { stdio: ['ignore', 'pipe', 'pipe'], env: { FORCE_COLOR: '0' } });
  const output: string[] = [];
  for (const stream of [child.stdout, child.stderr])
    stream?.setEncoding('utf8').on('data', (text: string) => output.push(text));
  // A runner that loses its workers stops half-way with a good code, but writes no report.
  const good = (await exitCode(child)) === 0 && (!file || existsSync(file));
  const { passed, failed, failures } = file ? readReport(file) : { passed: 0, failed: 0, failures: [] };
  return {
    name,
    passed,
    failed: good ? failed : Math.max(failed, 1),
    failures,
    output: output.join('').trim(),
    seconds: Math.round((performance.now() - startedMs) / 1000),
  };
}
