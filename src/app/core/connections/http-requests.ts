import { HttpClient, HttpContext, HttpContextToken } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { firstValueFrom, takeUntil } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SessionEndService } from '../events/session-end.service';

/** Set for requests that must not carry the user's session, for instance because nobody is logged in yet. */
export const WITHOUT_SESSION = new HttpContextToken(() => false);

export interface HttpRequestDescriptor {
  readonly url: string;
  readonly method: string;
  readonly headers?: Readonly<Record<string, string>>;
  readonly body?: string;
  /** Type and token of a price request; whoever asked puts them on the answer. */
  readonly MT?: PriceMessageTypes;
  readonly TKN?: string | null;
  /** The request leaves without the user's session. */
  readonly nonAuthRequest?: boolean;
  /** How long its answer may take; 30 seconds unless it says otherwise. */
  readonly patienceMs?: number;
}

export interface HttpAnswer {
  /** The parsed body. */
  readonly data: unknown;
  readonly status: number;
}

/** The user left before the answer came: it is nobody's any more. */
export class SessionEndedError extends Error {
  override readonly message = 'The session has ended';
}

/** Requests to our own HTTP back ends, signed by the interceptor. */
@Injectable({ providedIn: 'root' })
export class HttpRequests {
  private readonly httpClient = inject(HttpClient);
  private readonly sessionEndService = inject(SessionEndService);

  /** Rejects when there is no answer in time, or one that reports a failure. */
  async send(request: HttpRequestDescriptor): Promise<HttpAnswer> {
    const { url, method, headers, body, nonAuthRequest = false } = request;
    const context = new HttpContext().set(WITHOUT_SESSION, nonAuthRequest);
    const timeout = request.patienceMs ?? TimeIntervals.ThirtySeconds;
    const options = { headers, body, context, observe: 'response', timeout } as const;
    const answers = this.httpClient
      // With its cache a browser holds a second attempt back for as long as the first one, equal to it, is unanswered.
      .request<unknown>(method, url, { ...options, cache: 'no-store' })
      .pipe(takeUntil(this.sessionEndService.ended));
    const answer = await firstValueFrom(answers, { defaultValue: null });
    if (!answer) throw new SessionEndedError();
    return { data: answer.body, status: answer.status };
  }
}
