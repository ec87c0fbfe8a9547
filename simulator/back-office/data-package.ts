/** What one exchange's prices cost in a month, in US dollars. */
export interface PackagedExchange {
  readonly exchange: string;
  /** 1 last prices, 2 with the order book. */
  readonly highestLevel: 1 | 2;
  readonly levelOneFee: number;
  readonly levelTwoFee: number;
  /** Whether the exchange wants the customer's signature before he gets prices without delay. */
  readonly needsAgreement: boolean;
  /** It keeps its agreement on a page of its own. */
  readonly hasOwnPage: boolean;
}

export const DATA_PACKAGE = { subscriptionPackageId: '1', description: 'Standard' } as const;

/** Order books of all US exchanges together; customers subscribe it like an exchange. */
export const TOTAL_VIEW = 'TOTAL_VIEW';
export const totalViewExchanges: readonly string[] = ['NSDQ', 'NYSE', 'AMEX'];

type Row = readonly [
  exchange: string,
  highestLevel: 1 | 2,
  levelOneFee: number,
  levelTwoFee: number,
  signed?: 'signed' | 'signed there',
];

const rows: readonly Row[] = [
  ['GLF', 2, 10, 25],
  ['SND', 2, 8, 20],
  ['NSDQ', 2, 4, 15, 'signed'],
  ['NYSE', 2, 4, 15, 'signed'],
  ['AMEX', 2, 4, 15, 'signed'],
  [TOTAL_VIEW, 2, 12, 40, 'signed'],
  ['USON', 1, 3, 3],
  ['US', 1, 0, 0],
  ['OPRA', 1, 2, 2, 'signed'],
  ['CFSFUNDS', 1, 0, 0],
  ['BOND', 1, 0, 0],
  ['BINANCE', 2, 0, 0],
  ['STCFD', 2, 0, 0],
  ['STFX', 2, 0, 0],
  ['ZURAVER', 2, 0, 0, 'signed there'],
];

export const dataPackage: readonly PackagedExchange[] = rows.map(
  ([exchange, highestLevel, levelOneFee, levelTwoFee, signed]) => ({
    exchange,
    highestLevel,
    levelOneFee,
    levelTwoFee,
    needsAgreement: signed !== undefined,
    hasOwnPage: signed === 'signed there',
  }),
);
