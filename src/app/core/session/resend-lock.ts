import { DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subscription, take, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { injectTexts } from '../localization/inject-texts';

/** How long a code is waited for where the back end doesn't say. */
export const RESEND_SECONDS = 30;

/** Keeps a user from asking for another mail or code before the last one can have come. It ends with its screen. */
export class ResendLock {
  readonly secondsLeft = signal(0);
  readonly isLocked = computed(() => this.secondsLeft() > 0);
  /** For the button that asks for another code. */
  readonly resendText = computed(() =>
    this.isLocked()
      ? this.texts.RESEND_CODE_IN.replace('|RETRY_TIME|', String(this.secondsLeft()))
      : this.texts.RESEND_CODE,
  );

  private readonly total = signal(0);
  private readonly destroyRef = inject(DestroyRef);
  private readonly texts = injectTexts();
  private countdown = Subscription.EMPTY;

  start(seconds: number): void {
    this.release();
    this.total.set(seconds);
    this.secondsLeft.set(seconds);
    this.countdown = timer(TimeIntervals.OneSecond, TimeIntervals.OneSecond)
      .pipe(take(seconds), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        this.secondsLeft.update(left => left - 1);
      });
  }

  /** Tells by a text with "|SECONDS|" when to ask again. In the first second nobody can miss anything. */
  waitText(text: string): string {
    const secondsLeft = this.secondsLeft();
    return secondsLeft > 0 && secondsLeft < this.total() ? text.replace('|SECONDS|', String(secondsLeft)) : '';
  }

  release(): void {
    this.countdown.unsubscribe();
    this.secondsLeft.set(0);
  }
}
