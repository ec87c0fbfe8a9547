/*
 * Sends the request for a portfolio draft and decides what follows from the answer. A usable draft
 * is put into the shared investment data store with its origin, and the step with the expected
 * performance opens; otherwise a message is shown and the builder goes back to its first page. The
 * store is cleared before the request, so the next steps cannot meet a former draft. An answer
 * that arrives after the customer has left the page is dropped.
 */
import { DestroyRef, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { PortfolioDraftAnswer } from '@protocol/services/advisory-records';
import { TimeIntervals } from '@app/config/time-intervals';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { UserState } from '@auth/user-state';
import { AdvisoryRequests } from './advisory-requests.service';
import { BuilderSteps } from './builder-steps.service';
import { DraftKind, InvestmentDataService, PortfolioDraft } from './investment-data.service';

const FAILED = -1;

/** What a draft is made from; the customer is added to it. */
export interface DraftRequest {
  /**
   * Required by name because it is also kept as the name of the draft's origin; all other fields
   * are just passed on.
   */
  readonly modelPortfolioName: string;
  readonly [field: string]: unknown;
}

/** Has a portfolio drafted and leads on to its expected performance, or back to where the builder begins. */
export class DraftCreation {
  readonly isWaitingForResponse = signal(false);

  private readonly advisoryRequests = inject(AdvisoryRequests);
  private readonly builderSteps = inject(BuilderSteps);
  private readonly destroyRef = inject(DestroyRef);
  private readonly investmentDataStore = inject(InvestmentDataService);
  private readonly notificationService = inject(NotificationService);
  private readonly router = inject(Router);
  private readonly texts = injectTexts();

  async create(kind: DraftKind, request: DraftRequest): Promise<void> {
    // A second call during the wait does nothing, so one instance has at most one request open.
    if (this.isWaitingForResponse()) return;
    this.isWaitingForResponse.set(true);
    this.investmentDataStore.clearStore();
    // Remembered before the wait for two uses: to notice that the page has changed, and as part of
    // the draft's origin.
    const address = this.router.url;
    const { rovoCustomerNumber: customerNumber } = UserState.getInstance();
    // The request is spread last, so a field of the same name in it would win over isSharia or
    // customerNumber.
    const data = { isSharia: kind === 'sharia' ? 1 : 0, customerNumber, ...request };
    // A whole portfolio has to be worked out.
    const answer = await this.advisoryRequests.ask(RovoRequestTypes.HPCreation, data, TimeIntervals.OneMinute);
    // Reset before the check below, which may return early, so that the instance can be used
    // again.
    this.isWaitingForResponse.set(false);
    // He has gone elsewhere meanwhile, or has come back to choose anew.
    if (this.router.url !== address || this.destroyRef.destroyed) return;
    const draft = answer?.data;
    // The store is filled before the step opens, so the draft is there when the next page reads
    // it.
    if (isDraft(draft)) {
      const origin = { name: request.modelPortfolioName, kind, address };
      Object.assign(this.investmentDataStore, { hpCreateResponseData: draft, origin });
      this.builderSteps.open(`${kind}/expected-performance`);
    } else {
      const { DRAFT_NOT_ANSWERED, ERROR_SENDING_RESPONSE_RETRY_LATER: failed } = this.texts;
      // No answer at all has its own text. An answer without a usable draft shows its narration,
      // and the general text if that is missing or empty.
      const message = answer ? (draft?.narration ?? '') || failed : DRAFT_NOT_ANSWERED;
      this.notificationService.notify(NotificationTypes.SnackBar, { data: message, panelClass: 'snack-fail' });
      this.builderSteps.open('');
    }
  }
}

/**
 * A missing or zero id means no draft. An id alone is not enough: with actionStatus -1 the draft
 * counts as refused, while a missing status is accepted.
 */
function isDraft(answer: Partial<PortfolioDraftAnswer> | undefined): answer is PortfolioDraft {
  return !!answer?.draftPortfolioId && answer.actionStatus !== FAILED;
}
