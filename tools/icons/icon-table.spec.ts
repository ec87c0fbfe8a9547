import { readFileSync } from 'node:fs';
import { drawingPath } from './drawing-path';
import { iconTables } from './icon-table';

describe('icon table', () => {
  it('in the application matches the list and the drawings', () => {
    for (const [file, source] of Object.entries(iconTables())) expect(readFileSync(file, 'utf8')).toBe(source);
  });

  it.each([
    ['<path d="m9 18 6-6" /><path d="m1 2 3 4" />', 'M0 0m9 18 6-6M0 0m1 2 3 4'],
    ['<circle cx="12" cy="12" r="10" />', 'M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0Z'],
    ['<rect width="4" height="6" x="7" y="9" />', 'M7 9h4v6h-4Z'],
    [
      '<rect width="4" height="6" x="7" y="9" rx="1" />',
      'M8 9h2a1 1 0 0 1 1 1v4a1 1 0 0 1 -1 1h-2a1 1 0 0 1 -1 -1v-4a1 1 0 0 1 1 -1Z',
    ],
    ['<line x1="5" x2="19" y1="9" y2="9" />', 'M5 9L19 9'],
    ['<polygon points="1 2 3 4 5 6" />', 'M1 2 3 4 5 6Z'],
  ])('draws %s as one path', (shape, path) => {
    expect(drawingPath(`<svg viewBox="0 0 24 24">${shape}</svg>`)).toBe(path);
  });
});
