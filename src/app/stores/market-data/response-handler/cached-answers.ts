import { CommonDataTokens } from '@protocol/codes/common-data';
import { isGoodStatus } from '@protocol/price/answer';
import { symbolsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { CacheCategory } from '@app/core/cache/cache-category';
import { generateKeyWithPipe } from '@app/core/formatting/keys';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';

export interface CachedAnswer {
  readonly token: string;
  readonly category: CacheCategory;
  readonly data: ParsedPriceAnswer;
}

/** By the candle size that a chart's token names. */
const chartCategories: Readonly<Record<string, CacheCategory | undefined>> = {
  '1MN': CacheCategory.ChartOneMin,
  '5MN': CacheCategory.ChartFiveMin,
  '15MN': CacheCategory.ChartFifteenMin,
  '30MN': CacheCategory.ChartFifteenMin,
};
/** Marks an intraday chart of a watchlist, the only kind that is kept. */
const WATCHLIST_MARK = 'WL';

type Keeper = (answer: ParsedPriceAnswer, token: string) => readonly CachedAnswer[];

/** What is kept of each type, given the answer and the first part of its token. */
const keepers: ReadonlyMap<PriceMessageTypes, Keeper> = new Map<PriceMessageTypes, Keeper>([
  [PriceMessageTypes.SymbolMeta, symbolAnswers],
  [PriceMessageTypes.ChartHistoryData, chartAnswer],
  [
    PriceMessageTypes.ChartIntradayData,
    (answer, token) => (token.split('~')[4] === WATCHLIST_MARK ? chartAnswer(answer, token) : none),
  ],
  [PriceMessageTypes.FDPages, wholeAnswer],
  [PriceMessageTypes.Research, wholeAnswer],
  [
    PriceMessageTypes.CommonDataRequest,
    (answer, token) => (token === String(CommonDataTokens.newsCountryList) ? wholeAnswer(answer) : none),
  ],
]);
const none: readonly CachedAnswer[] = [];

/** What the device keeps of an answer, so that it need not be asked for again. Failures are not kept. */
export function cachedAnswers(answer: ParsedPriceAnswer): readonly CachedAnswer[] {
  const keep = keepers.get(answer.MT);
  if (!keep || !isGoodStatus(answer.STC)) return none;
  return keep(answer, answer.TKN?.[0] ?? '');
}

function wholeAnswer(answer: ParsedPriceAnswer): readonly CachedAnswer[] {
  const token = generateKeyWithPipe(...(answer.TKN ?? []));
  return [{ token, category: CacheCategory.CachedRequests, data: answer }];
}

/** Symbols are looked up one by one, whatever was asked for together. */
function symbolAnswers({ MT, TKN, SYMS }: ParsedPriceAnswer, token: string): readonly CachedAnswer[] {
  return symbolsIn(SYMS).map(record => ({
    token: generateKeyWithPipe(token, record.exchangeCode, record.symbolCode),
    category: CacheCategory.CachedRequests,
    data: { MT, TKN, SYMS: [record] },
  }));
}

function chartAnswer(answer: ParsedPriceAnswer, token: string): readonly CachedAnswer[] {
  const { HIST } = answer;
  if (!Array.isArray(HIST) || HIST.length === 0) return none;
  const category = chartCategories[token.split('~')[2] ?? ''] ?? CacheCategory.ChartOneHour;
  return [{ token, category, data: answer }];
}
