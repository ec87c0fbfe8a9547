/*
 * Shows the level of each market, lets the customer choose others and hands the difference to a
 * confirmation window. The choices lie in one map, which is laid over the requested levels and the
 * offered package to compute a plan; rows, fees and missing signatures all follow from that plan.
 * Once the window reports that it has sent the changes, the map is emptied. Given a list of
 * exchanges, the component works as a signing dialog instead: it shows only those, closes itself
 * when each is settled, and at the final attempt may hold the customer until then.
 */
import { Component, computed, effect, inject, linkedSignal, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { CustomerDeclaration } from '@protocol/codes/accounts';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { TOTAL_VIEW } from '@app/config/total-view';
import { FeedLevel, NO_LEVEL, RequestedLevels } from '@app/stores/trading/user/requested-levels.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { ExchangeAgreements } from '../agreements/exchange-agreements.service';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';
import { AgreementDocument } from './agreement-document.service';
import { DataPackage } from './data-package';
import { ExchangeSubscriptionsConfirm, SubscriptionConfirmation } from './exchange-subscriptions-confirm.component';
import { FeedTexts } from './feed-texts';
import {
  ExchangeSubscriptionRow,
  SubscriptionPlan,
  delayedLevels,
  isRealTime,
  lacksAgreement,
  planSubscriptions,
  sumOfFees,
} from './subscription-plan';
import { SubscriptionRequests } from './subscription-requests.service';

/** What a login brings that finds unsigned agreements. */
export interface PendingAgreements {
  readonly popuSubscription?: boolean;
  /**
   * One entry is enough to switch to signing and narrow the rows to these exchanges. Empty or
   * absent means the ordinary view.
   */
  readonly exgList?: readonly string[];
  /** The customer may not put it off any more. */
  readonly isFinalAttempt?: boolean;
}

/** The customer's market data: the level of each market, what it costs, and what is signed for it. */
@Component({
  selector: 'app-market-data-subscriptions',
  imports: [DataStateComponent, FactComponent, MatButton, PreferenceItemComponent, SelectFieldComponent],
  templateUrl: './market-data-subscriptions.component.html',
  styleUrl: './market-data-subscriptions.component.scss',
})
export class MarketDataSubscriptionsComponent extends PreferenceItemBase {
  /**
   * With declare this only narrows the type. A plain field could reset to undefined what the base
   * class has set.
   */
  declare readonly popupData: PendingAgreements | undefined;
  private readonly agreementDocument = inject(AgreementDocument);
  private readonly exchangeAgreements = inject(ExchangeAgreements);
  private readonly requestedLevels = inject(RequestedLevels);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  protected readonly feedTexts = new FeedTexts();
  protected readonly dataPackage = new DataPackage();
  /**
   * Read once at creation, so the customer's declaration has to be in the store before the
   * component is built.
   */
  protected readonly maySign = this.userEntity.customerDeclaration === CustomerDeclaration.NonProfessional;
  protected readonly currencyList = this.userEntity.currencyOptions;
  /**
   * Follows the currency of the offer but can be written in between, so the field shows a new
   * choice while its offer is still loading. The next offer then sets it again.
   */
  protected readonly selectedCurrency = linkedSignal(() => this.dataPackage.offer().currency);
  protected readonly errorMessage = signal('');

  /**
   * Replaced by a new map on each change and never altered in place, since a signal notifies only
   * when it gets a different object.
   */
  private readonly chosen = signal<ReadonlyMap<string, FeedLevel>>(new Map());
  private readonly hasFailed = signal(false);
  /** Exchanges whose agreement the customer has opened elsewhere. What he did there only the brokerage can tell. */
  private readonly ledOutside = signal<ReadonlySet<string>>(new Set());
  /**
   * Counts failures of subscription requests. The number found at creation is kept beside it, so
   * only later ones release the customer: with 2 at the start, the third does.
   */
  private readonly failures = inject(SubscriptionRequests).failures;
  private readonly formerFailures = this.failures();
  readonly plan = computed(() => this.planWith(this.chosen()));
  protected readonly rows = computed(() => this.plan().rows.filter(row => this.isListed(row)));
  /** Of the exchanges that are listed. */
  protected readonly presentFee = computed(() => sumOfFees(this.rows().map(({ initialFee }) => initialFee)));
  /** Nothing that is signed for or costs anything: there is nothing to go back from. */
  protected readonly lowerLevels = computed(() => delayedLevels(this.plan().rows, row => this.isListed(row)));
  /** The brokerage may keep him from signing; then he must not be kept here. */
  override readonly mustStay = computed(() => {
    // Reading popupData is enough here, as the list and the flag come together when the dialog
    // opens.
    const isFinalAttempt = this.pendingAgrSignMode && this.popupData?.isFinalAttempt === true;
    const hasFailed = this.hasFailed() || this.failures() > this.formerFailures;
    return isFinalAttempt && !hasFailed && this.rows().some(row => !this.isSettled(row) && !this.isPerhapsSigned(row));
  });

  constructor() {
    super();
    // Runs again whenever the rows or the signatures they depend on change, so a signature or a
    // lowered level can close the dialog without a further click.
    effect(() => {
      const rows = this.rows();
      // The length check is needed because every() is true for an empty array: without it the
      // dialog would close before the package has been loaded.
      const isDone = rows.length > 0 && rows.every(row => this.isSettled(row));
      if (this.pendingAgrSignMode && isDone) this.closeDialog(true);
    });
  }

  protected get pendingAgrSignMode(): boolean {
    return this.exgList.length > 0;
  }

  private get exgList(): readonly string[] {
    return this.popupData?.exgList ?? [];
  }

  protected override onInit(): void {
    void this.dataPackage.load();
  }

  protected levelsOf({ selectedSubTypes }: ExchangeSubscriptionRow) {
    return selectedSubTypes.map(value => ({ value, viewValue: this.feedTexts.level(value) }));
  }

  /**
   * A choice equal to the present level stays in the map but gives no change in the plan. The old
   * error is dropped because it was about the former choices.
   */
  protected subscriptionTypeChanged(level: FeedLevel, exchange: string): void {
    this.chosen.update(chosen => new Map(chosen).set(exchange, level));
    this.errorMessage.set('');
  }

  /**
   * The choices are kept, so the plan is computed anew from them with the fees of the other
   * currency.
   */
  protected changeCurrency(currency: string): void {
    this.selectedCurrency.set(currency);
    void this.dataPackage.load(currency);
  }

  protected isSigned({ exchange }: ExchangeSubscriptionRow): boolean {
    return this.exchangeAgreements.isSigned(exchange);
  }

  /**
   * Rows are marked only after an attempt to subscribe has left a message, not while the customer
   * is still choosing.
   */
  protected hasError(row: ExchangeSubscriptionRow): boolean {
    return this.errorMessage() !== '' && lacksAgreement(row, this.isPerhapsSigned(row));
  }

  /**
   * Judged by the level he already has, not by the one just chosen.
   */
  protected hasDocument(row: ExchangeSubscriptionRow): boolean {
    return this.isSigned(row) && isRealTime(row.initialSelectedType);
  }

  protected sendAgreementDownloadRequest({ exchange, selectedType }: ExchangeSubscriptionRow): void {
    // TotalView's own values only say subscribed or not, so its document is asked for under level
    // two.
    const level = exchange === TOTAL_VIEW ? PriceSubscriptionLevels.LevelTwo : selectedType;
    if (level !== NO_LEVEL) void this.agreementDocument.open(exchange, level);
  }

  protected async openFeedUpgradeAgreement({ exchange, selectedType }: ExchangeSubscriptionRow): Promise<void> {
    if (selectedType === NO_LEVEL) return;
    const { agreed, hasFailed, signed } = await this.exchangeAgreements.sign([{ exchange, level: selectedType }]);
    // Noted before the early return below, as a failure must release the customer even when
    // nothing was signed.
    if (hasFailed) this.hasFailed.set(true);
    if (!agreed || signed.length === 0) return;
    this.showSnackBar(this.texts.MKT_DATA_AGREEMENTS_SIGNED, 'snack-success');
    if (!this.isAnyUnsigned()) this.errorMessage.set('');
  }

  protected onLedOutside({ exchange }: ExchangeSubscriptionRow): void {
    this.ledOutside.update(exchanges => new Set(exchanges).add(exchange));
    // The message goes only when no other change still lacks its signature.
    if (!this.isAnyUnsigned()) this.errorMessage.set('');
  }

  /**
   * A missing signature takes precedence over the message that nothing has changed. The
   * confirmation opens only when neither applies.
   */
  protected onClickSubscribe(): void {
    const { changes } = this.plan();
    const { AGREEMENT_NOT_CHECKED, NO_SUBSCRIPTION_UPDATE_MESSAGE } = this.texts;
    this.errorMessage.set(
      this.isAnyUnsigned() ? AGREEMENT_NOT_CHECKED : changes.length > 0 ? '' : NO_SUBSCRIPTION_UPDATE_MESSAGE,
    );
    if (this.errorMessage()) this.showSnackBar(this.errorMessage(), 'snack-warning');
    else void this.displaySubscribeWindow(this.plan(), false);
  }

  protected onClickDowngradeToDelayed(): void {
    // Planned from the lowered levels alone, so the customer's own choices are neither sent along
    // nor lost if he cancels.
    void this.displaySubscribeWindow(this.planWith(this.lowerLevels()), true);
  }

  private isListed({ exchange }: ExchangeSubscriptionRow): boolean {
    return !this.pendingAgrSignMode || this.exgList.includes(exchange);
  }

  /**
   * Looks at the changes of the whole plan, not only at the listed rows, because all of them would
   * be sent.
   */
  private isAnyUnsigned(): boolean {
    return this.plan().changes.some(change => lacksAgreement(change, this.isPerhapsSigned(change)));
  }

  /**
   * Enough to go on or to leave, but not to count as settled: an agreement opened elsewhere
   * doesn't close the dialog.
   */
  private isPerhapsSigned(row: ExchangeSubscriptionRow): boolean {
    return this.isSigned(row) || this.ledOutside().has(row.exchange);
  }

  private async displaySubscribeWindow(plan: SubscriptionPlan, isDowngrade: boolean): Promise<void> {
    // The currency is that of the offer the fees came from. The selected one may already be ahead
    // of it while another offer loads.
    const { currency, packageDescription, packageID } = this.dataPackage.offer();
    const data: SubscriptionConfirmation = {
      agreedExchangeList: plan.changes,
      originalPackageFee: plan.originalPackageFee,
      packageID,
      packageDescription,
      selectedCurrency: currency,
      isDowngrade,
    };
    const isSent = await this.dialog.open<boolean>(ExchangeSubscriptionsConfirm, data, 'settings').result;
    // Without a confirmed sending the result is falsy and the choices stay. After one they must
    // go, or they would lie over the levels that were accepted.
    if (isSent) this.chosen.set(new Map());
  }

  private planWith(chosen: ReadonlyMap<string, FeedLevel>): SubscriptionPlan {
    const { exchanges } = this.dataPackage.offer();
    return planSubscriptions(exchanges, exchange => this.requestedLevels.levelOf(exchange), chosen);
  }

  /** The market is signed for, or has delayed prices again. */
  private isSettled(row: ExchangeSubscriptionRow): boolean {
    return this.isSigned(row) || !isRealTime(row.initialSelectedType);
  }
}
