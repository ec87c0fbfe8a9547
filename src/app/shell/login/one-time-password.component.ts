import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { Subscription, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { typedCode } from '@app/core/formatting/values';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AuthStatus, AuthenticationResult } from '@app/core/session/auth-status';
import { AuthService } from '@app/core/session/auth.service';
import { RESEND_SECONDS, ResendLock } from '@app/core/session/resend-lock';
import { LoginRequests } from '@app/stores/trading/login/login-requests.service';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { FirstFieldDirective } from '@app/widget-framework/shared-controls/first-field.directive';
import { LoginAttempt } from './login-attempt.service';
import { LoginCardComponent } from './login-card.component';
import { LoginOutcomeComponent } from './login-outcome.component';
import { loginMessage } from './login-message';
import { nextStep } from './login-steps';

/** Takes the code that ends a login. */
@Component({
  selector: 'app-one-time-password',
  imports: [FIELD, FirstFieldDirective, LoginCardComponent, LoginOutcomeComponent, RouterLink],
  templateUrl: './one-time-password.component.html',
  host: { class: 'widget' },
})
export class OneTimePasswordComponent {
  private readonly authService = inject(AuthService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly loginAttempt = inject(LoginAttempt);
  private readonly loginRequests = inject(LoginRequests);
  private readonly router = inject(Router);
  protected readonly texts = injectTexts();

  protected readonly code = signal('');
  protected readonly result = signal(this.authService.authenticationStatus.value);
  protected readonly message = computed(() => loginMessage(this.result(), this.texts)?.text);
  /** A code is under way; a second one would spend it, or one of the user's tries. */
  protected readonly isConfirming = signal(false);
  protected readonly lock = new ResendLock();

  /** The answer that asked for the code; later ones may say how the code was taken. */
  private request = this.result();
  private deadline = Subscription.EMPTY;

  constructor() {
    this.authService.authenticationStatus.pipe(takeUntilDestroyed()).subscribe(result => {
      this.takeResult(result);
    });
  }

  protected get isResendable(): boolean {
    return this.loginAttempt.isRepeatable;
  }

  protected confirm(): void {
    const code = typedCode(this.code());
    if (!code || this.isConfirming()) return;
    this.isConfirming.set(true);
    this.deadline = timer(TimeIntervals.FifteenSeconds)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        this.takeResult({ authenticated: false, reason: this.texts.AUTH_TIMED_OUT, status: AuthStatus.NetworkError });
      });
    this.loginRequests.confirm(this.request, code);
  }

  /** A login with the same credentials brings a new code. */
  protected resend(): void {
    this.code.set('');
    this.loginAttempt.repeat();
  }

  private takeResult(result: AuthenticationResult): void {
    this.result.set(result);
    this.deadline.unsubscribe();
    if (result.status === AuthStatus.Success) return; // the page is about to be left
    this.isConfirming.set(false);
    const step = nextStep(result);
    if (result.otpId) this.awaitCode(result);
    else if (step) void this.router.navigate(['login', step.path], { queryParams: step.queryParams });
  }

  private awaitCode(request: AuthenticationResult): void {
    this.request = request;
    this.lock.start(request.waitTime ?? RESEND_SECONDS);
  }
}
