import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

/** Tests that need no browser and no Angular; those below `src` run through `ng test`. */
export default defineConfig({
  resolve: { alias: { '@protocol': fileURLToPath(new URL('./protocol', import.meta.url)) } },
  test: {
    globals: true,
    environment: 'node',
    // They run beside the linter and a build, on machines with few cores.
    testTimeout: 90_000,
    hookTimeout: 90_000,
    include: ['protocol/**/*.spec.ts', 'simulator/**/*.spec.ts', 'tools/**/*.spec.ts', 'bench/**/*.spec.ts'],
  },
});
