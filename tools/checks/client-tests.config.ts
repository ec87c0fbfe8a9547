import { defineConfig } from 'vitest/config';

/**
 * What Angular's builder does not set itself. The files of a worker share one page, each with its own globals: a page of
 * its own takes longer than most of them. Some tests start the simulated brokerage, and machines are shared.
 */
export default defineConfig({
  test: { pool: 'vmThreads', testTimeout: 90_000, hookTimeout: 90_000, expect: { poll: { timeout: 15_000 } } },
});
