/** Search inputs of grid headers. */
export enum InputFieldType {
  None = 1,
  TextBox = 2,
  Date = 3,
  Autocomplete = 4,
}

export enum GridDisplayMode {
  LazyMode = 0,
  ClassicMode = 1,
  GMSMode = 2,
  StoreWatchlist = 3,
  OptionChain = 4,
  LableOnly = 5,
  ClosedPositionsSymbolExchangeCode = 6,
  ClosedPositionsDescription = 7,
  V3Mode = 8,
  Tiles = 9,
  PortfolioAssetClass = 10,
}

export enum SortDirection {
  none = 'none',
  asc = 'asc',
  desc = 'desc',
}

export enum ShrinkExpand {
  Shrink = 'shrink',
  Expand = 'expand',
}
