import { strToU8, zipSync } from 'fflate';
import { CellStyle, SHEET_FILE, SPREADSHEET_NAMESPACE, workbookFrame } from './workbook-frame';

export type SheetValue = string | number | boolean | null | undefined;

/** A row by the titles of its columns. */
export type SheetRow = Readonly<Record<string, SheetValue>>;

const XML_HEADER = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
/** In characters. */
const WIDEST_COLUMN = 60;

/**
 * The file of a spreadsheet (".xlsx") with one table. Libraries for this compress larger tables in workers made of
 * text, which the security policy of the page refuses: they never finish.
 */
export function createWorkbook(rows: readonly SheetRow[], rightToLeft = false): Uint8Array<ArrayBuffer> {
  const parts = Object.entries({ ...workbookFrame, [SHEET_FILE]: writeSheet(rows, rightToLeft) });
  return zipSync(Object.fromEntries(parts.map(([name, content]) => [name, strToU8(XML_HEADER + content)])));
}

function writeSheet(rows: readonly SheetRow[], rightToLeft: boolean): string {
  const titles = [...new Set(rows.flatMap(row => Object.keys(row)))];
  const table = rows.map(row => writeRow(titles.map(title => writeCell(row[title]))));
  return [
    `<worksheet xmlns="${SPREADSHEET_NAMESPACE}">`,
    `<sheetViews><sheetView workbookViewId="0" rightToLeft="${Number(rightToLeft)}"/></sheetViews>`,
    titles.length ? `<cols>${writeColumns(titles, rows)}</cols>` : '',
    `<sheetData>${writeRow(titles.map(title => writeText(title, CellStyle.Bold)))}${table.join('')}</sheetData>`,
    '</worksheet>',
  ].join('');
}

function writeColumns(titles: readonly string[], rows: readonly SheetRow[]): string {
  const columns = titles.map((title, index) => {
    const longest = rows.reduce((most, row) => Math.max(most, textOf(row[title]).length), title.length);
    const width = Math.min(longest, WIDEST_COLUMN) + 2;
    return `<col min="${index + 1}" max="${index + 1}" width="${width}" customWidth="1"/>`;
  });
  return columns.join('');
}

function writeRow(cells: readonly string[]): string {
  return `<row>${cells.join('')}</row>`;
}

function writeCell(value: SheetValue): string {
  if (typeof value === 'number' && Number.isFinite(value)) return `<c><v>${value}</v></c>`;
  if (typeof value === 'boolean') return `<c t="b"><v>${Number(value)}</v></c>`;
  return writeText(textOf(value), CellStyle.Plain);
}

/** A text that looks like a formula stays a text. */
function writeText(text: string, style: number): string {
  return `<c t="inlineStr" s="${style}"><is><t xml:space="preserve">${escapeXml(text)}</t></is></c>`;
}

function textOf(value: SheetValue): string {
  return String(value ?? '');
}

function escapeXml(text: string): string {
  const allowed = text.replace(/[^\P{Cc}\t\n\r]/gu, '');
  return allowed.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');
}
