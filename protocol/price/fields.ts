/** How the text of a field is read. Types that no field has here belong to other editions of the protocol. */
export enum PriceFieldDataType {
  avoidProcessing = 0,
  multiColDefs = 1,
  string = 2,
  number = 3,
  boolean = 4,
  array = 5,
  json = 6,
}

export interface PriceResponseTag {
  readonly name: string;
  readonly type: PriceFieldDataType;
}

const { string, number, boolean, json } = PriceFieldDataType;

/** Fields of live data by their identifier in `HED`. */
export const PriceResponseTags: Readonly<Record<string, PriceResponseTag>> = {
  2: { name: 'isSnapshotFrame', type: boolean },
  3: { name: 'symbolCode', type: string },
  4: { name: 'exchangeCode', type: string },
  5: { name: 'marketDate', type: string },
  6: { name: 'lastTradedDate', type: string },
  7: { name: 'lastTradedTime', type: string },
  8: { name: 'marketStatus', type: number },
  10: { name: 'updatedLastTradePrice', type: number },
  11: { name: 'lastTradePrice', type: number },
  12: { name: 'lastQty', type: number },
  13: { name: 'change', type: number },
  14: { name: 'perChange', type: number },
  15: { name: 'openPrice', type: number },
  16: { name: 'highPrice', type: number },
  17: { name: 'lowPrice', type: number },
  18: { name: 'closePrice', type: number },
  19: { name: 'previousClosePrice', type: number },
  20: { name: 'vwap', type: number },
  21: { name: 'volume', type: number },
  22: { name: 'turnover', type: number },
  23: { name: 'trades', type: number },
  24: { name: 'bestBidPrice', type: number },
  25: { name: 'bestBidQty', type: number },
  26: { name: 'bestAskPrice', type: number },
  27: { name: 'bestAskQty', type: number },
  28: { name: 'midPrice', type: number },
  29: { name: 'high52', type: number },
  30: { name: 'low52', type: number },
  31: { name: 'high52Date', type: string },
  32: { name: 'low52Date', type: string },
  33: { name: 'weeklyHigh', type: number },
  34: { name: 'weeklyLow', type: number },
  35: { name: 'avgVolume30D', type: number },
  36: { name: 'volByAvgVol', type: number },
  37: { name: 'dividendYield', type: string },
  38: { name: 'min', type: number },
  39: { name: 'max', type: number },
  40: { name: 'openInterest', type: number },
  41: { name: 'isSuspended', type: boolean },
  42: { name: 'isDelayed', type: boolean },
  43: { name: 'isOverNightTradeSession', type: boolean },
  44: { name: 'lifeTimeHigh', type: number },
  45: { name: 'lifeTimeLow', type: number },
  60: { name: 'marketTime', type: string },
  61: { name: 'marketStates', type: json },
  62: { name: 'averageTurnover5D', type: number },
  63: { name: 'averageVolume5D', type: number },
  64: { name: 'averageTrades5D', type: number },
  65: { name: 'delayTime', type: number },
  66: { name: 'marketID', type: string },
  90: { name: 'turnOver', type: number },
  91: { name: 'typeString', type: string },
  92: { name: 'tradeSequence', type: number },
  93: { name: 'splits', type: number },
  221: { name: 'depthID', type: number },
  227: { name: 'depthID', type: number },
  230: { name: 'depthType', type: number },
  231: { name: 'depthValueRaw', type: number },
  232: { name: 'depthQtyRaw', type: number },
  233: { name: 'depthSplit', type: number },
  234: { name: 'mmId', type: string },
};

/** `depthID` has one identifier by order (221) and one by price; the table gives that by price. */
export const fieldIdByName: ReadonlyMap<string, string> = new Map(
  Object.entries(PriceResponseTags).map(([id, field]) => [field.name, id]),
);
