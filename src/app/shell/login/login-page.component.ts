import { Component, DestroyRef, ElementRef, computed, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Router } from '@angular/router';
import { Subscription, map, takeWhile, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ENTRY_VALUES } from '@app/core/platform/entry-values';
import { AuthStatus, AuthenticationResult } from '@app/core/session/auth-status';
import { AuthService } from '@app/core/session/auth.service';
import { DataStoreUtilService } from '@app/stores/market-data/data-store-util.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { PartnerLogin, readPartnerLogin } from '../initializer/partner-login';
import { VeltaInitializerService } from '../initializer/velta-initializer.service';
import { LoginFrameComponent } from './login-frame.component';
import { LoginMessage, loginMessage } from './login-message';

/** Where a user enters: by name and password, or with the login that a partner's address has brought along. */
@Component({
  selector: 'app-login-page',
  imports: [FormsModule, IconComponent, LoginFrameComponent],
  templateUrl: './login-page.component.html',
})
export class LoginPageComponent {
  private readonly authService = inject(AuthService);
  private readonly dataStoreUtilService = inject(DataStoreUtilService);
  private readonly entryValues = inject(ENTRY_VALUES);
  private readonly localizationService = inject(LocalizationService);
  private readonly router = inject(Router);
  private readonly veltaInitializer = inject(VeltaInitializerService);

  private readonly userNameField = viewChild<ElementRef<HTMLInputElement>>('nameField');
  private readonly passwordField = viewChild<ElementRef<HTMLInputElement>>('passwordField');

  protected readonly userName = signal('');
  protected readonly password = signal('');
  protected readonly isAuthenticating = signal(false);
  protected readonly message = signal<LoginMessage | null>(null);
  /** Seconds until the next attempt at a server that is full; null while none is planned. */
  protected readonly waitTime = signal<number | null>(null);
  protected readonly otherLanguage = computed(() => {
    const { availableLanguages, activeLanguageCode } = this.localizationService;
    return availableLanguages.find(code => code !== activeLanguageCode);
  });

  private countdown = Subscription.EMPTY;

  constructor() {
    this.authService.authenticationStatus.pipe(takeUntilDestroyed()).subscribe(result => {
      this.takeResult(result);
    });
    inject(DestroyRef).onDestroy(() => {
      this.stopWaiting();
    });
    const partnerLogin = this.takePartnerLogin();
    if (partnerLogin) this.enterFromPartner(partnerLogin);
  }

  protected get texts() {
    return this.localizationService.language;
  }

  protected login(): void {
    if (!this.checkUserInputs()) return;
    this.authService.isLoginButtonClicked = true;
    this.authenticateUser();
  }

  protected cancelWaiting(): void {
    this.stopWaiting();
    this.message.set(null);
    this.isAuthenticating.set(false);
  }

  protected languageName(code: string): string {
    return this.localizationService.getLongDesc(code);
  }

  /** What is chosen here wins over the language that the server knows of the user. */
  protected changeLanguage(code: string): void {
    this.localizationService.changeLangFromPref(code);
    this.dataStoreUtilService.clearOnLanguageChange();
    this.localizationService.overrideServerLanguage = true;
    this.message.set(null);
  }

  private checkUserInputs(): boolean {
    const emptyField = [this.userNameField(), this.passwordField()].find(field => !field?.nativeElement.value);
    if (!emptyField) return true;
    emptyField.nativeElement.focus();
    this.message.set({ text: this.texts.ENTER_USERNAME_AND_PASSWORD, isSuccess: false });
    return false;
  }

  private authenticateUser(): void {
    this.showProgress();
    this.authService.authenticate({ userName: this.userName(), password: this.password() });
  }

  private showProgress(): void {
    this.stopWaiting();
    this.isAuthenticating.set(true);
    this.message.set({ text: this.texts.AUTHENTICATING, isSuccess: true });
  }

  private takeResult(result: AuthenticationResult): void {
    if (result.status === AuthStatus.Success) return; // the page is about to be left
    const isOwnLogin = this.isAuthenticating(); // else the result is kept from before
    this.stopWaiting();
    this.isAuthenticating.set(false);
    this.message.set(loginMessage(result, this.texts));
    if (result.status === AuthStatus.PasswordChange) this.password.set('');
    if (!isOwnLogin) return;
    if (result.status === AuthStatus.MaxTRSConnectionsExceeded) this.tryAgainIn(result.waitTime ?? 0);
    if (result.otpId) void this.router.navigate(['login', 'oneTimePassword']);
  }

  private tryAgainIn(seconds: number): void {
    if (seconds <= 0) return;
    this.isAuthenticating.set(true);
    this.countdown = timer(TimeIntervals.OneSecond, TimeIntervals.OneSecond)
      .pipe(
        map(passed => seconds - passed),
        takeWhile(left => left > 0),
      )
      .subscribe({
        next: left => {
          this.waitTime.set(left);
          const text = this.texts.LOGIN_SERVER_DELAY.replace('|RETRY_TIME|', String(left));
          this.message.set({ text, isSuccess: true });
        },
        complete: () => {
          this.authenticateUser();
        },
      });
  }

  private stopWaiting(): void {
    this.countdown.unsubscribe();
    this.waitTime.set(null);
  }

  /** The values lead to one login only. */
  private takePartnerLogin(): PartnerLogin | null {
    const login = readPartnerLogin({ ...this.entryValues });
    for (const name of Object.keys(this.entryValues)) Reflect.deleteProperty(this.entryValues, name);
    return login;
  }

  private enterFromPartner(login: PartnerLogin): void {
    this.showProgress();
    if (login.kind === 'sso') this.veltaInitializer.authenticateWithSSO(login.parameters);
    else this.veltaInitializer.authenticateWithCivilID(login.parameters);
  }
}
