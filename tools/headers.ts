import { readFileSync } from 'node:fs';
import { contentSecurityPolicy } from './serve/content-security-policy';
import { HEADERS } from './serve/site-server';

const USAGE = 'npx tsx tools/headers.ts path/to/app-config.json';

/** Prints what a web server has to send with the application, for the settings of an institution. */
function print(file: string): void {
  const policy = contentSecurityPolicy(JSON.parse(readFileSync(file, 'utf8')));
  const security = 'max-age=31536000';
  const headers = { ...HEADERS, 'Strict-Transport-Security': security, 'Content-Security-Policy': policy };
  for (const [name, value] of Object.entries(headers)) console.log(`${name}: ${value}`);
}

const [file] = process.argv.slice(2);
if (!file || file.startsWith('-')) console.log(USAGE);
else {
  try {
    print(file);
  } catch (error) {
    console.error(`There are no headers for ${file}: ${error instanceof Error ? error.message : String(error)}`);
    process.exitCode = 1;
  }
}
