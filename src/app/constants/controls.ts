export enum SliderMode {
  DefaultMode = 1,
  PercentageMode = 2,
  RangeSliderMode = 3,
  RelativeRangeSliderMode = 4,
}

/** Buttons of the top bar. */
export enum QuickAction {
  BUY = 'buy',
  SELL = 'sell',
  SETTINGS = 'settings',
  SEARCH = 'search',
  ADD_WATCHLIST = 'addWatchlist',
}

/** The exchange that the header shows first. */
export enum DefaultSelectionMode {
  showLastSelected = '0',
  showDefault = '1',
}
