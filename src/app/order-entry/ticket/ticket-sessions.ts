import { Directive, inject } from '@angular/core';
import { ALL_TRADING_SESSIONS, OrderSides, TradingSession, isPurchase, isSale } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { Preferences } from '@app/core/preferences/preferences';
import { TradeSessionChoice } from '@app/stores/trading/orders/order-ticket-fields';
import { CurrencyRateType, ExchangeRateDataStore } from '@app/stores/trading/rates/exchange-rate-data-store';
import { TicketAmounts } from './ticket-amounts';

const KNOWN_SESSIONS: ReadonlySet<string> = new Set(Object.values(TradingSession));

/** When the order may trade, and what its money is worth where it is settled. */
@Directive()
export abstract class TicketSessions extends TicketAmounts {
  overnightSessionEnable = true;

  protected readonly exchangeRateDataStore = inject(ExchangeRateDataStore);

  /** What the exchange offers; the night counts only where the portfolio may trade in it. */
  getTradeSessionList(_portfolio: string, excludeOvernight: boolean): readonly TradeSessionChoice[] {
    const sessions = this.offeredSessions.filter(({ session }) => KNOWN_SESSIONS.has(session));
    return sessions
      .filter(({ session }) => !excludeOvernight || session !== String(TradingSession.OVN_MARKET))
      .map(({ session, description }) => ({ id: session, value: description ?? session }));
  }

  /** A broker can allow the night where the exchange does not, but never forbid it. */
  getOvernightSessionEnabledStatus(portfolioNumber: string): boolean {
    const { exchangeCode } = this.orderEntity;
    const portfolio = this.tradeUserDataStore.userEntity.portfolioMap.get(portfolioNumber);
    const broker = this.tradeHelperService.getExeBrokerCodeForExchange(portfolio, exchangeCode);
    if (broker && this.tradeUserDataStore.getPrePostDisplay(broker, exchangeCode)?.enableOvernightSession) return true;
    return !!this.tradeHelperService.getTradingRule(exchangeCode, TradingRuleTypes.OvernightTradingSessionEnable);
  }

  /** Whether the order may also trade before and after regular hours. */
  setOutsideRTH(portfolio: string): void {
    const order = this.orderEntity;
    order.isOutsideRTHEnabledExchange = this.offeredSessions.some(({ session }) => session === ALL_TRADING_SESSIONS);
    if (order.isAmendOrder && order.tradeSessionRawValue === ALL_TRADING_SESSIONS) {
      order.isOutsideRTH = true;
      return;
    }
    order.stockEntity ??= this.stock;
    const isWanted = this.preferencesService.getPrefAsInt(Preferences.OrderTicketOutsideRTHOption) === 1;
    order.isOutsideRTH = isWanted && this.getTradeSessionList(portfolio, !this.isNight(portfolio)).length > 0;
  }

  /** From the money of the order into the one in which it is settled; 0 while either is unknown. */
  getIndicativeRate(): number {
    const { exchangeCode, symbolCode, settlementCurrency, side } = this.orderEntity;
    if (!exchangeCode || !symbolCode || !settlementCurrency || !side) return 0;
    const { currency } = this.stock;
    const from = currency ? this.priceHelperService.getMajorCurrencyFromSymbolCurrency(currency) : '';
    return this.exchangeRateDataStore.getCurrencyRate(settlementCurrency, from, rateFor(side));
  }

  protected isNight(portfolio: string): boolean {
    return this.stock.isOverNightTradeSession && this.getOvernightSessionEnabledStatus(portfolio);
  }

  private get offeredSessions() {
    const { exchangeCode } = this.orderEntity;
    return this.tradeHelperService.getTradingRule(exchangeCode, TradingRuleTypes.TradingSessionDetails) ?? [];
  }
}

function rateFor(side: OrderSides): CurrencyRateType {
  if (isPurchase(side)) return CurrencyRateType.SellRate;
  return isSale(side) ? CurrencyRateType.BuyRate : CurrencyRateType.Average;
}
