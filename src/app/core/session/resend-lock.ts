import { DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subscription, take, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { Translations } from '../localization/translations';

/** How long a code is waited for where the back end doesn't say. */
export const RESEND_SECONDS = 30;

/** Keeps a user from asking for another mail or code before the last one can have come. It ends with its screen. */
export class ResendLock {
  readonly secondsLeft = signal(0);
  readonly isLocked = computed(() => this.secondsLeft() > 0);

  private readonly destroyRef = inject(DestroyRef);
  private countdown = Subscription.EMPTY;

  start(seconds: number): void {
    this.release();
    this.secondsLeft.set(seconds);
    this.countdown = timer(TimeIntervals.OneSecond, TimeIntervals.OneSecond)
      .pipe(take(seconds), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        this.secondsLeft.update(left => left - 1);
      });
  }

  release(): void {
    this.countdown.unsubscribe();
    this.secondsLeft.set(0);
  }

  /** For the button that asks for another code. */
  textOf({ RESEND_CODE, RESEND_CODE_IN }: Translations): string {
    return this.isLocked() ? RESEND_CODE_IN.replace('|RETRY_TIME|', String(this.secondsLeft())) : RESEND_CODE;
  }
}
