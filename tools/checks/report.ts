import { existsSync, readFileSync } from 'node:fs';

export interface Count {
  readonly passed: number;
  readonly failed: number;
}

export interface Report extends Count {
  /** What failed, and the first line of why. */
  readonly failures: readonly string[];
}

interface JsonReport {
  readonly numPassedTests?: number;
  readonly numFailedTests?: number;
  readonly testResults?: readonly { readonly assertionResults: readonly JsonResult[] }[];
}

interface JsonResult {
  readonly status: string;
  readonly fullName: string;
  readonly failureMessages?: readonly string[];
}

/** Reads how many tests ran from the JSON report of a test runner; a report that was never written counts nothing. */
export function readReport(file: string): Report {
  if (!existsSync(file)) return { passed: 0, failed: 0, failures: [] };
  const report = JSON.parse(readFileSync(file, 'utf8')) as JsonReport;
  const failures = (report.testResults ?? []).flatMap(({ assertionResults }) =>
    assertionResults.filter(({ status }) => status === 'failed').map(nameFailure),
  );
  return { passed: report.numPassedTests ?? 0, failed: report.numFailedTests ?? 0, failures };
}

function nameFailure({ fullName, failureMessages = [] }: JsonResult): string {
  return `${fullName}: ${failureMessages[0]?.split('\n')[0] ?? ''}`;
}

export function sum(counts: readonly Count[]): Count {
  return {
    passed: counts.reduce((total, count) => total + count.passed, 0),
    failed: counts.reduce((total, count) => total + count.failed, 0),
  };
}
