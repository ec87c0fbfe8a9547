import { inject } from '@angular/core';
import { isRecord, listOf, parseJson } from '@protocol/json';
import { UserState } from '@auth/user-state';
import { SESSION_STORAGE } from '@app/core/platform/browser';

/** What is remembered of a request that was sent. It holds neither password nor token. */
export interface KeptRequest {
  readonly key: string;
  readonly id: string;
  readonly subject?: string | undefined;
  /** What the customer calls it. */
  readonly name?: string | undefined;
  readonly sentAt: number;
}

/**
 * The customer's requests that nobody has answered yet. They outlast the page: a customer who loads it anew, or logs in
 * again, may send the same request a second time. To be made with a service, as its fields are.
 */
export class KeptRequests {
  private readonly storage = inject(SESSION_STORAGE);
  private readonly userState = UserState.getInstance();

  all(): readonly KeptRequest[] {
    const text = this.place && this.storage.getItem(this.place);
    return text ? listOf(parseJson(text)).filter(isKeptRequest) : [];
  }

  /** Replaces the kept request with the same id, and drops all that were sent before `since`. */
  keep(request: KeptRequest, since: number): void {
    this.write([...this.all().filter(({ id, sentAt }) => id !== request.id && sentAt >= since), request]);
  }

  drop(isOver: (request: KeptRequest) => boolean): void {
    const all = this.all();
    const left = all.filter(request => !isOver(request));
    if (left.length < all.length) this.write(left);
  }

  private get place(): string | undefined {
    const owner = this.userState.getDeviceOwner();
    return owner && `unanswered/${owner}`;
  }

  /** Where the browser stores nothing more, requests are forgotten with the page. */
  private write(requests: readonly KeptRequest[]): void {
    const { place } = this;
    if (!place) return;
    try {
      if (requests.length) this.storage.setItem(place, JSON.stringify(requests));
      else this.storage.removeItem(place);
    } catch {
      this.storage.removeItem(place);
    }
  }
}

function isKeptRequest(value: unknown): value is KeptRequest {
  return (
    isRecord(value) &&
    typeof value['key'] === 'string' &&
    typeof value['id'] === 'string' &&
    typeof value['sentAt'] === 'number'
  );
}
