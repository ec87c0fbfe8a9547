import { writeFileSync } from 'node:fs';
import { ICON_TABLE_FILE, iconTableSource } from './icon-table';

const source = iconTableSource();
writeFileSync(ICON_TABLE_FILE, source);
console.log(`${ICON_TABLE_FILE}: ${source.length} characters`);
