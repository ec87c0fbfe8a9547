import { defineConfig } from 'vitest/config';

/** What Angular's builder does not set itself. Some tests start the simulated brokerage, and machines are shared. */
export default defineConfig({ test: { testTimeout: 30_000, hookTimeout: 30_000 } });
