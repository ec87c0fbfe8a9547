import { CorporateActionType } from '@protocol/codes/corporate-actions';
import { SeededRandom } from '../clock/random';
import { SymbolKey } from './instrument';
import { CorporateAction } from './market';
import { MarketSymbol, TradedSymbol } from './traded-symbol';
import { DAY_MS } from './trading-calendar';

const HALF_YEAR_DAYS = 125;

export interface DueAction {
  readonly key: SymbolKey;
  readonly action: CorporateAction;
}

/** What companies have done for their shareholders, and what they will do. */
export class CorporateCalendar {
  private readonly drawn = new Map<SymbolKey, readonly CorporateAction[]>();
  private coming: readonly DueAction[];

  constructor(
    private readonly planned: ReadonlyMap<SymbolKey, readonly CorporateAction[]>,
    start: number,
  ) {
    this.coming = [...planned].flatMap(([key, actions]) =>
      actions.filter(({ effective }) => effective > start).map(action => ({ key, action })),
    );
  }

  /** Newest first. */
  of(symbol: MarketSymbol): readonly CorporateAction[] {
    const known = this.planned.get(symbol.key) ?? this.drawn.get(symbol.key);
    if (known) return known;
    const actions = drawCorporateActions(symbol);
    this.drawn.set(symbol.key, actions);
    return actions;
  }

  /** What takes effect on that date of the exchange; each action is given once. */
  takeDue(exchangeCode: string, date: number): readonly DueAction[] {
    const isDue = ({ key, action }: DueAction): boolean =>
      key.startsWith(`${exchangeCode}~`) && action.effective <= date;
    const due = this.coming.filter(isDue);
    if (due.length > 0) this.coming = this.coming.filter(action => !isDue(action));
    return due;
  }
}

/** Of companies; some pay each half year, some once a year. */
function companyDividends(symbol: MarketSymbol, random: SeededRandom): CorporateAction[] {
  const interval = random.pick([HALF_YEAR_DAYS, HALF_YEAR_DAYS * 2]);
  return dividends(symbol, random, interval, random.between(0.01, 0.05));
}

/** Told three weeks before they take effect and paid two weeks after it. `payout` is the part of the price in a year. */
function dividends(
  { tape, units }: MarketSymbol,
  random: SeededRandom,
  interval: number,
  payout: number,
): CorporateAction[] {
  const share = (payout * interval) / (HALF_YEAR_DAYS * 2);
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

/** Day bars are adjusted for these splits. */
function drawCorporateActions(symbol: MarketSymbol): readonly CorporateAction[] {
  const { model, instrument } = symbol.listing;
  const paysByItself = model.source.kind === 'walk' && instrument.tcl1 === 3;
  if (!paysByItself && model.payout === undefined) return [];
  const random = symbol.random.fork('corporate actions');
  if (model.payout !== undefined) return dividends(symbol, random, HALF_YEAR_DAYS, model.payout);
  const actions = [
    ...(random.chance(0.6) ? companyDividends(symbol, random) : []),
    ...(random.chance(0.05) ? splits(symbol, random) : []),
  ];
  return actions.sort((one, other) => other.effective - one.effective);
}

/** Dividends of the last year as a part of the price, with four decimals; "-" without any. */
export function dividendYield({ tape, units }: MarketSymbol, actions: readonly CorporateAction[]): string {
  const yearAgo = tape.date - 365 * DAY_MS;
  const paid = actions
    .filter(action => action.effective > yearAgo && action.effective <= tape.date)
    .reduce((sum, action) => sum + (action.dividendAmount ?? 0), 0);
  return paid === 0 ? '-' : (paid / units.price(tape.last)).toFixed(4);
}

/** Prices a share anew before it trades for the first time on the day: without its dividend, or in smaller parts. */
export function revalue(symbol: MarketSymbol, { splitFactor, dividendAmount = 0 }: CorporateAction): void {
  if (splitFactor !== undefined) symbol.split(splitFactor);
  if (!(symbol instanceof TradedSymbol)) return;
  const { units } = symbol;
  symbol.fair = splitFactor === undefined ? symbol.fair - units.priceUnits(dividendAmount) : symbol.tape.last;
  symbol.fair = Math.max(units.tick(symbol.fair), symbol.fair);
}
