import { computed, effect, inject, untracked } from '@angular/core';
import { ALL_TRADING_SESSIONS, TradingSession } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { readFlag } from '@protocol/json';
import { FeatureConfig } from '@app/config/feature-config';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { setFields } from '@app/core/live/set-fields';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { TradeSessionChoice } from '../orders/order-ticket-fields';
import { ExchangeRateDataStore, rateFor } from '../rates/exchange-rate-data-store';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { OrderDraft } from './order-draft';

const REGULAR: string = TradingSession.MARKET_HOURS;
const regularHours = { tradeSession: REGULAR, isOutsideRTH: false, isOvernightSession: false };
const KNOWN_SESSIONS: ReadonlySet<string> = new Set(Object.values(TradingSession));

/** When the order may trade, and what its money is worth where it is settled. */
export class OrderSessions {
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly exchangeRateDataStore = inject(ExchangeRateDataStore);
  private readonly preferenceService = inject(PreferenceService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  /** Night falls while the ticket is open, and another symbol or portfolio may not trade in it. */
  private readonly surroundings = computed(() => {
    const { exchangeCode, symbolCode, securityAccountNumber } = this.draft.order;
    const isNight = !!symbolCode && this.isNight(securityAccountNumber);
    return [exchangeCode, symbolCode, securityAccountNumber, isNight].join();
  });

  constructor(private readonly draft: OrderDraft) {
    effect(() => {
      this.surroundings();
      untracked(() => {
        this.overNightChanges();
      });
    });
  }

  /** A new order trades in regular hours, unless the customer prefers all. */
  begin(): void {
    setFields(this.draft.order, regularHours, { areHoursChosen: false });
  }

  /** Fits the hours to symbol and portfolio: those that were chosen stay while they are offered. */
  fit(): void {
    this.overNightChanges();
    this.setOutsideRTH(this.draft.order.securityAccountNumber);
  }

  /** An order that is amended keeps its hours, and shows them as a new one does. */
  keepOwn(): void {
    const { order } = this.draft;
    order.isOvernightSession = order.tradeSessionRawValue === String(TradingSession.OVN_MARKET);
    if (order.tradeSessionRawValue !== ALL_TRADING_SESSIONS) return;
    this.choose({ isOutsideRTH: true });
    order.isOutsideRTHEnabledExchange = true;
  }

  /** The exchange trades the symbol at night too, which an order may ask for. */
  get isOvernightCheckbox(): boolean {
    const { order, stock } = this.draft;
    return !!order.tradeSessionList?.length && this.priceHelperService.isOverNightTradingEnabled(stock.live());
  }

  /** One of the three says when the order trades; the others stand for regular hours. */
  choose(choice: Partial<Pick<OrderTicketEntity, 'tradeSession' | 'isOutsideRTH' | 'isOvernightSession'>>): void {
    setFields(this.draft.order, regularHours, choice, { areHoursChosen: true, isDirty: true });
  }

  /** The list of sessions as it is now. What has gone from it can't be ordered any more. */
  overNightChanges(): void {
    const { order } = this.draft;
    const { exchangeCode, symbolCode, securityAccountNumber, tradeSession, isAmendOrder, step } = order;
    if (!exchangeCode || !symbolCode || step !== 'form') return;
    const sessions = this.getTradeSessionList(!isAmendOrder && !this.isNight(securityAccountNumber));
    order.tradeSessionList = sessions;
    if (isAmendOrder || !tradeSession || sessions.some(({ id }) => id === tradeSession)) return;
    order.tradeSession = REGULAR;
  }

  /** What the exchange offers; the night counts only where the portfolio may trade in it. */
  getTradeSessionList(excludeOvernight: boolean): readonly TradeSessionChoice[] {
    if (this.commonHelperService.isFeatureDisabledForCustomisation(FeatureConfig.TradeSessions)) return [];
    const sessions = this.offeredSessions.filter(({ session }) => KNOWN_SESSIONS.has(session));
    return sessions
      .filter(({ session }) => !excludeOvernight || session !== String(TradingSession.OVN_MARKET))
      .map(({ session, description }) => ({ id: session, value: description ?? session }));
  }

  /** A broker can allow the night where the exchange does not, but never forbid it. */
  getOvernightSessionEnabledStatus(portfolioNumber: string): boolean {
    const { exchangeCode } = this.draft.order;
    const portfolio = this.tradeUserDataStore.userEntity.portfolioMap.get(portfolioNumber);
    const broker = this.tradeHelperService.getExeBrokerCodeForExchange(portfolio, exchangeCode);
    const settings = broker && this.tradeUserDataStore.getPrePostDisplay(broker, exchangeCode);
    if (settings && readFlag(settings.enableOvernightSession)) return true;
    return !!this.tradeHelperService.getTradingRule(exchangeCode, TradingRuleTypes.OvernightTradingSessionEnable);
  }

  /** Whether the order may also trade before and after regular hours. */
  setOutsideRTH(portfolio: string): void {
    const order = this.draft.order;
    order.isOutsideRTHEnabledExchange = this.offeredSessions.some(({ session }) => session === ALL_TRADING_SESSIONS);
    order.stockEntity ??= this.draft.stock;
    const isPreferred = this.preferenceService.getPrefAsInt(Preferences.OrderTicketOutsideRTHOption) === 1;
    const isWanted = order.areHoursChosen || this.draft.isUnanswered ? order.isOutsideRTH : isPreferred;
    order.isOutsideRTH = isWanted && this.getTradeSessionList(!this.isNight(portfolio)).length > 0;
  }

  /** From the money of the order into the one in which it is settled; 0 while either is unknown. */
  getIndicativeRate(): number {
    const { exchangeCode, symbolCode, settlementCurrency, side } = this.draft.order;
    if (!exchangeCode || !symbolCode || !settlementCurrency || !side) return 0;
    const { currency } = this.draft.stock;
    const from = currency ? this.priceHelperService.getMajorCurrencyFromSymbolCurrency(currency) : '';
    return this.exchangeRateDataStore.getCurrencyRate(settlementCurrency, from, rateFor(side));
  }

  isNight(portfolio: string): boolean {
    return this.draft.stock.isOverNightTradeSession && this.getOvernightSessionEnabledStatus(portfolio);
  }

  private get offeredSessions() {
    const { exchangeCode } = this.draft.order;
    return this.tradeHelperService.getTradingRule(exchangeCode, TradingRuleTypes.TradingSessionDetails) ?? [];
  }
}
