import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** Journeys through the built application in a real browser. Each file has a brokerage of its own. */
export default defineConfig({
  root: here('..'),
  resolve: { alias: { '@protocol': here('../protocol') } },
  test: {
    include: ['e2e/**/*.journey.ts'],
    globalSetup: ['e2e/prepare.ts'],
    // Each is a browser, a brokerage and a test; all of them wait now and then.
    maxWorkers: Math.ceil(availableParallelism() * 0.75),
    // A worker keeps its browser from file to file; what a journey saves stays with the brokerage of its file.
    isolate: false,
    // Machines are shared: a browser that gets no time for seconds would fail where no customer would notice. Only a
    // journey that fails anyway takes the longer for it.
    testTimeout: 180_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 30_000 } },
    retry: 1,
  },
});
