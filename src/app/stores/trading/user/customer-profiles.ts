/** Exchanges whose name is a text of ours. */
export const exchangeNameKeys: Readonly<Record<string, string>> = {
  CFSFUNDS: 'MUTUAL_FUNDS',
  BOND: 'BONDS_SUKUK',
  BINANCE: 'CRYPTO_CURRENCIES',
  STCFD: 'CFD',
  STFX: 'FOREX',
  OPRA: 'EQUITY_OPTIONS',
};

export interface CustomerProfileRecord {
  readonly profileId?: string;
  readonly profileName?: string;
  readonly profileDescription?: string;
  /** Exchange codes joined by ",". */
  readonly exchanges?: string;
  readonly exgWithFeedLevel?: readonly FeedLevelRecord[];
}

export interface FeedLevelRecord {
  readonly exchange: string;
  readonly feedLevel?: number | string;
}

export interface ProfileExchange extends FeedLevelRecord {
  readonly exgCode: string;
}

/** A package of markets that the customer can take. */
export interface OfferedProfile extends Omit<CustomerProfileRecord, 'exchanges'> {
  readonly tradeExchanges: readonly string[];
  readonly exchanges?: string | readonly ProfileExchange[];
  readonly feedLevelsAvailable?: boolean;
}

/** Splits the exchanges into those to trade on and those to watch; `language` holds the texts by their keys. */
export function readCustomerProfile(
  profile: CustomerProfileRecord,
  language: Readonly<Record<string, string | undefined>>,
): OfferedProfile {
  const { exchanges, exgWithFeedLevel } = profile;
  const tradeExchanges = typeof exchanges === 'string' && exchanges ? exchanges.split(',') : [];
  if (!exgWithFeedLevel) return { ...profile, tradeExchanges };
  return {
    ...profile,
    tradeExchanges,
    exchanges: exgWithFeedLevel.map(level => {
      const nameKey = exchangeNameKeys[level.exchange];
      return { ...level, exgCode: level.exchange, exchange: (nameKey && language[nameKey]) ?? level.exchange };
    }),
    feedLevelsAvailable: true,
  };
}
