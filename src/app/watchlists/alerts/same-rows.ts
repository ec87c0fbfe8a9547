/** Rows that read the same stay as they are: they follow symbols, whose prices change no text. */
export function sameRows<Row extends object>(rows: readonly Row[], others: readonly Row[]): boolean {
  return rows.length === others.length && rows.every((row, index) => isSame(Object.values(row), others[index]));
}

function isSame(values: readonly unknown[], other: object | undefined): boolean {
  const others: readonly unknown[] = Object.values(other ?? {});
  return values.every((value, index) => textOf(value) === textOf(others[index]));
}

/** Lines of text; nothing else is compared by what it says. */
function textOf(value: unknown): unknown {
  return Array.isArray(value) ? value.join('\n') : value;
}
