import { writeFileSync } from 'node:fs';
import { iconTables } from './icon-table';

for (const [file, source] of Object.entries(iconTables())) {
  writeFileSync(file, source);
  console.log(`${file}: ${source.length} characters`);
}
