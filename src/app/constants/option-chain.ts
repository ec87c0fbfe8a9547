/** Where a strike stands against the last price of the underlying. */
export enum StrikeComparison {
  Higher = 0,
  Lower = 1,
  None = 2,
}

export enum OptionChainView {
  Profile = '0',
  Matrix = '1',
  Table = '2',
}
