/*
 * Shows the chosen changes of feed levels with their cost, asks for the trading password and sends
 * them. The requests may end differently: accepted and silent ones are reported and dropped, while
 * refused ones stay in the dialog for another attempt. The changes and the original fee are
 * therefore writable signals that start from the popup's data, and the texts and sums follow them.
 * The dialog closes when no request was refused, even if one of them is still without an answer.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { TimeIntervals } from '@app/config/time-intervals';
import { isTotalViewEnabledExg } from '@app/config/total-view';
import { SnackBarPanelClass } from '@app/core/events/notification-payloads';
import { isolate } from '@app/core/formatting/isolate';
import { FeedLevel } from '@app/stores/trading/user/requested-levels.service';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { SingleClickDirective } from '@app/widget-framework/order-tickets/single-click.directive';
import { TradingPassword } from '@app/widget-framework/trading-password/trading-password';
import { TradingPasswordComponent } from '@app/widget-framework/trading-password/trading-password.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';
import { FeedTexts } from './feed-texts';
import { ExchangeSubscriptionRow, sumOfFees } from './subscription-plan';
import { SubscribedPackage, SubscriptionRequests, SubscriptionResult } from './subscription-requests.service';

export interface SubscriptionConfirmation extends SubscribedPackage {
  readonly agreedExchangeList: readonly ExchangeSubscriptionRow[];
  /** Monthly, before the change. */
  readonly originalPackageFee: number;
  readonly selectedCurrency: string;
  /** Everything goes back to delayed prices. */
  readonly isDowngrade: boolean;
}

const PROMOTING_CUSTOMISATION = 'CVP.DUZUZUZ.QVD';

/** The last look at new feed levels and what they cost. It closes with true once nothing is left to be sent. */
@Component({
  selector: 'app-exchange-subscriptions-confirm',
  imports: [
    DemoMarkComponent,
    FactComponent,
    MatButton,
    PreferenceItemComponent,
    SingleClickDirective,
    TradingPasswordComponent,
  ],
  templateUrl: './exchange-subscriptions-confirm.component.html',
  styleUrl: './exchange-subscriptions-confirm.component.scss',
})
export class ExchangeSubscriptionsConfirm extends PreferenceItemBase {
  /**
   * Only narrows the type. Without declare, the field could be defined anew here and hide the
   * value that the base class holds.
   */
  declare readonly popupData: SubscriptionConfirmation;
  override readonly isSaving = signal(false);
  /**
   * Follows isSaving, so both hold for exactly as long as a request is under way.
   */
  override readonly mustStay = this.isSaving.asReadonly();
  private readonly subscriptionRequests = inject(SubscriptionRequests);

  protected readonly feedTexts = new FeedTexts();
  protected readonly password = new TradingPassword('ExchangeSubscriptionsConfirm');
  protected readonly errorMessages = signal<readonly string[]>([]);
  /**
   * Starts from the popup's data and is later cut down by keepRefused() to what remains to be
   * sent.
   */
  protected readonly changes = linkedSignal(() => this.popupData.agreedExchangeList);
  protected readonly originalPackageFee = linkedSignal(() => this.popupData.originalPackageFee);
  /**
   * Sums differences and not whole fees: a change from 5 to 15 adds 10, and one from 5 to 0 takes
   * off 5.
   */
  protected readonly additionalCost = computed(() =>
    sumOfFees(this.changes().map(({ fee, initialFee }) => fee - initialFee)),
  );
  /**
   * The monthly total after the changes. With 20 before and the two changes above, it is 20 + 10 -
   * 5 = 25.
   */
  protected readonly packageFee = computed(() => this.originalPackageFee() + this.additionalCost());

  protected readonly description = computed(() => {
    const { selectedCurrency } = this.popupData;
    // The full fees of the changed exchanges, unlike the button, which shows the total of the
    // whole package.
    const amount = this.feedTexts.money(sumOfFees(this.changes().map(({ fee }) => fee)), selectedCurrency);
    // Amount and currency are replaced together, because money() formats them as one text.
    return this.texts.CONFIRM_EXG_UPGRADE_MSG.replace('|L2_AMOUNT| |CURRENCY|', isolate(amount)).replace(
      '|EXG_CODES|',
      isolate(this.marketsOf(this.changes())),
    );
  });
  protected readonly disclaimerTexts = computed(() => {
    const { DELAYED_DISCLAIMER_TXT, REALTIME_L1_DISCLAIMER_TXT, REALTIME_L2_DISCLAIMER_TXT } = this.texts;
    // Partial, as a level may have no disclaimer; the flatMap() below then skips it.
    const disclaimers: Partial<Record<FeedLevel, string>> = {
      [PriceSubscriptionLevels.Delayed]: DELAYED_DISCLAIMER_TXT,
      [PriceSubscriptionLevels.LevelOne]: REALTIME_L1_DISCLAIMER_TXT,
      [PriceSubscriptionLevels.LevelTwo]: REALTIME_L2_DISCLAIMER_TXT,
    };
    // A set, so that several exchanges on the same level show its disclaimer once.
    const levels = new Set(this.changes().map(({ selectedType }) => selectedType));
    return [...levels].flatMap(level => disclaimers[level] ?? []);
  });
  /** One institution offers level one of the US exchanges for less at first. */
  protected readonly disclaimerTextQVD = computed(() => {
    const isOffered = this.changes().some(
      ({ exchange, selectedType }) =>
        isTotalViewEnabledExg(exchange) && selectedType === PriceSubscriptionLevels.LevelOne,
    );
    // Both must hold: the customer belongs to the promoting institution, and a change picks level
    // one for a fitting exchange.
    const isPromoted = this.userState.customisation === PROMOTING_CUSTOMISATION && isOffered;
    return isPromoted ? this.texts.QVD_PROMOTION_TERMS.split('\n') : [];
  });
  protected readonly buttonText = computed(() => {
    if (this.popupData.isDowngrade) return this.texts.DOWNGRADE_TO_DELAYED;
    const sum = isolate(this.feedTexts.money(this.packageFee(), this.popupData.selectedCurrency));
    return this.texts.SUBSCRIBE_FOR.replace('|AMOUNT|', sum);
  });

  protected async sendRequest(): Promise<void> {
    // A second call during a request is ignored. Messages of the previous attempt are cleared
    // before the password is confirmed.
    if (this.isSaving()) return;
    this.isSaving.set(true);
    this.errorMessages.set([]);
    const given = await this.password.confirm();
    // Without a confirmed password nothing is sent and the dialog stays open with its changes.
    if (given) {
      const results = await this.subscriptionRequests.send(this.changes(), this.popupData, given.hash);
      // The password is settled by the first outcome alone; with no results it receives undefined.
      this.password.settle(results[0]?.outcome);
      this.updateSubscriptionDataSavedState(results);
      // Messages are made from the results before the changes are cut down, so they still cover
      // all that was sent.
      if (results.some(isRefused)) this.keepRefused(results);
      else this.closeDialog(true);
    }
    this.isSaving.set(false);
  }

  /** One message for all: a second one would take the place of the first before it is read. */
  private updateSubscriptionDataSavedState(results: readonly SubscriptionResult[]): void {
    // Markets are named only if the texts differ. Two requests with the same answer give one plain
    // sentence; one accepted and one refused give two, each led by its markets.
    const isNamed = new Set(results.map(result => this.describe(result, false))).size > 1;
    const describe = (some: readonly SubscriptionResult[]) => [
      ...new Set(some.map(result => this.describe(result, isNamed))),
    ];
    const others = results.filter(result => !isRefused(result));
    this.errorMessages.set(describe(results.filter(isRefused)));
    // A single silent request turns the common message into a warning, even if the others were
    // accepted.
    const isSilent = others.some(({ outcome }) => outcome.kind === 'silent');
    if (others.length > 0) this.tell(describe(others).join(' '), isSilent ? 'snack-warning' : this.goodNews);
    for (const { changes, outcome } of others) {
      if (outcome.kind !== 'silent') continue;
      // A late answer may come after the dialog has closed, so it is told in a snack bar and not
      // in the dialog's own messages. It names its markets if there was more than one request.
      void outcome.late.then(answer => {
        if (answer) this.tellLate({ changes, outcome: answer }, results.length > 1);
      });
    }
  }

  private get goodNews(): SnackBarPanelClass {
    return this.popupData.isDowngrade ? 'snack-success' : 'snack-info';
  }

  private tellLate(result: SubscriptionResult, isNamed: boolean): void {
    this.tell(this.describe(result, isNamed), isRefused(result) ? 'snack-fail' : this.goodNews);
  }

  private describe({ changes, outcome }: SubscriptionResult, isNamed: boolean): string {
    const { DOWNGRADE_TO_DELAYED_FAILED_MSG, DOWNGRADE_TO_DELAYED_SUCCESS_MSG, SUBSCRIPTION_REQUEST_SEND } = this.texts;
    const { isDowngrade } = this.popupData;
    const accepted = isDowngrade ? DOWNGRADE_TO_DELAYED_SUCCESS_MSG : SUBSCRIPTION_REQUEST_SEND;
    const reason = outcome.kind === 'answered' ? accepted : outcome.reason;
    // Only a refused downgrade gets the failure text in front of its reason; a silent one is not
    // yet known to have failed.
    const text = isDowngrade && outcome.kind === 'refused' ? `${DOWNGRADE_TO_DELAYED_FAILED_MSG} ${reason}` : reason;
    return isNamed ? `${isolate(this.marketsOf(changes))}: ${text}` : text;
  }

  /** The rest must not leave twice. */
  private keepRefused(results: readonly SubscriptionResult[]): void {
    // Has to be read before the changes are replaced, because it is computed from them.
    const packageFee = this.packageFee();
    this.changes.set(results.filter(isRefused).flatMap(({ changes }) => changes));
    // Moves the cost of the dropped changes into the original fee, so the total stays the same.
    // From 20 with one change of +10 accepted and one of +5 refused, the total is 35; the original
    // fee becomes 35 - 5 = 30, and 30 + 5 is 35 again.
    this.originalPackageFee.set(packageFee - this.additionalCost());
  }

  /** What isn't good news stays until it is read. */
  private tell(text: string, panelClass: SnackBarPanelClass): void {
    const isGood = panelClass === 'snack-info' || panelClass === 'snack-success';
    if (isGood) this.showSnackBar(text, panelClass);
    else this.showSnackBarWithCustomDuration(text, panelClass, TimeIntervals.Infinite);
  }

  private marketsOf(changes: readonly ExchangeSubscriptionRow[]): string {
    return changes.map(({ exchange }) => this.feedTexts.market(exchange)).join(this.texts.LIST_SEPARATOR);
  }
}

function isRefused({ outcome }: SubscriptionResult): boolean {
  // A silent request doesn't count as refused, which keeps it from being sent a second time.
  return outcome.kind === 'refused';
}
