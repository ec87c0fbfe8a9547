import { randomInt, randomUUID } from 'node:crypto';
import type { Clock } from '../clock/clock';

const LIFE_MS = 3 * 60_000;
const TRIES = 3;

interface IssuedCode {
  readonly purpose: string;
  readonly userId: string;
  readonly code: string;
  readonly expires: number;
  triesLeft: number;
}

export type CodeCheck =
  | { readonly right: true; readonly userId: string }
  /** `over`: this code can no longer be used, a new one is needed. */
  | { readonly right: false; readonly over: boolean };

/** Codes that are sent to a user and typed back, once and soon. */
export class OneTimeCodes {
  private readonly issued = new Map<string, IssuedCode>();

  constructor(private readonly clock: Clock) {}

  /** Gives the id under which the code is typed back. */
  issue(purpose: string, userId: string, code = randomCode()): { readonly otpId: string; readonly code: string } {
    this.forgetOld();
    const otpId = randomUUID();
    this.issued.set(otpId, { purpose, userId, code, expires: this.clock.now() + LIFE_MS, triesLeft: TRIES });
    return { otpId, code };
  }

  /** The id of the newest code that the user got for this. */
  latest(purpose: string, userId: string): string | undefined {
    const ids = [...this.issued].filter(([, code]) => code.purpose === purpose && code.userId === userId);
    return ids.at(-1)?.[0];
  }

  check(purpose: string, otpId: unknown, code: unknown): CodeCheck {
    this.forgetOld();
    const issued = typeof otpId === 'string' ? this.issued.get(otpId) : undefined;
    if (issued?.purpose !== purpose) return { right: false, over: true };
    issued.triesLeft -= 1;
    const right = String(code) === issued.code;
    if (right || issued.triesLeft === 0) this.issued.delete(otpId as string);
    return right ? { right, userId: issued.userId } : { right, over: issued.triesLeft === 0 };
  }

  private forgetOld(): void {
    const now = this.clock.now();
    for (const [otpId, { expires }] of this.issued) if (expires <= now) this.issued.delete(otpId);
  }
}

function randomCode(): string {
  return String(randomInt(1_000_000)).padStart(6, '0');
}
