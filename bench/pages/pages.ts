/*
 * Maps the page name from the address to a function that loads the page's start function. Each
 * module is imported only when its entry is called, so the modules of pages that were not chosen
 * are not run by this table. An entry hands the start function back without calling it; the caller
 * does that.
 */
import { StartPage } from './page';

/** Every page that can be measured. */
export const PAGES: Readonly<Record<string, () => Promise<StartPage>>> = {
  cellGrid: async () => (await import('./cell-grid')).startCellGrid,
  handWrittenBook: async () => (await import('./hand-written-book')).startHandWrittenBook,
  handWrittenList: async () => (await import('./hand-written-list')).startHandWrittenList,
  holdings: async () => (await import('./holdings')).startHoldings,
  listGrid: async () => (await import('./list-grid')).startListGrid,
  marketTrades: async () => (await import('./market-trades')).startMarketTrades,
  // Shares its module with wholeMarket and takes another export from it.
  marketTiles: async () => (await import('./whole-market')).startMarketTiles,
  optionChain: async () => (await import('./option-chain')).startOptionChain,
  plainGrid: async () => (await import('./plain-grid')).startPlainGrid,
  quoteAndBook: async () => (await import('./quote-and-book')).startQuoteAndBook,
  watchlist: async () => (await import('./watchlist')).startWatchlist,
  wholeMarket: async () => (await import('./whole-market')).startWholeMarket,
};
