/** A column that the customer has kept, with its width in pixels. */
export interface KeptColumn {
  readonly id: string;
  readonly width?: number;
}

/** How a watchlist is shown. What is missing has its default. */
export interface WatchlistLook {
  readonly columns?: readonly KeptColumn[];
  /** The customer has chosen the columns himself; devices have stored it as a text too. */
  readonly isNonDefault?: boolean | string;
  /** A `GridDisplayMode`. */
  readonly viewMode?: number;
  /** The column that stays at the start while the others move: that of the symbol or of its name. */
  readonly stickyColumn?: string;
  /** A `LogoFlagMode`. */
  readonly flagMode?: number;
  /** A `WatchlistZoomLevel`. */
  readonly zoomLevel?: number;
  readonly sortColumnID?: string;
  readonly sortOrder?: string;
  /** The same where rows have two lines. */
  readonly sortColumnIDLazyMode?: string;
  readonly sortOrderLazyMode?: string;
  /** The order of tiles: an id of `WatchlistSettingsOptions.sortTypes`. */
  readonly tileSortType?: string;
}

/** One of the customer's own lists. */
export interface SharedWatchlist extends WatchlistLook {
  readonly id: string;
  readonly watchListName: string;
  readonly displayWLName?: string;
  /** "fixedIncomeWL" for a list of bonds, empty for any other. */
  readonly type?: string;
  /** A list of the investment store; these count their ids apart from all others. */
  readonly isStoreWL?: boolean;
  /** Symbol keys in the customer's order. */
  readonly symbols?: readonly string[];
  /** Those of them that are crypto assets. */
  readonly crypto?: readonly string[];
}
