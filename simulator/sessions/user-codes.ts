import { randomUUID } from 'node:crypto';
import type { Clock } from '../clock/clock';
import { CodeCheck, OneTimeCodes } from './one-time-codes';
import type { Outbox } from './outbox';
import { seededOneTimeCode, User } from './user-directory';

/** What a code was sent for: typed for something else it is of no use. */
export type CodePurpose = 'login' | 'activation' | 'password' | 'request';

/** Sends codes to users and compares what they type. */
export class UserCodes {
  private readonly codes: OneTimeCodes;

  constructor(
    clock: Clock,
    private readonly outbox: Outbox,
  ) {
    this.codes = new OneTimeCodes(clock);
  }

  /** Gives the id under which the code is typed back. Users that show a code login always get the same code. */
  send(purpose: CodePurpose, user: User): string {
    const { otpId, code } = this.codes.issue(purpose, user.userId, user.outcome ? seededOneTimeCode : undefined);
    this.outbox.send(user.userId, 'Your code', code);
    return otpId;
  }

  /** An id like that of a code, for somebody who must not learn that none was sent. */
  pretend(): string {
    return randomUUID();
  }

  check(purpose: CodePurpose, otpId: unknown, code: unknown): CodeCheck {
    return this.codes.check(purpose, otpId, code);
  }

  /** For requests that name the user and not the code's id. */
  checkLatest(purpose: CodePurpose, user: User, code: unknown): boolean {
    return this.codes.check(purpose, this.codes.latest(purpose, user.userId), code).right;
  }
}
