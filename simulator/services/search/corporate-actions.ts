import { PriceAnswerStatus } from '@protocol/price/answer';
import type { CorporateActionWireRecord } from '@protocol/price/corporate-action-fields';
import type { Instrument } from '../../market/instrument';
import type { CorporateAction, Market } from '../../market/market';
import type { QueryAnswer } from './chart-answers';

const DAY_MS = 86_400_000;

/** What a company did for its shareholders, under the names that these services have always used. */
export function corporateActions(market: Market): QueryAnswer {
  return query => {
    const fields = (query.get('fields') ?? '').split(',').filter(Boolean);
    const instruments = (query.get('key') ?? '').split(',').map(key => market.instruments.get(key));
    const records = instruments.flatMap(instrument =>
      instrument ? recordsOf(instrument, market.corporateActions(instrument.key)) : [],
    );
    return records.length > 0
      ? { CORP_ACT: records.map(record => chosenFields(record, fields)) }
      : { STC: PriceAnswerStatus.NoData, NOR: 0, CORP_ACT: [] };
  };
}

function recordsOf(instrument: Instrument, actions: readonly CorporateAction[]): CorporateActionWireRecord[] {
  const dividends = actions.filter(({ dividendAmount }) => dividendAmount !== undefined);
  const period = dividendPeriodOf(dividends);
  return actions.map(action => ({
    SOURCE_ID: instrument.exchangeCode,
    TICKER_ID: instrument.symbolCode,
    CORP_ACT_TYPE: String(action.type),
    ANN_DATE: isoDay(action.announced),
    EFFECTIVE_DATE: isoDay(action.effective),
    COMPLETION_DATE: isoDay(action.paid),
    CURRENCY_ID: instrument.currency,
    ...(action.dividendAmount === undefined
      ? { SPLIT_FACTOR: action.splitFactor, RATIO_NEW: action.splitFactor, RATIO_OLD: 1 }
      : { DIVIDEND_AMOUNT: action.dividendAmount, CD_PERIOD: period, ...shareRatio(action) }),
  }));
}

/** How many shares bring a new one, of a dividend that may be taken in shares. */
function shareRatio({ election }: CorporateAction) {
  const inShares = election?.options.find(({ isDefault }) => !isDefault);
  return inShares ? { RATIO_NEW: 1, RATIO_OLD: Math.round(1 / inShares.rate) } : {};
}

/** Row of the table of dividend periods: a company pays once or twice a year. */
function dividendPeriodOf([newest, before]: readonly CorporateAction[]): string {
  return newest && before && newest.effective - before.effective < 270 * DAY_MS ? '2' : '1';
}

/** Exchange and symbol say whose action it is and are never left out. */
function chosenFields(record: CorporateActionWireRecord, fields: readonly string[]): CorporateActionWireRecord {
  const isChosen = (name: string) => fields.length === 0 || fields.includes(name) || name.endsWith('_ID');
  return Object.fromEntries(Object.entries(record).filter(([name]) => isChosen(name)));
}

function isoDay(time: number): string {
  return `${new Date(time).toISOString().slice(0, 10)}T00:00:00Z`;
}
