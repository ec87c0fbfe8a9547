import { Injectable, inject } from '@angular/core';
import { parseJson } from '@protocol/json';
import { FETCH } from '../platform/browser';

export interface AjaxRequest {
  readonly baseUrl: string;
  readonly endpoint: string;
  readonly method: string;
  readonly body?: unknown;
}

/** Requests to services of other origins that know the user by their cookies; no session of ours goes along. */
@Injectable({ providedIn: 'root' })
export class AjaxRequestService {
  private readonly fetch = inject(FETCH);

  /**
   * Gives the body of the answer, also of one that reports a failure, and nothing when the request ended at a login
   * page. Rejects when there is no body or no answer at all.
   */
  async sendHttpRequest({ baseUrl, endpoint, method, body }: AjaxRequest): Promise<unknown> {
    const address = endpoint ? `${baseUrl.replace(/\/+$/, '')}/${endpoint.replace(/^\/+/, '')}` : baseUrl;
    const response = await this.fetch(address, {
      method,
      headers: { 'Content-Type': 'application/json; charset=utf-8', Pragma: 'no-cache' },
      body: body === undefined ? null : JSON.stringify(body),
      credentials: 'include',
    });
    if (/auth/i.test(response.url)) return undefined;
    const text = await response.text();
    if (!response.ok && !text) throw new Error(`${endpoint}: HTTP ${response.status}`);
    return parseJson(text, text);
  }
}
