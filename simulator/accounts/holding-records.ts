/*
 * Builds the rows that show a customer's positions, either as a full list or as the set of rows
 * that one change touches. Each row is put together from parts (identity, prices, quantities, and
 * fields for options or investments), where a later part may replace a field of an earlier one.
 * Shares behind written calls get extra rows, one per covered call, made from the row of the
 * shares. Account data is fetched through a function on each use and no row is kept, so rows
 * reflect the positions, trades and reservations at the moment of the call.
 */
import { HoldingType } from '@protocol/codes/accounts';
import { COVERED_CALL, OptionStrategyType, OptionType, coveredCallId, readStrategyId } from '@protocol/codes/options';
import type { Instrument, SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';
import type { TradeRecord } from './accounts';
import { accruedInterest } from './bond-interest';
import { kindOf, numberField, textField, underlyingOf } from './instrument-kind';
import { addQuantities, major, tidy, valueOf } from './money';
import { underlyingIn } from './option-contracts';
import { coveredCalls, dayQuantityOf, findPosition, pendingOf, Pending } from './positions';
import type { AccountsData, Position, PositionId } from './state';
import { isBuying } from './sides';
import type { Valuation } from './valuation';

/** Writes positions as holdings. */
export class HoldingRecords {
  /**
   * The data and the time come as functions, so that a replaced data object or a later moment is
   * seen without building the class anew.
   */
  constructor(
    private readonly market: Market,
    private readonly valuation: Valuation,
    private readonly data: () => AccountsData,
    private readonly now: () => number,
  ) {}

  list(accounts: readonly string[], categories?: readonly number[]): readonly TradeRecord[] {
    // Without categories every account passes. With them, an account that is not in the data gets
    // category -1 and so drops out unless -1 is asked for.
    const wanted = accounts.filter(
      account => !categories || categories.includes(this.data().securities[account]?.category ?? -1),
    );
    const held = this.data().positions.filter(position => wanted.includes(position.account));
    // The rows of the positions come first, then those of the covered calls on them.
    return [...held.map(position => this.record(position)), ...held.flatMap(position => this.coveredCall(position))];
  }

  /** A position that was closed has quantity 0: the client removes its row. */
  record(id: PositionId): TradeRecord {
    const instrument = this.market.instruments.get(id.key);
    const position = findPosition(this.data().positions, id);
    // The identity is built even without a position or an instrument, because a row of quantity 0
    // needs it to say which row is meant.
    const identity = this.identity(id, instrument, position);
    if (!position || !instrument) return { ...identity, qty: 0 };
    // The order matters: the option fields come after the identity and replace its strategy id,
    // which an option without one reports as NONE.
    return {
      ...identity,
      ...this.prices(position, instrument),
      ...this.quantities(position),
      ...this.optionFields(position, instrument),
      ...this.investmentFields(position, instrument),
    };
  }

  /**
   * The rows to tell of when a position has changed: its own, those of the covered calls that it is part of, that of the
   * other side when one trade closed a position and opened the opposite one, and the other positions in the same bond,
   * which have its new price too.
   */
  changes(id: PositionId): readonly TradeRecord[] {
    const position = findPosition(this.data().positions, id);
    const covered = position ? this.coveredCall(position) : [];
    const rows = [this.record(id), ...covered, ...this.coveredCallOf(id), ...this.closedSide(id, position)];
    return [...rows, ...this.otherLots(id)];
  }

  /**
   * Positions without a lot id have no siblings to tell of. The lot that changed is left out, as
   * its own row is already among the changes.
   */
  private otherLots({ account, key, lotId }: PositionId): readonly TradeRecord[] {
    if (lotId === undefined) return [];
    const { positions } = this.data();
    const others = positions.filter(held => held.account === account && held.key === key && held.lotId !== lotId);
    return others.map(held => this.record(held));
  }

  /**
   * The shares behind a written call, of which more or fewer can be sold now, and the rows of all covered calls on them;
   * of quantity 0 when the call is gone.
   */
  private coveredCallOf(id: PositionId): readonly TradeRecord[] {
    // Does nothing for positions whose strategy id lacks the covered call ending, which includes
    // the shares themselves.
    if (!id.strategyId?.endsWith(COVERED_CALL)) return [];
    const underlying = underlyingIn(this.market, id.key);
    if (!underlying) return [];
    const shares = { account: id.account, key: underlying };
    const position = findPosition(this.data().positions, shares);
    // A missing call counts as quantity 0, and a written one is negative, so anything not below
    // zero is gone.
    const isGone = !((findPosition(this.data().positions, id)?.quantity ?? 0) < 0);
    // The shares are told of even when they are no longer held. A call that is gone no longer
    // appears among the covered calls on them, so its closing row has to be added by hand.
    return [
      this.record(shares),
      ...(isGone ? [this.coveredCallRow(shares, id.strategyId, 0)] : []),
      ...(position ? this.coveredCall(position) : []),
    ];
  }

  /**
   * Selling 15 out of a holding of 10 closes 10 and opens -5. The position is then short, so the
   * row to clear is the long one: the side is the opposite of the present sign, with quantity 0.
   */
  private closedSide(id: PositionId, position: Position | undefined): readonly TradeRecord[] {
    if (!position || !this.hasTurned(position)) return [];
    const holdingType = position.quantity < 0 ? HoldingType.Long : HoldingType.Short;
    return [{ ...this.identity(id, this.market.instruments.get(id.key), position), holdingType, qty: 0 }];
  }

  /** The order that turned it may have been filled further before anybody is told. */
  private hasTurned({ account, key, openedAt }: Position): boolean {
    // A trade that closed something at the very time the position was opened did both at once. All
    // trades are searched, not just the last, since later fills may follow it.
    return this.data().trades.some(
      trade => trade.account === account && trade.key === key && trade.time === openedAt && trade.closedQuantity > 0,
    );
  }

  /**
   * Works with no instrument, leaving currency and isin undefined, and passes the position on so
   * that the side can be read from its sign.
   */
  private identity(id: PositionId, instrument: Instrument | undefined, position?: Position): TradeRecord {
    const [exchange, symbol] = id.key.split('~');
    return {
      securityAccountNumber: id.account,
      accountCategory: this.data().securities[id.account]?.category,
      exchange,
      symbol,
      isin: instrument && kindOf(instrument) === 'bond' ? instrument.isin : undefined,
      holdingType: this.holdingType(id, position),
      currency: instrument?.settlementCurrency,
      positionId: id.lotId,
      uniqueStrategyID: id.strategyId,
    };
  }

  /** A closed short position must still be found under its side. */
  private holdingType(id: PositionId, position?: Position): HoldingType {
    // An open position shows its side by its sign. For a closed one the last trade in the same
    // account and symbol tells: a purchase that closed something ended a short position, and
    // everything else, including no trade at all, counts as long.
    if (position) return position.quantity < 0 ? HoldingType.Short : HoldingType.Long;
    const last = this.data().trades.findLast(trade => trade.account === id.account && trade.key === id.key);
    return last && isBuying(last.side) && last.closedQuantity > 0 ? HoldingType.Short : HoldingType.Long;
  }

  /**
   * 1000 shares in KWD that cost 250,000 minor units, with a price factor of 1000, cost 0.25 each;
   * the portfolio average is 250, in the unit of the quoted price. For 2 option contracts of 100
   * that cost 210 dollars, both are 1.05.
   */
  private prices(position: Position, instrument: Instrument): TradeRecord {
    const { settlementCurrency: currency, multiplier, priceFactor } = instrument;
    const units = Math.abs(position.quantity) * multiplier;
    // Without the interest that was bought, like the price: the total cost has it.
    const average = major(position.cost - (position.interest ?? 0), currency) / units;
    const price = this.valuation.price(position.key);
    // For funds and strategies the market price field carries the value of the whole position, not
    // the price of one unit.
    const isInvestment = ['fund', 'strategy'].includes(kindOf(instrument));
    return {
      avgCost: tidy(average),
      portfolioAveragePrice: tidy(average * priceFactor),
      mktPrice: isInvestment ? major(valueOf(instrument, position.quantity, price), currency) : price,
    };
  }

  /**
   * What can be sold is the quantity less the day's net quantity, pending sales, contracts being
   * exercised and shares behind written calls. With 500 held, 100 from today, 50 being sold and
   * 100 behind a call, 250 remain. The floor of 0 also covers short positions.
   */
  private quantities(position: Position): TradeRecord {
    const netDayHolding = dayQuantityOf(position, this.now());
    const pending = this.pending(position);
    const covering = this.covering(position);
    return {
      qty: position.quantity,
      netPosition: position.quantity,
      netBuyPosition: Math.max(0, position.quantity),
      netSellPosition: Math.max(0, -position.quantity),
      buyPending: pending.buying,
      sellPending: pending.selling,
      availableQtyForSell: Math.max(
        0,
        addQuantities(position.quantity, -netDayHolding, -pending.selling, -position.exercising, -covering),
      ),
      netDayHolding,
      daySellPending: pending.daySelling,
      pledgedQty: 0,
      totalCoveredCallHoldingQty: covering,
    };
  }

  private pending(position: Position): Pending {
    // The day's quantity goes in as well, because pending sales of it are reported separately.
    return pendingOf(Object.values(this.data().reservations), position, dayQuantityOf(position, this.now()));
  }

  /**
   * Counted in shares, not contracts, so that it can be taken off the quantity of shares.
   */
  private covering(position: Position): number {
    return this.callsOn(position).reduce((total, call) => total + this.sharesBehind(call), 0);
  }

  private sharesBehind({ key, quantity }: Position): number {
    // A written call has a negative quantity, hence the sign: -2 contracts of 100 stand on 200
    // shares. Without the instrument a multiplier of 1 is used.
    return -quantity * (this.market.instruments.get(key)?.multiplier ?? 1);
  }

  /**
   * Takes the position as the underlying: its key is what the calls of the same account are
   * matched against, by way of a lookup from contract to underlying symbol.
   */
  private callsOn(position: Position): readonly Position[] {
    const underlying = (contract: SymbolKey): SymbolKey | undefined =>
      underlyingOf(this.market.instruments.get(contract));
    return coveredCalls(this.data().positions, position.account, underlying, position.key);
  }

  /** The row that stands for a covered call as a whole, beside its two legs. */
  private coveredCall(position: Position): readonly TradeRecord[] {
    return this.callsOn(position).map(call => {
      // The quantity is the number of contracts, turned positive. A call without a strategy id
      // gets one derived from its symbol, the part of the key after the tilde.
      const row = this.coveredCallRow(
        position,
        call.strategyId ?? coveredCallId(call.key.split('~')[1] ?? ''),
        -call.quantity,
      );
      // The row of the shares carries the total over all calls; here it is replaced by the shares
      // behind this one call.
      return { ...row, totalCoveredCallHoldingQty: this.sharesBehind(call) };
    });
  }

  /**
   * Starts from the full row of the shares and overrides what differs. Pending orders are set to 0
   * because they concern the shares alone and would otherwise show up again with each covered
   * call.
   */
  private coveredCallRow(shares: PositionId, uniqueStrategyID: string, qty: number): TradeRecord {
    const optionStrategyType = OptionStrategyType.CoveredCall;
    const ofSharesAlone = { buyPending: 0, sellPending: 0 };
    const strategy = { qty, uniqueStrategyID, optionStrategyType, isCoveredCallMaster: 1 };
    return { ...this.record(shares), ...ofSharesAlone, ...strategy };
  }

  private optionFields(position: Position, instrument: Instrument): TradeRecord {
    if (kindOf(instrument) !== 'option') return {};
    const optionType = numberField(instrument, 'optionType');
    // The date is stored as eight digits and cut into parts: 20250718 becomes 2025-07-18.
    const date = textField(instrument, 'optionDate') ?? '';
    return {
      optionType,
      expireDate: `${date.slice(0, 4)}-${date.slice(4, 6)}-${date.slice(6, 8)}`,
      uniqueStrategyID: position.strategyId ?? 'NONE',
      optionStrategyType: strategyTypeOf(position, optionType),
      holdingsDisplayName: strategyName(position),
      pendingOptionExerciseContracts: position.exercising,
    };
  }

  /**
   * The investment amount differs by kind: a bond reports its quantity, a fund or strategy the
   * money that was invested. Interest on a bond is worked out up to the present moment, so it can
   * differ between two calls without a trade.
   */
  private investmentFields(position: Position, instrument: Instrument): TradeRecord {
    const kind = kindOf(instrument);
    if (!['fund', 'strategy', 'bond'].includes(kind)) return {};
    const currency = instrument.settlementCurrency;
    const shared = { cashDividends: major(position.dividends, currency), totalCost: major(position.cost, currency) };
    return kind === 'bond'
      ? {
          ...shared,
          investmentAmount: position.quantity,
          accruedInterest: major(accruedInterest(instrument, position.quantity, this.now()), currency),
        }
      : {
          ...shared,
          investmentID: position.lotId,
          investmentAmount: major(position.invested, currency),
          redeemedAmount: major(position.redeemed, currency),
          wealthQuantity: position.quantity,
          sellPendingUnits: this.pending(position).selling,
        };
  }
}

/**
 * A strategy read from the id wins over the single contract. Otherwise the sign and the option
 * type decide, and any written call counts as a covered call.
 */
function strategyTypeOf(position: Position, optionType: number): OptionStrategyType {
  const together = readStrategyId(position.strategyId);
  if (together) return together.strategy;
  const isCall = (optionType as OptionType) === OptionType.Call;
  if (position.quantity < 0) return isCall ? OptionStrategyType.CoveredCall : OptionStrategyType.ShortPut;
  return isCall ? OptionStrategyType.LongCall : OptionStrategyType.LongPut;
}

/** What customers call contracts that were bought together: "ACME 18 Jul 2025 Strangle 95/105". */
function strategyName({ strategyId }: Position): string | undefined {
  const together = readStrategyId(strategyId);
  if (!together) return undefined;
  const { expiry, strategy, strikes, underlying } = together;
  // A date without a time is read as midnight UTC, so it must be formatted in UTC too; in a time
  // zone west of it the name would show the day before.
  const day = new Date(`${expiry.slice(0, 4)}-${expiry.slice(4, 6)}-${expiry.slice(6)}`);
  const date = day.toLocaleDateString('en-GB', { day: 'numeric', month: 'short', year: 'numeric', timeZone: 'UTC' });
  const kind = strategy === OptionStrategyType.LongStraddle ? 'Straddle' : 'Strangle';
  return `${underlying} ${date} ${kind} ${strikes.join('/')}`;
}
