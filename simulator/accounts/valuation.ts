import type { Instrument, SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';
import { accruedInterest } from './bond-interest';
import { EXCHANGE_MARGIN } from './currencies';
import { kindOf, marginRatesOf, type InstrumentKind } from './instrument-kind';
import { amountOf, convert, major, valueOf, type Minor } from './money';
import type { AccountsData, CashAccount, Position, Reservation } from './state';
import { customerDay } from './times';

/** Shares sold short are backed by their proceeds and half as much again. */
const SHORT_COLLATERAL = 1.5;
const OVERNIGHT_FACTOR = 2;
const DAY_FACTOR = 4;
/** Share of the holdings that must be the customer's own when he has borrowed for them. */
const SHARE_MAINTENANCE = 0.25;

export interface CashFigures {
  readonly currency: string;
  readonly balance: Minor;
  readonly blocked: Minor;
  readonly unrealizedSales: Minor;
  readonly shortOptions: Minor;
  readonly futures: Minor;
  readonly cfds: Minor;
  readonly currencies: Minor;
  readonly buyingPower: Minor;
  readonly overnightPower: Minor;
  readonly dayPower: Minor;
  /** Cash and holdings less what is owed. */
  readonly netValue: Minor;
  readonly initialMargin: Minor;
  readonly maintenanceMargin: Minor;
}

interface PositionFigures {
  readonly kind: InstrumentKind;
  /** What the position adds to the net value; a gain or loss for what is traded on a deposit. */
  readonly value: Minor;
  readonly exposure: Minor;
  readonly initial: Minor;
  readonly maintenance: Minor;
  readonly collateral: Minor;
}

/** Values positions and cash accounts at the market's prices. */
export class Valuation {
  constructor(
    private readonly market: Market,
    private readonly data: () => AccountsData,
    readonly now: () => number,
  ) {}

  /** Price of one unit in the quoted unit. */
  price(key: SymbolKey): number {
    const quote = this.market.quote(key);
    return quote ? ([quote.lastTradePrice, quote.previousClosePrice].find(price => price > 0) ?? 0) : 0;
  }

  /** The customers' day, as its midnight in UTC. */
  today(): number {
    return customerDay(this.now());
  }

  rate(from: string, to: string, time?: number): number {
    return from === to ? 1 : this.market.rate(from, to, time);
  }

  /** Money that a purchase needs costs more than it is worth. */
  convert(amount: Minor, from: string, to: string, isPurchase = false): Minor {
    return convert(amount, from, to, this.rate(from, to) * (isPurchase ? EXCHANGE_MARGIN : 1));
  }

  cash(account: CashAccount): CashFigures {
    const { currency, balance } = account;
    const positions = this.positionsOf(account);
    const sum = (pick: (figures: PositionFigures) => Minor, kind?: InstrumentKind): Minor =>
      positions.filter(figures => !kind || figures.kind === kind).reduce((total, figures) => total + pick(figures), 0);
    const initialMargin = sum(figures => figures.initial);
    const blocked = this.reserved(account.number) + sum(figures => figures.collateral) + initialMargin;
    const netValue = balance + sum(figures => figures.value);
    const power = (factor: number): Minor => factor * netValue - sum(figures => figures.exposure) - blocked;
    return {
      currency,
      balance,
      blocked,
      unrealizedSales: this.unrealizedSales(account.number),
      shortOptions: sum(figures => figures.collateral, 'option'),
      futures: sum(figures => figures.initial, 'future'),
      cfds: sum(figures => figures.initial, 'cfd'),
      currencies: sum(figures => figures.initial, 'currency'),
      buyingPower: balance - blocked,
      overnightPower: power(OVERNIGHT_FACTOR),
      dayPower: power(DAY_FACTOR),
      netValue,
      initialMargin,
      maintenanceMargin: this.maintenance(balance, positions),
    };
  }

  /** What an open position holds back when it is sold short, in the instrument's settlement currency. */
  collateral(instrument: Instrument, position: Pick<Position, 'quantity' | 'cost' | 'strategyId'>): Minor {
    if (position.quantity >= 0 || marginRatesOf(instrument)) return 0;
    if (kindOf(instrument) === 'option') return this.optionCollateral(instrument, position);
    return amountOf(instrument.settlementCurrency, [
      major(position.cost, instrument.settlementCurrency),
      SHORT_COLLATERAL,
    ]);
  }

  initialMargin(instrument: Instrument, quantity: number, price: number): Minor {
    const rate = marginRatesOf(instrument)?.initial ?? 0;
    const value = Math.abs(valueOf(instrument, quantity, price));
    return amountOf(instrument.settlementCurrency, [major(value, instrument.settlementCurrency), rate]);
  }

  private optionCollateral(instrument: Instrument, position: Pick<Position, 'quantity' | 'strategyId'>): Minor {
    if (position.strategyId) return 0;
    const strike = instrument.extra['strikePrice'];
    return typeof strike === 'number' ? valueOf(instrument, -position.quantity, strike) : 0;
  }

  private maintenance(balance: Minor, positions: readonly PositionFigures[]): Minor {
    const onDeposit = positions.reduce((total, figures) => total + figures.maintenance, 0);
    if (balance >= 0) return onDeposit;
    const exposure = positions.reduce((total, figures) => total + figures.exposure, 0);
    return onDeposit + Math.round(exposure * SHARE_MAINTENANCE);
  }

  private reserved(cashAccount: string): Minor {
    const reservations: readonly Reservation[] = Object.values(this.data().reservations);
    return reservations.reduce((total, entry) => total + (entry.cashAccount === cashAccount ? entry.cash : 0), 0);
  }

  private unrealizedSales(cashAccount: string): Minor {
    const open = this.data().settlements.filter(
      sale => sale.cashAccount === cashAccount && sale.settlesAt > this.now(),
    );
    return open.reduce((total, sale) => total + sale.amount, 0);
  }

  private positionsOf(account: CashAccount): readonly PositionFigures[] {
    const { positions, securities } = this.data();
    return positions
      .filter(position => securities[position.account]?.cashAccount === account.number)
      .flatMap(position => this.position(position, account.currency) ?? []);
  }

  private position(position: Position, currency: string): PositionFigures | undefined {
    const instrument = this.market.instruments.get(position.key);
    if (!instrument) return undefined;
    const rates = marginRatesOf(instrument);
    const price = this.price(position.key);
    const interest = accruedInterest(instrument, position.quantity, this.now());
    const value = valueOf(instrument, position.quantity, price) + interest;
    const inCash = (amount: Minor): Minor => this.convert(amount, instrument.settlementCurrency, currency);
    const share = (rate: number): Minor => Math.round(Math.abs(inCash(value)) * rate);
    return {
      kind: kindOf(instrument),
      value: inCash(rates ? gainOf(position, value) : value),
      exposure: rates ? 0 : Math.abs(inCash(value)),
      initial: rates ? inCash(this.initialMargin(instrument, position.quantity, price)) : 0,
      maintenance: share(rates?.maintenance ?? 0),
      collateral: inCash(this.collateral(instrument, position)),
    };
  }
}

/** Unrealised gain of a position at that value; the value of a short position is negative. */
export function gainOf(position: Position, value: Minor): Minor {
  return position.quantity >= 0 ? value - position.cost : position.cost + value;
}
