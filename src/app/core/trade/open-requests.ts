import { Injectable, inject } from '@angular/core';
import { timer } from 'rxjs';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { answerTypeOf } from '@protocol/trade/request-messages';
import { FinanceResponseTypes } from '@protocol/trade/response-types';
import { TimeIntervals } from '@app/config/time-intervals';
import { SessionEndService } from '../events/session-end.service';
import { TradeRequestModel } from './trade-request-model';
import { TradeResponse } from './trade-response';

const { CashTransfer, Deposit, Withdraw } = FinanceResponseTypes;
const moneyAnswers: ReadonlySet<number> = new Set([CashTransfer, Deposit, Withdraw]);

interface OpenRequest {
  readonly messageGroup: number;
  /** Of its answer. */
  readonly messageType: number;
  readonly clientRequestId: string;
}

/**
 * Some back ends don't repeat the id of a request: an answer belongs then to the oldest one of its group and type that
 * still waits. Orders have ids of their own, by which their answers are known.
 */
@Injectable({ providedIn: 'root' })
export class OpenRequests {
  private readonly waiting = new Set<OpenRequest>();
  /** Whoever repeats one id repeats all of them: what comes without is no answer. */
  private areIdsRepeated = false;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.clear();
    });
  }

  note({ messageGroup = 0, messageType = 0, clientRequestId }: TradeRequestModel): void {
    if (this.areIdsRepeated || !clientRequestId || messageGroup === Number(TradeMetaGroups.Trading)) return;
    const request = { messageGroup, messageType: answerTypeOf(messageGroup, messageType), clientRequestId };
    this.waiting.add(request);
    // Nobody waits any longer; money that nobody has answered for may still move.
    const { FifteenSeconds, FiveMinutes } = TimeIntervals;
    timer(movesMoney(request) ? FiveMinutes : FifteenSeconds).subscribe(() => this.waiting.delete(request));
  }

  /** What has become of it is known without an answer. */
  forget(clientRequestId: string): void {
    for (const request of this.waiting) if (request.clientRequestId === clientRequestId) this.waiting.delete(request);
  }

  /** Another back end may answer from now on. */
  clear(): void {
    this.waiting.clear();
    this.areIdsRepeated = false;
  }

  /** Gives an answer the id of its request. */
  identify(response: TradeResponse): TradeResponse {
    const { header, data } = response;
    this.areIdsRepeated ||= header.clientRequestId !== undefined;
    if (this.areIdsRepeated) return response;
    const [request, other] = [...this.waiting].filter(
      ({ messageGroup, messageType }) => messageGroup === header.messageGroup && messageType === header.messageType,
    );
    if (!request || (other && movesMoney(request))) return response;
    this.waiting.delete(request);
    return new TradeResponse({ header: { ...header, clientRequestId: request.clientRequestId }, data });
  }
}

/** Who reads the answer to another one may pay twice: where two wait, the list of requests tells. */
function movesMoney({ messageGroup, messageType }: OpenRequest): boolean {
  return messageGroup === Number(TradeMetaGroups.Finance) && moneyAnswers.has(messageType);
}
