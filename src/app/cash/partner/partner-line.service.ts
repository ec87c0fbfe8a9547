/*
 * Posts a JSON request to the payment partner and turns the ways it can end into values. `send`
 * throws on a bad answer, and `ask` logs that and gives null, while the end of the session cuts
 * the wait short.
 */
import { Injectable, inject } from '@angular/core';
import { catchError, defer, firstValueFrom, of, takeUntil, timeout } from 'rxjs';
import { isRecord } from '@protocol/json';
import { PartnerPaymentEndpoint, writePartnerPaymentRequest } from '@protocol/services/partner-payment';
import { TimeIntervals } from '@app/config/time-intervals';
import { ConfigService } from '@app/core/configuration/config.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { FETCH } from '@app/core/platform/browser';
import { SessionEndService } from '@app/core/events/session-end.service';
import { UserState } from '@auth/user-state';

export type PartnerAnswer = Readonly<Record<string, unknown>>;

/** Speaks to the payment partner, at an interface of his own. */
@Injectable({ providedIn: 'root' })
export class PartnerLine {
  private readonly configService = inject(ConfigService);
  private readonly fetch = inject(FETCH);
  private readonly loggerService = inject(LoggerService);
  private readonly sessionEndService = inject(SessionEndService);
  private readonly userState = UserState.getInstance();

  /**
   * Null when the request has failed or nobody has answered in time; undefined when the customer has left meanwhile, or
   * the institution has no such partner.
   */
  async ask(
    endpoint: PartnerPaymentEndpoint,
    values: Readonly<Record<string, string | number | undefined>> = {},
  ): Promise<PartnerAnswer | null | undefined> {
    // The customer's own fields follow the spread, so a caller's value can't replace them. They
    // are read before the first await and thus belong to whoever asked.
    const body = writePartnerPaymentRequest(endpoint, {
      ...values,
      customer_number: this.userState.getTradeDetails().userId,
      customization: this.userState.customisation,
      connecting_env: this.configService.connectedEnv,
    });
    const partner = await this.configService.getStringConfigVal('utilityService', 'pravo');
    const { url } = partner ?? {};
    if (!url) return undefined;
    // The time runs from the subscription, after the address is known. Running out of it ends the
    // wait but doesn't abort the fetch, so null leaves open whether the partner has acted.
    const answer = defer(() => this.send(url + endpoint, body)).pipe(
      timeout(TimeIntervals.FifteenSeconds),
      catchError((error: unknown) => {
        this.loggerService.logError(`The payment partner did not answer ${endpoint}`, 'PartnerLine', error);
        return of(null);
      }),
      takeUntil(this.sessionEndService.ended),
    );
    // The end of the session completes the stream without a value; lacking the default,
    // `firstValueFrom` would reject.
    return firstValueFrom(answer, { defaultValue: undefined });
  }

  private async send(address: string, body: string): Promise<PartnerAnswer> {
    const headers = { 'Content-Type': 'application/json' };
    const response = await this.fetch(address, { method: 'POST', headers, body });
    // `fetch` also resolves for a status such as 500, so it is thrown here to end as null.
    if (!response.ok) throw new Error(`HTTP ${response.status}`);
    const answer: unknown = await response.json();
    if (!isRecord(answer)) throw new TypeError('The answer is empty');
    return answer;
  }
}
