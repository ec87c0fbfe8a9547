import { StartPage } from './page';

/** The pages that are held side by side. */
export const PAGES: Readonly<Record<string, () => Promise<StartPage>>> = {
  handWritten: async () => (await import('./hand-written')).startHandWritten,
  listGrid: async () => (await import('./list-grid')).startListGrid,
  liveTemplate: async () => (await import('./live-template')).startLiveTemplate,
  plainGrid: async () => (await import('./plain-grid')).startPlainGrid,
  watchlist: async () => (await import('./watchlist')).startWatchlist,
};
