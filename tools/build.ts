import { ensureClientBuild } from './build/client-build';

await ensureClientBuild().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
});
