import { inject, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { TradeRecord } from '@protocol/trade/data';
import { TradeRequests } from '@protocol/trade/requests';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { typedCode } from '@app/core/formatting/values';
import { injectTexts } from '@app/core/localization/inject-texts';
import { RESEND_SECONDS, ResendLock } from '@app/core/session/resend-lock';
import { InquiryOutcome, TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { OrderOutcome } from '@app/stores/trading/submission/order-outcome';

/** What a request carries of a code. */
export interface TypedCode {
  readonly otpId: string;
  readonly pinNumber: string;
}

/**
 * A code that the customer is sent and types back, so that a request counts as his. The screen asks for it, shows it by
 * `<app-one-time-code>`, confirms before it sends, and settles with what became of the request.
 */
export class OneTimeCode {
  readonly form = new FormGroup({
    pinNumber: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });
  readonly isAsking = signal(false);
  readonly lock = new ResendLock();

  private readonly notificationService = inject(NotificationService);
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly texts = injectTexts();
  private otpId: string | undefined;

  /** Has a code sent, in place of the one before. */
  async ask(): Promise<void> {
    if (this.isAsking() || this.lock.isLocked()) return;
    this.isAsking.set(true);
    this.forget();
    const outcome = await this.tradeInquiries.ask(TradeRequests.GenerateOTP);
    this.isAsking.set(false);
    if (outcome?.kind === 'answered') this.take(outcome.data);
    else if (outcome) this.refuse(outcome.reason);
    if (outcome?.kind === 'silent') void this.takeLate(outcome.late);
  }

  /** Nothing when the code is still to be sent or typed; the user is told. Some back ends only want to know that one was sent. */
  confirm(isTyped = true): TypedCode | undefined {
    const { otpId } = this;
    const pinNumber = typedCode(this.form.getRawValue().pinNumber);
    if (otpId && (pinNumber || !isTyped)) return { otpId, pinNumber };
    this.form.markAllAsTouched();
    const { CODE_NOT_SENT, ENTER_VERIFICATION_CODE } = this.texts;
    this.refuse(otpId ? ENTER_VERIFICATION_CODE : CODE_NOT_SENT);
    return undefined;
  }

  /** A code counts once; after a refusal it may have been mistyped, and can be typed again. */
  settle(outcome: OrderOutcome | InquiryOutcome | undefined): void {
    if (outcome?.kind === 'refused') {
      this.form.reset();
      this.form.markAllAsTouched();
      return;
    }
    this.forget();
    this.lock.release(); // the next request needs a code of its own, at once
  }

  private forget(): void {
    this.otpId = undefined;
    this.form.reset();
  }

  private take({ otpId, retryTime }: TradeRecord): void {
    this.otpId = typeof otpId === 'string' ? otpId : undefined;
    this.lock.start(typeof retryTime === 'number' ? retryTime : RESEND_SECONDS);
  }

  /** The code may have come all the same, unless another has been asked for meanwhile. */
  private async takeLate(late: Extract<InquiryOutcome, { readonly kind: 'silent' }>['late']): Promise<void> {
    const answer = await late;
    if (answer?.kind === 'answered' && !this.otpId && !this.isAsking()) this.take(answer.data);
  }

  private refuse(data: string): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass: 'snack-fail' });
  }
}
