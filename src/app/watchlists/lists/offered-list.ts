import { SymbolPair } from '@protocol/price/symbol-key';
import { WatchlistKind } from '@app/constants/watchlists';
import { WatchlistLook } from '@app/core/preferences/watchlist-entry';
import { ExchangeEntity } from '@app/stores/market-data/quotes/exchange-entity';

interface Offered {
  readonly id: string;
  readonly displayWLName: string;
  /** It holds bonds alone. */
  readonly isForBonds: boolean;
  readonly look: WatchlistLook;
}

/** One that the customer has made. */
export interface OwnList extends Offered {
  readonly type: WatchlistKind.Custom;
  /** Symbol keys. */
  readonly symbols: readonly string[];
}

/** One that the brokerage has made. */
export interface DefinedList extends Offered {
  readonly type: WatchlistKind.Defined;
  /** Whose flag it has; empty for none. */
  readonly cssCountryCode: string;
  /** In the customer's order. */
  readonly symbols: readonly SymbolPair[];
}

export interface MarketLook extends WatchlistLook {
  /** Symbol codes: these alone, in the customer's order. */
  readonly symbols?: readonly string[];
  readonly selectedSector?: string;
  readonly selectedSubMarket?: string;
}

/** Everything that is traded on an exchange, whose code is the id. */
export interface MarketList extends Offered {
  readonly type: WatchlistKind.FullMarket;
  readonly exchange: ExchangeEntity;
  readonly look: MarketLook;
}

export type OfferedList = OwnList | DefinedList | MarketList;
