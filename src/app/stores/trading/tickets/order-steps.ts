import { inject } from '@angular/core';
import { ConsentStatus } from '@protocol/codes/accounts';
import { MarketStatus } from '@protocol/codes/market-data';
import { OrderSides } from '@protocol/codes/orders';
import { ConfigService } from '@app/core/configuration/config.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { setFields } from '@app/core/live/set-fields';
import { injectTexts } from '@app/core/localization/inject-texts';
import { UserState } from '@auth/user-state';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { OrderStep } from '../orders/order-step';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { EntryHabits } from './entry-habits.service';
import { OrderCharges } from './order-charges';
import { OrderDraft } from './order-draft';
import { OrderEntry } from './order-entry';
import { OrderRules } from './order-rules.service';
import { submissionOf } from './submission-kinds';
import './ticket-messages';
import { isConditionMet } from './watched-price';

/** Leads an order from the button to its confirmation. Where it stands is written in the order itself. */
export class OrderSteps {
  private readonly configService = inject(ConfigService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly habits = inject(EntryHabits);
  private readonly texts = injectTexts();
  private readonly notificationService = inject(NotificationService);
  private readonly orderRules = inject(OrderRules);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly userState = UserState.getInstance();

  constructor(
    private readonly draft: OrderDraft,
    private readonly entry: OrderEntry,
    private readonly charges: OrderCharges,
  ) {}

  get wrongFields(): OrderEntry['wrongFields'] {
    return this.entry.wrongFields;
  }

  /** The customer wants to send the order as it is now: what keeps it from that, in words. */
  validateOrder(): readonly string[] {
    const { order } = this.draft;
    Object.assign(this.userState, { isFixedIncomeOder: false, isOptionOrder: false });
    this.notificationService.notify(NotificationTypes.OrderExecution, { isCryptoOrder: order.isCryptoOrder });
    if (!this.draft.terms().price) this.entry.settle(); // the market has moved since the customer has filled it in
    order.warningMessages = [...this.getWarningMessages(), ...this.getConditionWarning(), ...this.getHoursWarning()];
    return this.entry.validateOrder();
  }

  /** Nothing is wrong with the order: it stands still from now on. */
  begin(): void {
    const { order } = this.draft;
    this.draft.noteLast();
    this.habits.note(this.draft);
    // Consent is given for one submission only.
    setFields(order, submissionOf(this.orderRules.asSent(order)), { step: 'checked', consentEnabled: false });
    this.entry.isPriceHeld.set(false); // its field may be gone
    this.charges.calculateCommission();
    void this.advance();
  }

  /** The customer goes on: to the next step that this order needs. */
  async advance(): Promise<void> {
    const { order } = this.draft;
    const { step } = order;
    const next = await this.stepAfter(step);
    if (order.step === step) order.step = next; // else the ticket has closed meanwhile
  }

  /** Back to the form, with everything as it was typed. */
  back(): void {
    this.draft.order.step = 'form';
  }

  private async stepAfter(step: OrderStep): Promise<OrderStep> {
    if (step === 'checked' && this.needsDisclaimer) return 'disclaimer';
    if (step !== 'consent' && (await this.needsConsent())) return 'consent';
    return 'confirmation';
  }

  /** A price between two steps of the exchange is sent all the same: the confirmation warns of it. */
  private getWarningMessages(): readonly string[] {
    const { exchangeCode, orderPrice, stopPrice, stopLossVal, takeProfitVal } = this.orderRules.asSent(
      this.draft.order,
    );
    const { marketID } = this.draft.stock;
    const steps = [orderPrice, stopPrice, stopLossVal, takeProfitVal]
      .map(price => this.tradeHelperService.validatePriceTickRequired(exchangeCode, marketID, price ?? 0))
      .flatMap(({ tickValue }) => tickValue ?? []);
    return [...new Set(steps)].map(step => `${this.texts.ADJUST_TICK_VALUE_WARNING}${step}`);
  }

  private getConditionWarning(): readonly string[] {
    const { order, stock } = this.draft;
    const isMet = this.draft.terms().condition && isConditionMet(order, stock);
    return isMet ? [this.texts.CONDITION_MET] : [];
  }

  /** At the market an order takes whatever few others offer before the opening and after the close. */
  private getHoursWarning(): readonly string[] {
    const { exchangeCode, isOutsideRTH, isOutsideRTHEnabledExchange } = this.orderRules.asSent(this.draft.order);
    const isOpen = this.exchangeDataStore.getOrAddExchange(exchangeCode).marketStatus === MarketStatus.Open;
    const mayTradeAtOnce = isOutsideRTH && isOutsideRTHEnabledExchange && !isOpen;
    return mayTradeAtOnce && this.draft.isMarketOrder ? [this.texts.OUTSIDE_RTH_TOOLTIP] : [];
  }

  private get needsDisclaimer(): boolean {
    const { disclaimerVisibilityStatus, userEntity } = this.tradeUserDataStore;
    const isDelayed = this.userState.isDelayedExchange(this.draft.order.exchangeCode);
    const isWanted = !!userEntity.institutionalData.disclaimerEnable && !!disclaimerVisibilityStatus;
    return this.draft.isMarketOrder && isDelayed && isWanted;
  }

  /** Marked shares on some exchanges, and parts of a share until the customer has agreed for good. */
  private async needsConsent(): Promise<boolean> {
    const { exchangeCode, side, isFractionalTrading } = this.draft.order;
    if (this.draft.stock.symbolFlag && side === OrderSides.Buy) {
      const exchanges = await this.configService.getStringConfigVal('consentEnabledExchange');
      return !!exchanges?.includes(exchangeCode);
    }
    const { fractionalAgreementStatus } = this.tradeUserDataStore;
    return isFractionalTrading && fractionalAgreementStatus !== ConsentStatus.AgreedWithDontShowAgain;
  }
}
