/*
 * Sends confirmed level changes to the server in at most two requests, one for TotalView with the
 * order books it brings and one for the rest, and reports on each by itself. The send method
 * splits the rows, and settle awaits each answer and hands it to take, which records the new
 * levels unless refusalIn finds a refusal. An answer that does not come in time gives a silent
 * outcome whose late promise still runs through take, so the levels are recorded even then.
 */
import { Injectable, inject, signal } from '@angular/core';
import { ResponseStatus } from '@protocol/codes/connections';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradeRequests } from '@protocol/trade/requests';
import { injectTexts } from '@app/core/localization/inject-texts';
import { DeviceBiometricService } from '@app/core/native/device-biometric.service';
import {
  InquiryAnswer,
  InquiryOutcome,
  TradeInquiries,
} from '@app/stores/trading/response-handler/trade-inquiries.service';
import { RequestedLevels } from '@app/stores/trading/user/requested-levels.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { ExchangeSubscriptionRow } from './subscription-plan';

const { Delayed, Subscribe, Unsubscribe } = PriceSubscriptionLevels;
const CHANGE_LEVELS = 1;

type Changes = readonly ExchangeSubscriptionRow[];

export interface SubscribedPackage {
  readonly packageID: string | undefined;
  readonly packageDescription: string;
}

/** What became of one request, and of which changes. */
export interface SubscriptionResult {
  readonly changes: Changes;
  readonly outcome: InquiryOutcome;
}

/** Orders the feed levels that the customer has confirmed. */
@Injectable({ providedIn: 'root' })
export class SubscriptionRequests {
  /** How many requests have been refused or not answered in time. */
  readonly failures = signal(0);

  private readonly biometricService = inject(DeviceBiometricService);
  private readonly requestedLevels = inject(RequestedLevels);
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly texts = injectTexts();

  /** One result for each request that leaves; none when the session has ended. */
  async send(changes: Changes, subscribed: SubscribedPackage, hash?: string): Promise<readonly SubscriptionResult[]> {
    // Ending TotalView does not belong here: its row carries Unsubscribe and goes with the others.
    // Choosing TotalView with two order books it brings gives three rows here, and a third market
    // lowered to Delayed is left for the second request.
    const ofTotalView = changes.filter(change => change.isIncluded || change.selectedType === Subscribe);
    const others = changes.filter(change => !ofTotalView.includes(change));
    // Both requests start before either is awaited. A group without rows puts false in the list,
    // and an ended session undefined; the filter below drops both.
    const results = await Promise.all([
      ofTotalView.length > 0 && this.settle(ofTotalView, this.subscribeTotalView(subscribed, hash)),
      others.length > 0 && this.settle(others, this.saveLevels(others, subscribed, hash)),
    ]);
    return results.filter(result => !!result);
  }

  /** TotalView brings its exchanges along. */
  private subscribeTotalView({ packageID }: SubscribedPackage, hash?: string): Promise<InquiryOutcome | undefined> {
    const { userId } = this.userEntity;
    return this.tradeInquiries.ask(TradeRequests.TotalViewSubscription, { userId, packageID }, hash);
  }

  private saveLevels(
    changes: Changes,
    { packageDescription, packageID }: SubscribedPackage,
    hash?: string,
  ): Promise<InquiryOutcome | undefined> {
    // Unsubscribe is sent as Delayed in this request, but take reads the changes and not this
    // list, so Unsubscribe is what gets recorded.
    const exchangeAccountList = changes.map(({ exchange, selectedType }) => ({
      exchange,
      defaultFeedLevel: selectedType === Unsubscribe ? Delayed : selectedType,
    }));
    const record = {
      userId: this.userEntity.userId,
      subscriptionRequestType: CHANGE_LEVELS,
      subscriptionPackageList: { packageID, packageDescription, exchangeAccountList },
    };
    return this.tradeInquiries.ask(TradeRequests.SubscriptionDataSavings, record, hash);
  }

  private async settle(
    changes: Changes,
    answer: Promise<InquiryOutcome | undefined>,
  ): Promise<SubscriptionResult | undefined> {
    const outcome = await answer;
    // Without an outcome nothing is recorded, and no failure is counted either.
    if (!outcome) return undefined;
    if (outcome.kind !== 'silent') {
      const taken = this.take(changes, outcome);
      // This looks at what take returned and not at the outcome, because an answer that arrived as
      // accepted can still turn into a refusal by its status.
      if (taken.kind === 'refused') this.countFailure();
      return { changes, outcome: taken };
    }
    // The silence is counted at once. If the late answer turns out to be a refusal, it is not
    // counted a second time.
    this.countFailure();
    const late = outcome.late.then(lateAnswer => lateAnswer && this.take(changes, lateAnswer));
    return { changes, outcome: { ...outcome, reason: this.texts.SUBSCRIPTION_OUTCOME_UNKNOWN, late } };
  }

  private countFailure(): void {
    this.failures.update(count => count + 1);
  }

  /** The levels hold from the next login, and count as the customer's own from now on. */
  private take(changes: Changes, answer: InquiryAnswer): InquiryAnswer {
    const status = answer.data['status'];
    // Both status steps stand before the refusal check: a failed status makes take return there,
    // and the stored key would then stay.
    if (status === Number(ResponseStatus.Success)) this.userEntity.tradingPasswordValidated = true;
    if (status === Number(ResponseStatus.Fail)) void this.biometricService.deleteLocalStoragekey('tradingPw');
    const refusal = this.refusalIn(answer);
    if (refusal) return refusal;
    // Reached only without a refusal, so a refused change leaves the requested levels as they
    // were.
    this.requestedLevels.accept(changes.map(({ exchange, selectedType }) => [exchange, selectedType]));
    return answer;
  }

  private refusalIn(answer: InquiryAnswer): InquiryAnswer | undefined {
    const { REQUEST_REFUSED, TOO_MANY_SUBSCRIPTION_REQUESTS } = this.texts;
    if (answer.kind === 'refused') {
      const isTooOften = answer.errorCode === TradeErrorCodes.TooManySubscriptions;
      return isTooOften ? { ...answer, reason: TOO_MANY_SUBSCRIPTION_REQUESTS } : answer;
    }
    const { rejectReason, status } = answer.data;
    // An answer without a status counts as accepted.
    if (status === undefined || Number(status) === Number(ResponseStatus.Success)) return undefined;
    const reason = typeof rejectReason === 'string' && rejectReason ? rejectReason : REQUEST_REFUSED;
    // Changing the kind is what makes settle count the failure. A failed status with an empty
    // rejectReason, for example, becomes a refusal with the general REQUEST_REFUSED text.
    return { ...answer, kind: 'refused', reason, errorCode: undefined };
  }
}
