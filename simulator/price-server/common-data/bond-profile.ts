/*
 * Answers for a single bond, either with its full profile and two price histories or with a
 * conversion between price and yield. Both ways first pass the same check on instrument, quote and
 * yield, and the token then decides which is taken. Yields come from the market throughout and are
 * rounded to three decimals, so profile, chart and conversion agree.
 */
import { CommonDataTokens } from '@protocol/codes/common-data';
import { PriceAnswerStatus, splitPriceToken } from '@protocol/price/answer';
import type { PriceRequest } from '@protocol/price/request';
import type { BondProfileRecord } from '@protocol/price/store-records';
import { wireTime } from '../../accounts/times';
import { textField } from '../../accounts/instrument-kind';
import { readStoreField, StoreProduct } from '../../content/store/store-fields';
import type { Clock } from '../../clock/clock';
import { accruedRate, couponTermsOf, PAR_VALUE, paymentsBetween } from '../../market/coupon-schedule';
import type { Market } from '../../market/market';
import { issuerOf } from '../../seed/instruments-bonds';
import type { CustomerQuotes } from '../live/customer-quotes';
import { MetaHandler, nothingFound, Sections } from '../meta/meta-handler';
import { rounded } from '../../market/rounded';

const MINUTE_MS = 60_000;

/** A bond with its history, or, under a token of its own, the yield that belongs to a price and the other way round. */
export function bondProfile(clock: Clock, market: Market, quotes: CustomerQuotes): MetaHandler {
  return (request, { customer, language }) => {
    const key = request.SYM ?? '';
    const instrument = market.instruments.get(key);
    const quote = quotes.read(customer.feedLevels, key);
    // The quote is read with the customer's feed levels, so the answer depends on who asks. A
    // yield of exactly 0 at the last price also ends here, and the conversion below relies on this
    // check having been made.
    if (!instrument || !quote || market.bondYield(key, quote.lastTradePrice) === 0) return nothingFound;
    if (splitPriceToken(request.TKN)[0] === CommonDataTokens.YtmPrice) return conversion(market, request);
    const bars = market.dayBars(key);
    // Dates are sent in minutes: a bar at 86,400,000 ms becomes 1440. The yield chart hands over
    // each bar's own time, so an old close is turned into a yield as of its day and not as of now.
    const points = (read: (close: number, time: number) => number) =>
      bars.map(({ time, close }) => ({ date: time / MINUTE_MS, value: rounded(read(close, time), 3) }));
    return {
      STC: PriceAnswerStatus.Good,
      PROFILE: profile({ instrument, quote, language, market }, clock.now()),
      midPriceChartData: points(close => close),
      midYTMChartData: points((close, time) => market.bondYield(key, close, time)),
    };
  };
}

function conversion(market: Market, { SYM = '', APM }: PriceRequest): Sections {
  // A missing value becomes NaN instead of 0, since 0 would pass for a real yield in the test
  // below.
  const [price, ytm] = [Number(APM?.['PRESENT'] ?? NaN), Number(APM?.['YTM'] ?? NaN)];
  // The price wins when both are sent. NaN, 0 and negative prices fail this comparison and fall
  // through to the yield, which may be 0 or negative as long as it is finite.
  if (price > 0) return converted(price, market.bondYield(SYM, price));
  return Number.isFinite(ytm) ? converted(market.bondPrice(SYM, ytm), ytm) : nothingFound;
}

function converted(price: number, ytm: number): Sections {
  // The value that the customer typed is rounded as well: 101.2346 comes back as 101.235.
  return { STC: PriceAnswerStatus.Good, YTM_PRICE: { price: rounded(price, 3), ytm: rounded(ytm, 3) } };
}

function profile(product: StoreProduct, now: number): BondProfileRecord {
  const { instrument, quote, language } = product;
  const { exchangeCode, symbolCode, tcl1, dispCode, isin, settlementCurrency, shortDesc, extra } = instrument;
  // There may be no coupon terms; accrued interest and cash flow are then not calculated, while
  // the rest of the profile is still sent.
  const terms = couponTermsOf(instrument);
  // Asks for a single trade. If there is none, `lastUpdated` is left out.
  const [lastTrade] = product.market.trades(instrument.key, 1);
  // The two indicative flags are 1 when no quantity stands on that side of the quote, otherwise 0.
  // Cash flow dates are in minutes, like those of the charts.
  return {
    exchangeCode,
    symbolCode,
    tcl1,
    bondName: shortDesc[language],
    dispCode,
    isin,
    figi: '',
    currency: settlementCurrency,
    parValue: PAR_VALUE,
    faceValue: Number(extra['faceValue']),
    minInvest: Number(readStoreField(product, '_minInvest')),
    minIncrement: Number(extra['minIncrement']),
    bidPercentage: quote.bestBidPrice,
    askPercentage: quote.bestAskPrice,
    lastPercentage: quote.lastTradePrice,
    // As exact as the yield that belongs to a typed price.
    ytm: rounded(product.market.bondYield(instrument.key, quote.lastTradePrice), 3),
    manager: '',
    symbolCompanyId: textField(instrument, 'symbolCompanyId'),
    ...(lastTrade && { lastUpdated: wireTime(lastTrade.time) }),
    indicativeAsk: Number(quote.bestAskQty === 0),
    indicativeBi: Number(quote.bestBidQty === 0),
    accruedInterest: terms && accruedRate(terms, now),
    issuer: issuerOf(instrument)?.name[language],
    rating: issuerOf(instrument)?.marks,
    nextCallDate: textField(instrument, 'nextCallDate'),
    cashFlow:
      terms && paymentsBetween(terms, now).map(({ time, ...payment }) => ({ date: time / MINUTE_MS, ...payment })),
    headerData: { shortDesc: shortDesc[language] },
  };
}
