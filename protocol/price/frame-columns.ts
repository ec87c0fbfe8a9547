import { PriceResponseTag, PriceResponseTags } from './fields';

/** What stands at one place of `HED`. */
export interface FrameColumn {
  readonly id: string;
  readonly field: PriceResponseTag | undefined;
}

/** Combinations of changed fields are endless in theory; a feed uses a few hundred. */
const MAX_KNOWN_HEADERS = 2000;
const columnsByHeader = new Map<string, readonly FrameColumn[]>();
/** Books name the same few fields for each of their levels. */
const knownColumns = new Map(Object.entries(PriceResponseTags).map(([id, field]) => [id, { id, field }]));

/** The columns that a header names. It comes again with thousands of frames and is taken apart once. */
export function columnsOf(hed: string): readonly FrameColumn[] {
  return columnsByHeader.get(hed) ?? learn(hed);
}

/** Where the value that begins at `start` ends. */
export function endOfValue(dat: string, start: number): number {
  const end = dat.indexOf('|', start);
  return end < 0 ? dat.length : end;
}

function learn(hed: string): readonly FrameColumn[] {
  if (columnsByHeader.size >= MAX_KNOWN_HEADERS) columnsByHeader.clear();
  const columns = hed.split('|').map(id => knownColumns.get(id) ?? { id, field: undefined });
  columnsByHeader.set(hed, columns);
  return columns;
}
