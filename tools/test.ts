/*
 * Runs the checks named on the command line, or all of them, and sums up their results. The quick
 * checks run side by side; the browser check starts after they have finished. Results gather in
 * one list, which feeds the summary file, the closing lines and the exit code.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Check, Result, runCheck } from './checks/check';
import { sum } from './checks/report';
import { ROOT } from './run/program';

/**
 * Two reporters at once: readable text for the console and JSON for the report file.
 */
const jsonReport = (file: string) => ['--reporter=default', '--reporter=json', `--outputFile.json=reports/${file}`];

/** They don't disturb each other and run at once. */
const QUICK: readonly Check[] = [
  { name: 'lint', command: ['npm', 'run', '--silent', 'lint'] },
  { name: 'build', command: ['tsx', 'tools/build.ts'] },
  { name: 'types', command: ['tsc', '--noEmit', '-p', 'tsconfig.node.json'] },
  {
    name: 'unit',
    command: ['vitest', 'run', '--config', 'vitest.config.mts', ...jsonReport('unit.json')],
    report: 'unit.json',
  },
  {
    name: 'client',
    command: ['ng', 'test', '--reporters=default', '--reporters=json', '--output-file=reports/client.json'],
    report: 'client.json',
  },
];
/** Needs the machine for itself: its journeys watch the time. */
const BROWSER: Check = {
  name: 'browser',
  command: ['vitest', 'run', '--config', 'e2e/vitest.config.ts', ...jsonReport('browser.json')],
  report: 'browser.json',
};

const wanted = process.argv.slice(2);
const names = [...QUICK, BROWSER].map(({ name }) => name);
const unknown = wanted.filter(name => !names.includes(name));
if (unknown.length) {
  // "--help" is no check either, so it lands here too, but ends with 0 where a mistyped name ends
  // with 1.
  console.log(`Usage: npm test -- [check ...]\n\nThe checks are ${names.join(', ')}; without a name all of them run.`);
  process.exit(unknown.includes('--help') ? 0 : 1);
}
const isWanted = ({ name }: Check) => wanted.length === 0 || wanted.includes(name);

async function runAndTell(check: Check): Promise<Result> {
  const result = await runCheck(check);
  // Printed in one piece after the check ends, so the output of parallel checks doesn't mix.
  console.log(`\n=== ${result.name}: ${result.failed ? 'FAILED' : 'good'} after ${result.seconds} s\n${result.output}`);
  return result;
}

mkdirSync(join(ROOT, 'reports'), { recursive: true });
console.log(
  `Running ${[...QUICK, BROWSER]
    .filter(isWanted)
    .map(check => check.name)
    .join(', ')} ...`,
);
/**
 * `Promise.all` keeps the order of QUICK, whichever check finishes first.
 */
const results = await Promise.all(QUICK.filter(isWanted).map(runAndTell));
if (isWanted(BROWSER)) results.push(await runAndTell(BROWSER));

const { passed, failed } = sum(results);
const summary = `${passed} passed, ${failed} failed`;
writeFileSync(join(ROOT, 'reports', 'summary.txt'), `${summary}\n`);
console.log('');
for (const result of results) console.log(`${result.name.padEnd(8)} ${result.passed} passed, ${result.failed} failed`);
for (const failure of results.flatMap(({ failures }) => failures)) console.log(`\nFAILED ${failure}`);
console.log(`\n${summary}`);
// Setting the code instead of calling `exit` lets pending output be written.
process.exitCode = failed > 0 ? 1 : 0;
