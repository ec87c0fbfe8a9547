import { Injectable, inject } from '@angular/core';
import { filter } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { LoggerService } from '@app/core/logging/logger.service';
import { BiometricOffer } from '@app/core/native/biometric-offer.service';
import { RememberedCredentials } from '@app/core/native/remembered-credentials.service';
import { AuthStatus } from '@app/core/session/auth-status';
import { AuthService } from '@app/core/session/auth.service';
import { DemoMode } from './demo-mode.service';

export interface TypedCredentials {
  readonly userName: string;
  readonly password: string;
  readonly isRemembered: boolean;
}

/** Holds what the user has typed until the server has decided: only a login that succeeds changes what is remembered. */
@Injectable({ providedIn: 'root' })
export class LoginAttempt {
  private readonly authService = inject(AuthService);
  private readonly biometricOffer = inject(BiometricOffer);
  private readonly demoMode = inject(DemoMode);
  private readonly loggerService = inject(LoggerService);
  private readonly rememberedCredentials = inject(RememberedCredentials);
  private typed: TypedCredentials | null = null;

  constructor() {
    this.authService.authenticationStatus
      .pipe(filter(({ status, channel }) => status === AuthStatus.Success && channel === Channels.Trade))
      .subscribe(() => {
        this.settle().catch((error: unknown) => {
          this.loggerService.logWarning('The device did not keep how the user logs in', 'LoginAttempt', error);
        });
      });
  }

  /** False for logins by other means: those can be used only once. */
  get isRepeatable(): boolean {
    return this.typed !== null;
  }

  start(credentials: TypedCredentials): void {
    this.typed = credentials;
    void this.demoMode.settled.then(() => {
      this.repeat();
    });
  }

  /** Logs in with the same credentials again, which also sends a new code to whoever needs one. */
  repeat(): void {
    if (!this.typed) return;
    const { userName, password } = this.typed;
    this.authService.authenticate({ userName, password });
  }

  forget(): void {
    this.typed = null;
  }

  private async settle(): Promise<void> {
    const { typed } = this;
    if (!typed) return; // a partner's login, or a line that is back
    this.forget();
    const { userName: username, password, isRemembered } = typed;
    await (isRemembered
      ? this.rememberedCredentials.save({ username, password })
      : this.rememberedCredentials.remove());
    await this.biometricOffer.make(password);
  }
}
