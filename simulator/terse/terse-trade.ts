/** Orders, accounts and money, as tersely as a trade back end may tell of them. */
export function terseTrade(frame: string): readonly string[] {
  return [frame];
}
