export const NumberScale = {
  thousand: { divisor: 1_000, suffix: 'K' },
  million: { divisor: 1_000_000, suffix: 'M' },
  billion: { divisor: 1_000_000_000, suffix: 'B' },
  trillion: { divisor: 1_000_000_000_000, suffix: 'T' },
} as const;

/** How a cell writes its number. */
export enum NumberFormatType {
  Price = 100,
  Qty = 101,
  Percentage = 102,
  BidOffer = 103,
  QtyThousands = 104,
  QtyMillions = 105,
  QtyBillion = 106,
  YearMonthDiff = 107,
  TurnOver = 108,
  ClosingPrice = 109,
}
