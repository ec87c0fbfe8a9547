import { inject } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { CLOCK } from '@app/core/platform/browser';
import { KeptRequests } from './kept-requests';
import { SettledOutcome } from './order-outcome';

/**
 * A request that nobody has answered and no list holds. If the customer gives the same request again, this one is
 * looked up before his password is checked: an answer that comes meanwhile counts for both.
 */
export class MissingRequest {
  /** The answer that has come after all. */
  answer?: SettledOutcome;
  /** The request was sent again: its repetition tells what becomes of it. */
  isRepeated = false;
  /** The answer had come before the customer gave the request again: he may not have read it yet. */
  hasArrivedBefore = false;
  /** The customer has sent another request beside this one, and knows that both may be carried out. */
  hasCompany = false;

  constructor(
    readonly key: string,
    private readonly id: string,
    readonly notedAt: number,
    readonly subject: string | undefined,
    readonly name: string | undefined,
  ) {}

  /** The id under which the request is sent again; none when it was answered, or has been repeated already. */
  repeat(): string | undefined {
    if (this.answer || this.isRepeated) return undefined;
    this.isRepeated = true;
    return this.id;
  }

  /** The repetition has never left the page. */
  takeBack(): void {
    this.isRepeated = false;
  }
}

/**
 * Requests that nobody has answered and no list holds. The brokerage may be slow rather than without them, so the same
 * request, sent again, bears the same id: it is carried out once. Those that were under way when the page was loaded
 * anew count among them. To be made with a service, as its fields are.
 */
export class MissingRequests {
  private readonly clock = inject(CLOCK);
  private readonly kept = new KeptRequests();
  private readonly noted = new Map<string, MissingRequest>();
  /** When requests were sent again: each may be carried out twice, and the second time much later. */
  private readonly repeatedAt = new Map<string, number>();
  private isRecalled = false;

  /** The request is on its way from now on, until `settle` is called. */
  begin(key: string, id: string, subject?: string, name?: string): void {
    const now = this.clock.now();
    if (this.noted.get(key)?.isRepeated) this.repeatedAt.set(key, now);
    this.kept.keep({ key, id, subject, name, sentAt: now }, now - TimeIntervals.FiveMinutes);
  }

  /** The keys of all requests that may still be carried out, also of those from before the login. */
  openKeys(): readonly string[] {
    const sentTwice = [...this.repeatedAt].filter(([, time]) => this.isRecent(time)).map(([key]) => key);
    return [...this.kept.all().map(({ key }) => key), ...sentTwice];
  }

  /** What has become of the request is known. */
  settle(id: string): void {
    this.kept.drop(request => request.id === id);
  }

  note(key: string, id: string, subject?: string, name?: string): MissingRequest {
    const missing = new MissingRequest(key, id, this.clock.now(), subject, name);
    this.noted.set(key, missing);
    return missing;
  }

  /** The request that the customer repeats. After a refusal, or after some minutes, he means a new request. */
  find(key: string): MissingRequest | undefined {
    this.recall();
    const former = this.noted.get(key);
    if (!former || !this.isOpen(former)) return undefined;
    former.hasArrivedBefore = !!former.answer;
    return former;
  }

  /** Nobody has told yet what has become of it, however long ago it was sent. */
  isLost(key: string): boolean {
    const former = this.noted.get(key);
    return !!former && !former.answer && !former.isRepeated;
  }

  hasLost(): boolean {
    return [...this.noted.keys()].some(key => this.isLost(key));
  }

  /** A request about the same that may still arrive: another price or quantity mostly means the same order again. */
  findNear(subject: string): MissingRequest | undefined {
    this.recall();
    return [...this.noted.values()].find(
      missing => missing.subject === subject && !missing.answer && !missing.hasCompany && this.isOpen(missing),
    );
  }

  /** The customer has read that the request has arrived: if he gives the same again, he wants a second one. */
  forget(key: string): void {
    this.noted.delete(key);
    this.kept.drop(request => request.key === key);
  }

  /** All missing requests as they stand now, by their keys. */
  all(): ReadonlyMap<string, MissingRequest> {
    this.recall();
    return new Map([...this.noted].filter(([key]) => this.find(key)));
  }

  /** The customer leaves; what he has sent waits for him to come back. */
  clear(): void {
    this.noted.clear();
    this.repeatedAt.clear();
    this.isRecalled = false;
  }

  /** Once after each login, before the customer sends anything: what is kept after that is on its way, not missing. */
  private recall(): void {
    if (this.isRecalled) return;
    this.isRecalled = true;
    for (const { key, id, subject, name, sentAt } of this.kept.all()) {
      this.noted.set(key, new MissingRequest(key, id, sentAt, subject, name));
    }
  }

  private isOpen({ answer, isRepeated, notedAt }: MissingRequest): boolean {
    return answer?.kind !== 'refused' && !isRepeated && this.isRecent(notedAt);
  }

  private isRecent(time: number): boolean {
    return this.clock.now() - time < TimeIntervals.FiveMinutes;
  }
}
