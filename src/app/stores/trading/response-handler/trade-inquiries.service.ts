import { Injectable, inject } from '@angular/core';
import { filter, firstValueFrom, from, map, race, takeUntil, timer } from 'rxjs';
import { isSuccess } from '@protocol/codes/connections';
import { TradeRecord } from '@protocol/trade/data';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradeRequests } from '@protocol/trade/requests';
import { TimeIntervals } from '@app/config/time-intervals';
import { injectTexts } from '@app/core/localization/inject-texts';
import { SessionEndService } from '@app/core/events/session-end.service';
import { InquiryRequests, TradeRequestValues } from '@app/core/trade/request-values';
import { TradeResponse, isRefusal } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { TradeStreamingResponseHandler } from './trade-streaming-response-handler';

/** What the back end said. */
export type InquiryAnswer =
  | { readonly kind: 'answered'; readonly data: TradeRecord }
  | {
      readonly kind: 'refused';
      /** For the customer. */
      readonly reason: string;
      readonly errorCode: TradeErrorCodes | undefined;
      readonly data: TradeRecord;
      /** There was no line, so the back end has never heard of it. */
      readonly isUnsent?: boolean | undefined;
    };

export type InquiryOutcome =
  | InquiryAnswer
  /** Nobody has answered in time: what was asked for may have been done or not. */
  | { readonly kind: 'silent'; readonly reason: string; readonly late: Promise<InquiryAnswer | undefined> };

/** Done only if the answer says so, in its header or its data: elsewhere one that says nothing else is good. */
const confirmed: ReadonlySet<TradeRequests> = new Set([
  TradeRequests.RecurringPaymentCreation,
  TradeRequests.SendFixedIncomeInquiry,
  TradeRequests.SubscriptionDataSavings,
  TradeRequests.TotalViewSubscription,
  TradeRequests.VerifyContactDetails,
]);

/** Asks the trade back end for something and waits for the answer to just that. */
@Injectable({ providedIn: 'root' })
export class TradeInquiries {
  private readonly responseHandler = inject(TradeStreamingResponseHandler);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly tradeService = inject(TradeService);
  private readonly texts = injectTexts();

  /** Resolves after ten seconds at the latest; with nothing when the session has ended. Never waits for a line. */
  ask<R extends InquiryRequests>(request: R, ...values: TradeRequestValues<R>): Promise<InquiryOutcome | undefined> {
    return this.askAs(crypto.randomUUID(), request, ...values);
  }

  /** Under the id of the same request that may still be on its way: the brokerage carries out each id once. */
  askAs<R extends InquiryRequests>(
    clientRequestId: string,
    request: R,
    ...values: TradeRequestValues<R>
  ): Promise<InquiryOutcome | undefined> {
    const answer = this.answerTo(clientRequestId, confirmed.has(request));
    this.tradeService.sendInquiry(request, clientRequestId, ...values);
    const silence = timer(TimeIntervals.TenSeconds).pipe(map(() => this.silence(answer)));
    return firstValueFrom(race(from(answer), silence));
  }

  private answerTo(clientRequestId: string, isConfirmed: boolean): Promise<InquiryAnswer | undefined> {
    const answers = this.responseHandler.getTradeResponseStream().pipe(
      filter(response => response.header.clientRequestId === clientRequestId && isDecided(response)),
      map(response => this.read(response, isConfirmed)),
      takeUntil(this.sessionEndService.ended),
    );
    return firstValueFrom(answers, { defaultValue: undefined });
  }

  private silence(late: Promise<InquiryAnswer | undefined>): InquiryOutcome {
    return { kind: 'silent', reason: this.texts.REQUEST_NOT_ANSWERED, late };
  }

  private read({ header, data }: TradeResponse, isConfirmed: boolean): InquiryAnswer {
    const { errorCode, isUnsent, rejectReason, responseStatus } = header;
    const isSilent = isConfirmed && !isSuccess(responseStatus ?? data['status']);
    if (!isSilent && !isRefusal(header)) return { kind: 'answered', data };
    const reason = reasonIn({ ...data, ...(rejectReason && { rejectReason }) }) ?? this.texts.REQUEST_REFUSED;
    return { kind: 'refused', reason, errorCode, data, isUnsent };
  }
}

/** Why something was refused, in the words of the brokerage. */
export function reasonIn({ rejectReason, response, responseMessage }: TradeRecord): string | undefined {
  const texts = [rejectReason, responseMessage, response];
  return texts.find((text): text is string => typeof text === 'string' && text !== '');
}

/** A server that has waited in vain itself doesn't know either what became of the request. */
export function isDecided({ header }: TradeResponse): boolean {
  return header.errorCode !== Number(TradeErrorCodes.TimeOutFromOMS);
}
