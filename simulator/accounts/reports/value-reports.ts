import type { SymbolKey } from '../../market/instrument';
import type { Market } from '../../market/market';
import type { LedgerEntry, LedgerType, TradeRecord } from '../accounts';
import { marginRatesOf } from '../instrument-kind';
import { amountOf, major, tidy, type Minor } from '../money';
import { isBuying } from '../sides';
import type { AccountsData, TreasuryBill } from '../state';
import { isoDate } from '../times';
import { worthOf, type PastPosition, type PortfolioHistory } from './portfolio-history';
import type { ReportScope } from './report-scope';
import { dottedSymbol, symbolFields } from './trade-reports';

const DAY_MS = 86_400_000;
const DAYS_A_YEAR = 365;

/** Reports on what the accounts were worth and why it changed. */
export class ValueReports {
  constructor(
    private readonly market: Market,
    private readonly scope: ReportScope,
    private readonly history: PortfolioHistory,
    private readonly data: AccountsData,
  ) {}

  /** Days are counted from 1 January 1970. */
  performance(): TradeRecord {
    const points = this.history.returns();
    return { performanceList: points.map(({ day, value }) => ({ date: day / DAY_MS, value })) };
  }

  ratios(): TradeRecord {
    const start = this.history.netValue(this.scope.start - DAY_MS);
    const end = this.history.netValue(this.scope.end);
    const flows = this.scope.days().map(day => this.history.flow(day));
    const paidIn = flows.reduce((sum, flow) => sum + flow, 0);
    // Each payment counts for the part of the span during which it was invested.
    const weighted = flows.reduce((sum, flow, index) => sum + flow * (1 - index / flows.length), start);
    return {
      moneyWeightedReturn: weighted > 0 ? percent((end - start - paidIn) / weighted) : 0,
      timeWeightedReturn: this.history.returns().at(-1)?.value ?? 0,
      startingDate: isoDate(this.scope.start),
      endDate: isoDate(this.scope.end),
    };
  }

  netValues(): TradeRecord {
    const netValueContent = this.scope
      .days()
      .map(day => ({ date: isoDate(day), netValue: this.history.netValue(day) }));
    const [before, after] = [this.history.positions(this.scope.start), this.history.positions(this.scope.end)];
    const dates = { startDate: isoDate(this.scope.start), endDate: isoDate(this.scope.end) };
    const holdings = after.map(position => {
      const earlier = before.find(({ key }) => key === position.key);
      return {
        ...symbolFields(position),
        startQuantity: earlier?.quantity ?? 0,
        endQuantity: position.quantity,
        startValue: earlier ? this.inCurrency(earlier, worthOf(earlier), this.scope.start) : 0,
        endValue: this.inCurrency(position, worthOf(position), this.scope.end),
        ...dates,
      };
    });
    const cash = {
      exchange: 'CASH',
      symbol: 'CASH',
      startValue: round(this.history.cash(this.scope.start)),
      endValue: round(this.history.cash(this.scope.end)),
      ...dates,
    };
    const bills = this.billChanges().map(change => ({ ...change, ...dates }));
    return { netValueContent, allocationChangeContent: [cash, ...holdings, ...bills] };
  }

  private billChanges(): readonly TradeRecord[] {
    const { start, end } = this.scope;
    const [before, after] = [this.scope.bills(start), this.scope.bills(end)];
    return [...new Set([...before, ...after])].map(bill => {
      const valueOn = (day: number, held: typeof before): number =>
        held.includes(bill) ? round(this.scope.amount(bill.amount, 'USD', day)) : 0;
      return { ...symbolFields(bill), startValue: valueOn(start, before), endValue: valueOn(end, after) };
    });
  }

  /** What was earned by selling counts for the day of the sale, what is still held as a whole. */
  profitHistory(): TradeRecord {
    let before = this.totals(this.scope.start - DAY_MS).earned;
    const days = this.scope.days().map(day => {
      const { earned, unrealized } = this.totals(day);
      const ofDay = earned - before;
      before = earned;
      return { date: isoDate(day), realized: ofDay, unrealized };
    });
    return {
      portfolioRealizedPnLList: days.map(({ date, realized }) => ({ date, amount: round(realized) })),
      portfolioUnRealizedPnLList: days.map(({ date, unrealized }) => ({ date, amount: round(unrealized) })),
    };
  }

  /** All prices and values of these rows are in the quoted unit. What was sold on the first day counts. */
  profitByPosition(): TradeRecord {
    const held = this.history.positions(this.scope.start - DAY_MS);
    const before = new Map(held.map(position => [position.key, position]));
    const positionPnLList = this.history
      .positions(this.scope.end)
      .map(position => profitRow(position, before.get(position.key)))
      .filter(row => row.endQuantity !== 0 || row.realizedPnL !== 0);
    return { positionPnLList: [...positionPnLList, ...this.billResults()] };
  }

  /** What the bills have earned that came back during the span, by their kind. */
  private billResults(): readonly TradeRecord[] {
    const before = this.scope.maturedBills(this.scope.start - DAY_MS);
    const bills = this.scope.maturedBills(this.scope.end).filter(bill => !before.includes(bill));
    return [...new Set(bills.map(({ key }) => key))].map(key => ({
      ...symbolFields({ key }),
      currency: 'USD',
      endQuantity: 0,
      realizedPnL: major(interestOf(bills.filter(bill => bill.key === key)), 'USD'),
      unRealizedPnL: 0,
    }));
  }

  dividends(): TradeRecord {
    const paid = this.data.dividends.filter(
      dividend => this.scope.has(dividend.account) && this.scope.isWithin(Date.parse(dividend.paymentDate)),
    );
    return {
      dividendDetails: paid.map(({ key, exDate, paymentDate, perShare, shares, gross, currency }) => ({
        stockName: dottedSymbol(key),
        exDividendDate: exDate,
        paymentDate,
        name: this.market.instruments.get(key)?.shortDesc,
        dividendValue: perShare,
        shares,
        grossValue: major(gross, currency),
        receivedValue: major(gross, currency),
        currency,
      })),
    };
  }

  /**
   * At the rates of this moment: the movements add up to the cash that the accounts show. What went from one account of
   * the customer to another has left nowhere; it differs by the rates alone.
   */
  summary(): TradeRecord {
    const trades = this.scope.trades().filter(trade => this.scope.isWithin(trade.time) && !this.isOnDeposit(trade.key));
    const traded = (isPurchase: boolean): number =>
      trades
        .filter(trade => isBuying(trade.side) === isPurchase)
        .reduce((total, { value, currency }) => total + this.scope.amount(value, currency), 0);
    const lent = this.history.lent();
    const paidBack = this.posted('savings') + lent;
    const isTrade = ({ type }: LedgerEntry): boolean => type === 'trade' || type === 'savings';
    return {
      buyingCashReduction: this.moved(entry => isTrade(entry) && entry.amount < 0),
      buyingHoldingVal: round(traded(true) + lent),
      sellingCashAddition: this.moved(entry => (isTrade(entry) && entry.amount > 0) || entry.type === 'result'),
      sellingHoldingVal: -round(traded(false) + paidBack),
      cashDividends: this.posted('dividend'),
      holdingDividends: 0,
      holdingSplits: 0,
      holdingAdjustments: 0,
      charges: this.posted('fees'),
      deposits: this.posted('opening', 'deposit'),
      withdrawals: this.posted('withdrawal'),
      refundsVal: 0,
    };
  }

  /** The whole life of the accounts in a few figures, which add up to what they are worth. */
  wealth(): TradeRecord {
    const { currency } = this.scope;
    const entries = this.history.entries();
    const opened = Math.min(...entries.map(entry => entry.time), this.scope.end);
    const whole = (amount: number): Minor => amountOf(currency, [amount]);
    const all = (type: LedgerType): Minor => whole(this.sum(entries.filter(entry => entry.type === type)));
    const currentWealth = whole(this.history.netValue(this.scope.end));
    const [initialCashBal, deposits, withdrawals] = [all('opening'), all('deposit'), all('withdrawal')];
    const cashDividends = all('dividend');
    const invested = initialCashBal + deposits + withdrawals;
    const totalGain = currentWealth - invested;
    const amounts = { initialCashBal, deposits, withdrawals, cashDividends, totalGain, currentWealth };
    const years = Math.max((this.scope.end - opened) / (DAYS_A_YEAR * DAY_MS), 1 / DAYS_A_YEAR);
    return {
      startingDate: isoDate(opened),
      ...Object.fromEntries(Object.entries(amounts).map(([name, amount]) => [name, major(amount, currency)])),
      capitalGain: major(totalGain - cashDividends, currency),
      annualGrowth: invested > 0 ? percent((currentWealth / invested - 1) / years) : 0,
      currency,
    };
  }

  private totals(day: number): Readonly<Record<'earned' | 'unrealized', number>> {
    const positions = this.history.positions(day);
    const interest = interestOf(this.scope.maturedBills(day));
    const sum = (pick: (position: PastPosition) => Minor): number =>
      positions.reduce((total, position) => total + this.inCurrency(position, pick(position)), 0);
    return {
      earned: sum(position => position.earned) + this.scope.amount(interest, 'USD', day),
      unrealized: sum(position => position.unrealized),
    };
  }

  private isOnDeposit(key: SymbolKey): boolean {
    const instrument = this.market.instruments.get(key);
    return !!instrument && !!marginRatesOf(instrument);
  }

  private posted(...types: readonly LedgerType[]): number {
    return this.moved(entry => types.includes(entry.type));
  }

  private moved(isMeant: (entry: LedgerEntry) => boolean): number {
    const entries = this.history.entries().filter(entry => isMeant(entry) && this.scope.isWithin(entry.time));
    return round(entries.reduce((total, entry) => total + this.scope.amount(entry.amount, entry.currency), 0));
  }

  private sum(entries: ReturnType<PortfolioHistory['entries']>): number {
    return entries.reduce((total, entry) => total + this.scope.amount(entry.amount, entry.currency, entry.time), 0);
  }

  private inCurrency({ instrument }: PastPosition, amount: Minor, day?: number): number {
    return this.scope.amount(amount, instrument.settlementCurrency, day);
  }
}

interface ProfitRow extends TradeRecord {
  readonly endQuantity: number;
  readonly realizedPnL: number;
}

function profitRow(position: PastPosition, before: PastPosition | undefined): ProfitRow {
  const { instrument, quantity, value, unrealized } = position;
  const quoted = (amount: Minor): number => tidy(major(amount, instrument.settlementCurrency) * instrument.priceFactor);
  return {
    ...symbolFields(position),
    isin: instrument.multiplier < 1 ? instrument.isin : undefined,
    endQuantity: quantity,
    avgCost: quantity === 0 ? 0 : tidy(quoted(value - unrealized) / (quantity * instrument.multiplier)),
    initialPrice: before?.price ?? 0,
    initialValue: before ? quoted(before.value) : 0,
    realizedPnL: quoted(position.earned - (before?.earned ?? 0)),
    endPrice: position.price,
    endValue: quoted(value),
    unRealizedPnL: quoted(unrealized),
  };
}

/** In dollars. */
function interestOf(bills: readonly TreasuryBill[]): Minor {
  return bills.reduce((sum, { amount, repaid = amount }) => sum + repaid - amount, 0);
}

function percent(share: number): number {
  return Number((share * 100).toFixed(2));
}

function round(amount: number): number {
  return Number(amount.toFixed(3));
}
