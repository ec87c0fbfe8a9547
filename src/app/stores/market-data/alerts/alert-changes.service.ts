import { Injectable, inject } from '@angular/core';
import { Subject, filter, firstValueFrom, from, map, race, takeUntil, timer } from 'rxjs';
import { AlertOperation, AlertTypeCode } from '@protocol/codes/alerts';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { AlertRecord } from '@protocol/price/alert-records';
import { PriceAnswerStatus, isFailedStatus, isGoodStatus } from '@protocol/price/answer';
import { recordsIn } from '@protocol/price/answer-sections';
import { TimeIntervals } from '@app/config/time-intervals';
import { DataService } from '@app/core/connections/data.service';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { generateKey, generateKeyWithPipe } from '@app/core/formatting/keys';
import { injectTexts } from '@app/core/localization/inject-texts';
import { CLOCK } from '@app/core/platform/browser';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceParameters } from '@app/core/price/price-parameters';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { alertsIn } from './alert-readers';
import { alertsListParameters } from './alerts-list-request';

/** More than a customer has of one type. */
const MANY = 200;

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
  private readonly clock = inject(CLOCK);
  private readonly dataService = inject(DataService);
  private readonly dateTexts = inject(DateTexts);
  private readonly priceService = inject(PriceService);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly texts = injectTexts();
  private readonly answers = new Subject<{ readonly token: string; readonly answer: ParsedPriceAnswer }>();
  /** The changes whose answer isn't late yet, oldest first. */
  private readonly waiting = new Set<string>();
  private lastNumber = 0;

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(CommonDataRequestKind.Alerts, answer => {
      const token = this.questionOf(answer);
      this.waiting.delete(token);
      this.answers.next({ token, answer });
    });
  }

  /** Resolves after ten seconds at the latest; with nothing when the session has ended. */
  send(operation: AlertChange, PARAM: object): Promise<AlertOutcome | undefined> {
    // A change that waited for the line could be made after the customer has tried again, and so twice.
    if (!this.dataService.isReady(Channels.PriceMeta)) {
      return Promise.resolve({ kind: 'refused', reason: this.texts.ALERT_NOT_SENT });
    }
    const token = generateKeyWithPipe(operation, ++this.lastNumber);
    this.waiting.add(token);
    const answer = this.ask(token, { apm: { MTYPE: operation, PARAM } }).then(answer => answer && this.read(answer));
    return inTime(answer, () => {
      this.waiting.delete(token);
      return this.silence(answer);
    });
  }

  /** Nothing when the back end doesn't tell. */
  async activeAlerts(alertType?: AlertTypeCode): Promise<readonly AlertRecord[] | undefined> {
    if (!this.dataService.isReady(Channels.PriceMeta)) return undefined;
    const request = alertsListParameters({ alertType, noOfRows: MANY }, this.clock.now(), this.dateTexts);
    // Another name than that of the list on screen, which must not take up this answer.
    const token = generateKey(AlertOperation.List, 'check', ++this.lastNumber);
    const answer = await inTime(this.ask(token, request), () => undefined);
    return answer && !isFailedStatus(answer.STC) ? alertsIn(answer['CONTENT']) : undefined;
  }

  private ask(token: string, parameters: PriceParameters): Promise<ParsedPriceAnswer | undefined> {
    const answers = this.answers.pipe(
      filter(each => each.token === token),
      map(({ answer }) => answer),
      takeUntil(this.sessionEndService.ended),
    );
    const answer = firstValueFrom(answers, { defaultValue: undefined });
    this.priceService.ask(CommonDataRequestKind.Alerts, { ...parameters, token });
    return answer;
  }

  /** Some back ends name the kind of a change alone: then it is the oldest one that still waits. */
  private questionOf({ TKN = [] }: ParsedPriceAnswer): string {
    const token = generateKeyWithPipe(...TKN);
    return [...this.waiting].find(each => each.startsWith(`${token}|`)) ?? token;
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

function inTime<Answer, Silence>(answer: Promise<Answer>, silence: () => Silence): Promise<Answer | Silence> {
  return firstValueFrom(race(from(answer), timer(TimeIntervals.TenSeconds).pipe(map(silence))));
}

export function operationOf({ TKN }: ParsedPriceAnswer): AlertOperation {
  return (TKN?.[0] ?? '').split('~')[0] as AlertOperation;
}

/** Exactly one alert has been changed, or the notification noted. */
export function isAccepted(answer: ParsedPriceAnswer): boolean {
  if (!isGoodStatus(answer.STC)) return false;
  switch (operationOf(answer)) {
    case AlertOperation.Acknowledge:
      return true;
    case AlertOperation.Delete: {
      const deleted = recordsIn<{ readonly status?: number | string }>(answer['DELETE']);
      return deleted.length === 1 && Number(deleted[0]?.status) === Number(PriceAnswerStatus.Good);
    }
    default:
      return recordsIn(answer['CONTENT']).length === 1;
  }
}
