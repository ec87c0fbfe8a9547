/** Prices and contents, as tersely as a price back end may tell of them. */
export function tersePrice(frame: string): readonly string[] {
  return [frame];
}
