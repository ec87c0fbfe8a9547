import { CorporateActionType } from '@protocol/codes/corporate-actions';
import { SeededRandom } from '../clock/random';
import { CorporateAction } from './market';
import { MarketSymbol } from './traded-symbol';
import { DAY_MS } from './trading-calendar';

const HALF_YEAR_DAYS = 125;

/** A dividend each half year or year, told three weeks before and paid two weeks after it takes effect. */
function dividends({ tape, units }: MarketSymbol, random: SeededRandom): CorporateAction[] {
  const interval = random.pick([HALF_YEAR_DAYS, HALF_YEAR_DAYS * 2]);
  const share = (random.between(0.01, 0.05) * interval) / (HALF_YEAR_DAYS * 2);
  const actions: CorporateAction[] = [];
  for (let back = random.integer(5, interval); back <= tape.days.length; back += interval) {
    const bar = tape.days.at(-back);
    if (!bar) break;
    const dividendAmount = Number(units.price(bar.close * share).toPrecision(2));
    actions.push({ ...dates(bar.time), type: CorporateActionType.CashDividend, dividendAmount });
  }
  return actions;
}

function dates(effective: number): Pick<CorporateAction, 'announced' | 'effective' | 'paid'> {
  return { announced: effective - 21 * DAY_MS, effective, paid: effective + 14 * DAY_MS };
}

function splits({ tape }: MarketSymbol, random: SeededRandom): CorporateAction[] {
  const bar = tape.days.at(-random.integer(60, 400));
  return bar ? [{ ...dates(bar.time), type: CorporateActionType.StockSplit, splitFactor: random.pick([2, 3, 5]) }] : [];
}

/** What has happened to a share in its history, newest first. Day bars are adjusted for the splits. */
export function drawCorporateActions(symbol: MarketSymbol): CorporateAction[] {
  const { model, instrument } = symbol.listing;
  if (model.source.kind !== 'walk' || instrument.tcl1 !== 3) return [];
  const random = symbol.random.fork('corporate actions');
  const actions = [
    ...(random.chance(0.6) ? dividends(symbol, random) : []),
    ...(random.chance(0.05) ? splits(symbol, random) : []),
  ];
  return actions.sort((one, other) => other.effective - one.effective);
}

/** Dividends of the last year against the price, in per cent with two decimals; "-" without any. */
export function dividendYield({ tape, units }: MarketSymbol, actions: readonly CorporateAction[]): string {
  const yearAgo = tape.date - 365 * DAY_MS;
  const paid = actions
    .filter(action => action.effective > yearAgo)
    .reduce((sum, action) => sum + (action.dividendAmount ?? 0), 0);
  return paid === 0 ? '-' : ((100 * paid) / units.price(tape.last)).toFixed(2);
}
