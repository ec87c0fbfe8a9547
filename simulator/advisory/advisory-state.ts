import type { SymbolKey } from '../market/instrument';
import type { Holdings } from './holdings';
import type { Mix } from './models';

export interface Draft {
  readonly id: number;
  readonly userId: string;
  readonly name: string;
  readonly mix: Mix;
  /** Of the portfolio that it has become. */
  readonly portfolioId?: string;
}

export interface Portfolio {
  readonly id: string;
  readonly userId: string;
  readonly name: string;
  readonly mix: Mix;
  /** As it was bought. */
  readonly holdings: Holdings;
  readonly costs: Readonly<Record<SymbolKey, number>>;
  readonly invested: number;
  readonly boughtAt: number;
  /** Securities account with its shares; a virtual one has none. */
  readonly account?: string;
  /** It is being sold: the account that gets the money, or "" for a virtual one. */
  readonly proceedsTo?: string;
}

/** Plain data, as it is saved and read back. */
export interface AdvisoryState {
  customers: Record<string, number>;
  drafts: Draft[];
  portfolios: Portfolio[];
}
