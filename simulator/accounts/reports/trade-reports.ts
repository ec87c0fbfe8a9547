import { OrderOrExecution, ProfitLossFilter, TradeReportFilterKind } from '@protocol/codes/reports';
import type { Market } from '../../market/market';
import type { TradeRecord } from '../accounts';
import { kindOf } from '../instrument-kind';
import { addFees, toldCommission, totalFees } from '../fees';
import { addQuantities, major, tidy, type Minor } from '../money';
import { formerInstrument } from '../option-contracts';
import { sharesNow } from '../positions';
import { isBuying } from '../sides';
import type { BookedTrade } from '../state';
import { isoDate, wireTime } from '../times';
import { resultOf } from './closing-result';
import type { ReportScope } from './report-scope';

const LISTED_TRADES = 5;

const filterFields = new Map<number, (trade: BookedTrade) => string>([
  [TradeReportFilterKind.Exchange, exchangeOf],
  [TradeReportFilterKind.Symbol, symbolOf],
]);

/** Reports on executions; most concern those that closed something. */
export class TradeReports {
  constructor(
    private readonly market: Market,
    private readonly scope: ReportScope,
  ) {}

  closedPositions(request: TradeRecord): readonly TradeRecord[] {
    const closings = this.closings().filter(
      trade =>
        isAny(request['portfolioID'], trade.account) &&
        isAny(request['symbolCode'], symbolOf(trade)) &&
        isWanted(resultOf(trade), request['profitLossFilter']),
    );
    // The executions of an order make one row.
    const isByOrder = Number(request['orderOrExecution']) === Number(OrderOrExecution.Order);
    const rows = isByOrder ? mergeByOrder(closings) : closings;
    return rows.toReversed().map(trade => this.closedPosition(trade));
  }

  tradeList(request: TradeRecord): readonly TradeRecord[] {
    return this.filtered(request).map(trade => ({
      ...symbolFields(trade),
      date: isoDate(trade.time),
      ...this.inSharesOfNow(trade),
      side: trade.side,
      commission: major(totalFees(trade.fees), trade.currency),
      profitOrLoss: major(resultOf(trade), trade.currency),
      closePrice: this.market.quote(trade.key)?.previousClosePrice ?? 0,
      qmdOrderNo: trade.orderId,
    }));
  }

  tradeFigures(request: TradeRecord): TradeRecord {
    const closings = this.filtered(request).filter(trade => trade.closedQuantity > 0);
    const wins = closings.filter(trade => resultOf(trade) > 0);
    const losses = closings.filter(trade => resultOf(trade) < 0);
    return {
      winTradeCount: wins.length,
      lossTradeCount: losses.length,
      avgTradeTime: averageTime(closings),
      avgWinTradeTime: averageTime(wins),
      avgLossTradeTime: averageTime(losses),
      portfolioTradeContent: closings.map(trade => ({
        date: isoDate(trade.time),
        profitOrLoss: this.scope.amount(resultOf(trade), trade.currency),
        currency: this.scope.currency,
      })),
    };
  }

  /** The best or the worst results of the span. */
  extremes(kind: 'best' | 'worst'): readonly TradeRecord[] {
    const sign = kind === 'best' ? 1 : -1;
    return this.closings()
      .filter(trade => resultOf(trade) * sign > 0)
      .map(trade => ({ trade, result: this.scope.amount(resultOf(trade), trade.currency) }))
      .toSorted((one, other) => sign * (other.result - one.result))
      .slice(0, LISTED_TRADES)
      .map(({ trade, result }) => ({
        symbol: trade.key,
        startDate: isoDate(trade.openedAt),
        endDate: isoDate(trade.time),
        profitOrLoss: result,
      }));
  }

  executions(): readonly TradeRecord[] {
    return this.within().map(trade => ({
      ...symbolFields(trade),
      clientOrderId: trade.orderId,
      securityAccountNumber: trade.account,
      side: trade.side,
      currency: trade.currency,
      commission: major(toldCommission(trade.fees), trade.currency),
      transactionTime: wireTime(trade.time),
      transactionId: trade.id,
      lastPrice: trade.price,
      lastShare: trade.quantity,
      orderQuantity: trade.quantity,
      orderDate: wireTime(trade.time),
    }));
  }

  private within(): readonly BookedTrade[] {
    return this.scope.trades().filter(trade => this.scope.isWithin(trade.time));
  }

  private closings(): readonly BookedTrade[] {
    return this.within().filter(trade => trade.closedQuantity > 0);
  }

  /** Readers compare a trade with the price of today, which a split has divided. */
  private inSharesOfNow(trade: BookedTrade): TradeRecord {
    const qty = sharesNow(this.scope.splits, trade);
    return { qty, orderPrice: qty === trade.quantity ? trade.price : tidy((trade.price * trade.quantity) / qty) };
  }

  private filtered(request: TradeRecord): readonly BookedTrade[] {
    const wanted = request['filterText'];
    const field = filterFields.get(Number(request['filterKind']));
    return this.within().filter(trade => !field || isAny(wanted, field(trade)));
  }

  private closedPosition(trade: BookedTrade): TradeRecord {
    const { currency, closedCost, closedInterest = 0, closedCharges = 0, closedQuantity } = trade;
    const result = resultOf(trade);
    const isBuyingBack = isBuying(trade.side);
    const netCost = isBuyingBack ? closedCost - closedCharges : closedCost + closedCharges;
    const instrument = formerInstrument(this.market, trade.key);
    const isBond = instrument !== undefined && kindOf(instrument) === 'bond';
    const unit = (instrument?.multiplier ?? 1) / (instrument?.priceFactor ?? 1);
    // Without interest and charges, like the price.
    const cost = major(closedCost - closedInterest, currency);
    const averageCost = closedQuantity > 0 ? tidy(cost / (closedQuantity * unit)) : 0;
    return {
      ...symbolFields(trade),
      transactionDateTime: wireTime(trade.time),
      isin: isBond ? instrument.isin : undefined,
      qty: closedQuantity,
      orderPrice: trade.price,
      netOrdVal: major(isBuyingBack ? netCost - result : netCost + result, currency),
      avgCost: averageCost,
      netAverageCost: major(netCost, currency),
      realProfOrLoss: major(result, currency),
      realProfOrLossPerc: netCost === 0 ? 0 : Number(((result / netCost) * 100).toFixed(2)),
      fixedIncome: isBond ? 1 : 0,
      orderPriceFI: isBond ? trade.price : undefined,
      avgCostFI: isBond ? averageCost : undefined,
      qmdOrderNo: trade.orderId,
    };
  }
}

export function dottedSymbol(key: string): string {
  const [exchange = '', symbol = ''] = key.split('~');
  return `${symbol}.${exchange}`;
}

export function symbolFields({ key }: { readonly key: string }): TradeRecord {
  const [exchange, symbol] = key.split('~');
  return { exchange, symbol };
}

function exchangeOf(trade: BookedTrade): string {
  return trade.key.split('~')[0] ?? '';
}

function symbolOf(trade: BookedTrade): string {
  return trade.key.split('~')[1] ?? '';
}

function isAny(wanted: unknown, value: string): boolean {
  return typeof wanted !== 'string' || wanted === '' || wanted === '*' || wanted === value;
}

function isWanted(result: Minor, filter: unknown): boolean {
  if (Number(filter) === Number(ProfitLossFilter.Profit)) return result > 0;
  return Number(filter) === Number(ProfitLossFilter.Loss) ? result < 0 : true;
}

function averageTime(trades: readonly BookedTrade[]): number {
  const total = trades.reduce((sum, trade) => sum + trade.time - trade.openedAt, 0);
  return trades.length === 0 ? 0 : Math.round(total / trades.length);
}

function mergeByOrder(trades: readonly BookedTrade[]): readonly BookedTrade[] {
  const orders = new Map<string, BookedTrade>();
  for (const trade of trades) {
    const id = `${trade.orderId} ${trade.key}`;
    const before = orders.get(id);
    orders.set(id, before ? merge(before, trade) : trade);
  }
  return [...orders.values()];
}

function merge(one: BookedTrade, other: BookedTrade): BookedTrade {
  const quantity = addQuantities(one.quantity, other.quantity);
  return {
    ...other,
    quantity,
    price: tidy((one.price * one.quantity + other.price * other.quantity) / quantity),
    value: one.value + other.value,
    fees: addFees(one.fees, other.fees),
    closedCost: one.closedCost + other.closedCost,
    closedInterest: (one.closedInterest ?? 0) + (other.closedInterest ?? 0),
    closedCharges: (one.closedCharges ?? 0) + (other.closedCharges ?? 0),
    closedQuantity: addQuantities(one.closedQuantity, other.closedQuantity),
    realized: one.realized + other.realized,
  };
}
