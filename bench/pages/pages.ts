import { StartPage } from './page';

/** The pages that are held side by side. The application's own watchlist is one more line: `watchlist: ...`. */
export const PAGES: Readonly<Record<string, () => Promise<StartPage>>> = {
  handWritten: async () => (await import('./hand-written')).startHandWritten,
  listGrid: async () => (await import('./list-grid')).startListGrid,
  liveTemplate: async () => (await import('./live-template')).startLiveTemplate,
  plainGrid: async () => (await import('./plain-grid')).startPlainGrid,
};
