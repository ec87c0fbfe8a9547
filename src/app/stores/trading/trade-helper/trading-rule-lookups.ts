import { inject } from '@angular/core';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { PortfolioRecord } from '@protocol/trade/records';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { RuleParameters, RuleValue, findRule, findRuleFor, withExecutingBrokers } from '../rules/trading-rules';
import { TradeUserDataStore } from '../user/trade-user-data-store';

declare module '@app/core/events/notification-payloads' {
  interface NotificationPayloads {
    /** The ticket is about to order for this portfolio. */
    [NotificationTypes.OrderTicketPortfolioUpdate]: { readonly selectedPortfolio?: PortfolioRecord | null };
  }
}

/** Answers what an exchange allows. */
export abstract class TradingRuleLookups {
  protected readonly notificationService = inject(NotificationService);
  protected readonly tradeUserDataStore = inject(TradeUserDataStore);

  private isFollowingBrokers = false;

  constructor() {
    this.updateExchangeConfigMap();
  }

  /** From now on the rules are those of the broker who serves the portfolio chosen on a ticket. */
  updateExchangeConfigMap(): void {
    if (this.isFollowingBrokers) return;
    this.isFollowingBrokers = true;
    this.notificationService.listenAlways(
      NotificationTypes.OrderTicketPortfolioUpdate,
      payload => {
        if (payload?.selectedPortfolio) this.applyBrokers(payload.selectedPortfolio);
      },
      true,
    );
  }

  getTradingRule<Key extends TradingRuleTypes>(exchangeCode: string, key: Key): RuleValue<Key> | undefined {
    return findRule(this.tradeUserDataStore.exchangeConfigMap, exchangeCode, key);
  }

  /** A rule that may hang on the order type, which stands in `param1`. */
  getTradingRuleFromFn(exchangeCode: string, key: TradingRuleTypes, parameters?: RuleParameters): unknown {
    return findRuleFor(this.tradeUserDataStore.exchangeConfigMap, exchangeCode, key, parameters);
  }

  getTradingRuleFromExecBrokerLevel<Key extends TradingRuleTypes>(
    exchangeCode: string,
    key: Key,
  ): RuleValue<Key> | undefined {
    const { activeExgExecutingBrokerConfigMap: ofBrokers } = this.tradeUserDataStore;
    return ofBrokers.has(exchangeCode)
      ? findRule(ofBrokers, exchangeCode, key)
      : this.getTradingRule(exchangeCode, key);
  }

  /** What the mark on a symbol means there. */
  getExchangeSymbolCategoryDescription(flagId: number | string, exchangeCode: string): string {
    const texts = this.getTradingRule(exchangeCode, TradingRuleTypes.ExchangeWatchlistTooltips);
    return texts?.get(String(flagId)) ?? '';
  }

  /** The brokerage itself watches good-till orders of the exchange. */
  getKVRManagedGtcGtdEnabledStatusForExchange(exchangeCode: string): boolean {
    return !!this.getTradingRule(exchangeCode, TradingRuleTypes.EnableKVRManagedGTCGTD);
  }

  /** What is held back with every purchase there. */
  getFixedBlockLimitForExchange(exchangeCode: string): number | undefined {
    return this.tradeUserDataStore.fixedBlockLimitMap.get(exchangeCode);
  }

  private applyBrokers({ tradeAccountList = [] }: PortfolioRecord): void {
    const { exchangeConfigMap, executingBrokerList } = this.tradeUserDataStore;
    this.tradeUserDataStore.activeExgExecutingBrokerConfigMap = withExecutingBrokers(
      exchangeConfigMap,
      tradeAccountList,
      executingBrokerList,
    );
  }
}
