import { Injectable, inject } from '@angular/core';
import { Subject, filter, firstValueFrom, from, map, race, takeUntil, timer } from 'rxjs';
import { AlertOperation } from '@protocol/codes/alerts';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { recordsIn } from '@protocol/price/answer-sections';
import { TimeIntervals } from '@app/config/time-intervals';
import { DataService } from '@app/core/connections/data.service';
import { generateKey } from '@app/core/formatting/keys';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/session/session-end.service';

export type AlertChange =
  AlertOperation.Save | AlertOperation.Update | AlertOperation.Delete | AlertOperation.Acknowledge;

/** What the back end said. */
export type AlertAnswer = { readonly kind: 'done' } | { readonly kind: 'refused'; readonly reason: string };

export type AlertOutcome =
  | AlertAnswer
  /** Nobody has answered in time: the change may have been made or not. */
  | { readonly kind: 'unknown'; readonly reason: string; readonly late: Promise<AlertAnswer | undefined> };

/** Sends the customer's changes of his alerts. Each has a number, by which its own answer is known. */
@Injectable({ providedIn: 'root' })
export class AlertChanges {
  private readonly dataService = inject(DataService);
  private readonly priceService = inject(PriceService);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly texts = injectTexts();
  private readonly answers = new Subject<ParsedPriceAnswer>();
  private lastNumber = 0;

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(CommonDataRequestKind.Alerts, answer => {
      this.answers.next(answer);
    });
  }

  /** Resolves after ten seconds at the latest; with nothing when the session has ended. */
  send(operation: AlertChange, PARAM: object): Promise<AlertOutcome | undefined> {
    // A change that waited for the line could be made after the customer has tried again, and so twice.
    if (!this.dataService.isReady(Channels.PriceMeta)) {
      return Promise.resolve({ kind: 'refused', reason: this.texts.ALERT_NOT_SENT });
    }
    const token = generateKey(operation, ++this.lastNumber);
    const answer = this.answerTo(token);
    this.priceService.ask(CommonDataRequestKind.Alerts, { apm: { MTYPE: operation, PARAM }, token });
    const silence = timer(TimeIntervals.TenSeconds).pipe(map(() => this.silence(answer)));
    return firstValueFrom(race(from(answer), silence));
  }

  private answerTo(token: string): Promise<AlertAnswer | undefined> {
    const answers = this.answers.pipe(
      filter(({ TKN }) => TKN?.[0] === token),
      map(answer => this.read(answer)),
      takeUntil(this.sessionEndService.ended),
    );
    return firstValueFrom(answers, { defaultValue: undefined });
  }

  private silence(late: Promise<AlertAnswer | undefined>): AlertOutcome {
    return { kind: 'unknown', reason: this.texts.ALERT_OUTCOME_UNKNOWN, late };
  }

  private read(answer: ParsedPriceAnswer): AlertAnswer {
    return isAccepted(answer)
      ? { kind: 'done' }
      : { kind: 'refused', reason: answer.DSC ?? this.texts.REQUEST_REFUSED };
  }
}

export function operationOf({ TKN }: ParsedPriceAnswer): AlertOperation {
  return (TKN?.[0] ?? '').split('~')[0] as AlertOperation;
}

/** Exactly one alert, or notification, has been changed. */
export function isAccepted(answer: ParsedPriceAnswer): boolean {
  if (answer.STC !== Number(PriceAnswerStatus.Good)) return false;
  switch (operationOf(answer)) {
    case AlertOperation.Acknowledge:
      return typeof answer['notificationId'] === 'string';
    case AlertOperation.Delete: {
      const deleted = recordsIn<{ readonly status?: number }>(answer['DELETE']);
      return deleted.length === 1 && deleted[0]?.status === Number(PriceAnswerStatus.Good);
    }
    default:
      return recordsIn(answer['CONTENT']).length === 1;
  }
}
