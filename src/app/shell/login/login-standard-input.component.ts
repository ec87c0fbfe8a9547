import {
  Component,
  ElementRef,
  Injector,
  OnDestroy,
  OnInit,
  afterNextRender,
  computed,
  effect,
  inject,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { Subscription } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { ConfigService } from '@app/core/configuration/config.service';
import { hostList } from '@app/core/configuration/connection-address';
import { loginObstacle } from '@app/core/configuration/missing-settings';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { RememberedCredentials } from '@app/core/native/remembered-credentials.service';
import { PageActions } from '@app/core/platform/page-actions.service';
import { AuthStatus, AuthenticationResult } from '@app/core/session/auth-status';
import { AuthService } from '@app/core/session/auth.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { UserState } from '@auth/user-state';
import { injectPagesAhead } from '../views/frames';
import { BiometricPanel } from './biometric-panel.service';
import { DemoMode } from './demo-mode.service';
import { LanguageMenuComponent } from './language-menu.component';
import { LoginAttempt } from './login-attempt.service';
import { LoginCardComponent } from './login-card.component';
import { LoginContactsComponent } from './login-contacts.component';
import { LoginOutcomeComponent } from './login-outcome.component';
import { LoginLanguage } from './login-language.service';
import { loginMessage } from './login-message';
import { loginPlatforms } from './login-platforms';
import { nextStep } from './login-steps';
import { takePaymentReturn } from './payment-return';
import { LoginViewOptionIndex, LoginViewOptionsService } from './login-view-options.service';
import { PartnerEntry } from './partner-entry.service';
import { typedName } from './typed-name';
import { countDown } from './wait-countdown';

/** Where a user enters: by name and password, by biometrics, or with the login that a partner has sent along. */
@Component({
  selector: 'app-login-standard-input',
  imports: [
    FIELD,
    IconButtonComponent,
    IconComponent,
    LanguageMenuComponent,
    LoginCardComponent,
    LoginContactsComponent,
    LoginOutcomeComponent,
    RouterLink,
  ],
  templateUrl: './login-standard-input.component.html',
  host: { class: 'widget' },
})
export class LoginStandardInput implements OnInit, OnDestroy {
  protected readonly biometricPanel = inject(BiometricPanel);
  protected readonly loginLanguage = inject(LoginLanguage);
  protected readonly texts = injectTexts();
  protected readonly userState = UserState.getInstance();

  private readonly authService = inject(AuthService);
  private readonly configService = inject(ConfigService);
  private readonly demoMode = inject(DemoMode);
  private readonly device = inject(DeviceInformationService);
  private readonly injector = inject(Injector);
  private readonly loadPagesAhead = injectPagesAhead();
  private readonly localizationService = inject(LocalizationService);
  private readonly loginAttempt = inject(LoginAttempt);
  private readonly loginViewOptionsService = inject(LoginViewOptionsService);
  private readonly nativeShellService = inject(NativeShellService);
  private readonly pageActions = inject(PageActions);
  private readonly partnerEntry = inject(PartnerEntry);
  private readonly rememberedCredentials = inject(RememberedCredentials);
  private readonly router = inject(Router);

  private readonly userNameField = viewChild<ElementRef<HTMLInputElement>>('nameField');
  private readonly passwordField = viewChild<ElementRef<HTMLInputElement>>('secretField');

  protected readonly userName = signal('');
  protected readonly password = signal('');
  protected readonly rememberMe = signal(false);
  protected readonly isDemoMode = signal(this.userState.isDemoMode);
  /** A login is under way: nothing that would disturb it can be pressed. */
  protected readonly isAuthenticating = signal(false);
  /** A partner's login is under way: there is nothing to type. */
  protected readonly isSSO = signal(false);
  /** Empty again when the language changes, which it would not follow. */
  protected readonly rejectReason = linkedSignal({
    source: () => this.loginLanguage.activeLanguage,
    computation: () => '',
  });
  protected readonly isSuccessStatus = signal(false);
  /** What has been paid is told in the window where the customer is signed in. */
  protected readonly isBackFromPayment = takePaymentReturn();
  protected readonly isInMaxConnectionExceededStatus = signal(false);

  protected readonly customisation = computed(() => this.configService.configObj.customisationConfigs ?? {});
  protected readonly hasDemo = computed(() => {
    return hostList(this.configService.configObj.connectionConfig?.tradeDemo).length > 0;
  });
  protected readonly help = computed(
    () => this.loginViewOptionsService.getloginViewOptions()[LoginViewOptionIndex.Help],
  );

  /** Empty where the institution opens no accounts online. */
  protected readonly registrationUrl = computed(() => {
    const { customisationConfigs, registration } = this.configService.configObj;
    const addresses = registration?.[this.isDemoMode() ? 'demo' : 'actual'];
    const address = addresses?.[this.localizationService.isRTL() ? 'AR' : 'EN'] ?? '';
    return customisationConfigs?.showRegisterButton ? address : '';
  });

  private countdown = Subscription.EMPTY;
  private foreground = Subscription.EMPTY;

  private get typed(): string {
    return this.userName() + this.password();
  }

  constructor() {
    this.authService.authenticationStatus.pipe(takeUntilDestroyed()).subscribe(result => {
      this.takeResult(result);
    });
    effect(() => {
      this.loadPlatforms();
    });
    // Also when the app comes back to the front with a login, or had to finish another one first.
    effect(() => {
      if (!this.isAuthenticating() && this.partnerEntry.isWaiting()) untracked(() => this.enterFromPartner());
    });
  }

  ngOnInit(): void {
    if (!this.isAuthenticating() && !this.partnerEntry.isWaiting()) void this.start();
    this.foreground = this.biometricPanel.followForeground(() => this.focusOnLogin());
  }

  ngOnDestroy(): void {
    this.countdown.unsubscribe();
    this.foreground.unsubscribe();
  }

  protected login(): void {
    this.isSuccessStatus.set(false);
    if (!this.checkUserInputs()) return;
    this.authenticateUser();
    this.authService.isLoginButtonClicked = true;
  }

  protected checkUserInputs(): boolean {
    const fields = [this.userNameField(), this.passwordField()].map(field => field?.nativeElement);
    for (const field of fields) field?.blur();
    if (this.userName() && this.password()) return true;
    const [userNameField, passwordField] = fields;
    (this.userName() ? passwordField : userNameField)?.focus();
    this.isAuthenticating.set(false);
    this.show(this.texts.ENTER_USERNAME_AND_PASSWORD, false);
    return false;
  }

  /** The phone app types passwords in itself; what lies on the clipboard may be another's. */
  protected onPaste(event: ClipboardEvent): void {
    const { isNativeApp, isTouchDevice } = this.device;
    if (isNativeApp && isTouchDevice) event.preventDefault();
  }

  protected onModeChanged(isDemoMode = !this.isDemoMode()): void {
    this.chooseMode(isDemoMode);
    void this.loadCredentials(this.typed);
  }

  protected register(): void {
    const url = this.registrationUrl();
    if (!this.device.isTouchDevice) this.pageActions.openInNewTab(url);
    else void this.router.navigate(['external-page-loader'], { state: { url, headerLangTag: 'REGISER' } });
  }

  protected onLanguageSelect(code: string): void {
    this.loginLanguage.select(code);
  }

  protected changeLanguage(): void {
    this.loginLanguage.toggle();
  }

  protected switchApp(): void {
    void this.nativeShellService.openUrlInBrowser(this.customisation().switchAppConfig?.url ?? '');
  }

  protected biometricLogin(): void {
    if (this.isAuthenticating() || this.userState.isAuthenticated) return;
    this.isAuthenticating.set(true);
    void this.biometricPanel.login({ username: this.userName(), password: this.password() });
  }

  protected resetWaitCounter(isCancelled: boolean): void {
    this.countdown.unsubscribe();
    this.isInMaxConnectionExceededStatus.set(false);
    if (!isCancelled) return;
    this.isAuthenticating.set(false);
    this.show('', false);
  }

  private authenticateUser(): void {
    this.showProgress();
    this.loginAttempt.start({
      userName: typedName(this.userName()),
      password: this.password(),
      isRemembered: this.rememberMe(),
    });
  }

  private takeResult(result: AuthenticationResult): void {
    const { status, channel = Channels.Trade, waitTime = 0 } = result;
    // After a success the page is about to be left; what other channels report concerns users who are logged in.
    if (status === AuthStatus.Success || channel !== Channels.Trade) return;
    if (status === AuthStatus.BiometricLoginInitiate) {
      this.enterByBiometrics();
      return;
    }
    const isOwnLogin = this.isAuthenticating(); // else the result is kept from before
    this.resetWaitCounter(true);
    this.isSSO.set(false);
    const message = loginMessage(result, this.texts, loginObstacle(this.configService.configObj));
    this.show(message?.text ?? '', !!message?.isSuccess);
    if (status === AuthStatus.PasswordChange) this.password.set('');
    if (!isOwnLogin) return;
    if (status === AuthStatus.MaxTRSConnectionsExceeded) this.handleMaxTRSConnectionsExceededStatus(waitTime);
    const step = nextStep(result);
    if (step) void this.router.navigate(['login', step.path], { queryParams: step.queryParams });
    else if (!message?.isSuccess && !this.isAuthenticating()) this.offerPasswordAgain();
  }

  /** The user has shown who he is, and the device has given out how he logs in. */
  private enterByBiometrics(): void {
    const { username, password } = this.userState;
    this.userState.password = null;
    if (!username || !password) return;
    this.showProgress();
    this.authService.authenticate({ userName: username, password });
  }

  private handleMaxTRSConnectionsExceededStatus(seconds: number): void {
    if (seconds <= 0 || !this.loginAttempt.isRepeatable) return;
    this.isAuthenticating.set(true);
    this.countdown = countDown(seconds).subscribe({
      next: left => {
        this.isInMaxConnectionExceededStatus.set(true);
        this.show(this.texts.LOGIN_SERVER_DELAY.replace('|RETRY_TIME|', String(left)), true);
      },
      complete: () => {
        this.showProgress();
        this.loginAttempt.repeat();
      },
    });
  }

  private enterFromPartner(): void {
    this.loginAttempt.forget();
    this.isSSO.set(true);
    if (this.partnerEntry.enter()) this.showProgress();
  }

  /** On a phone the keyboard would cover the page before anybody has seen it. */
  private async start(): Promise<void> {
    if (await this.demoMode.wasChosen()) this.chooseMode(true);
    await this.loadCredentials('');
    if (!this.device.isTouchDevice) this.focusOnLogin();
  }

  private chooseMode(isDemoMode: boolean): void {
    this.isDemoMode.set(isDemoMode);
    this.demoMode.choose(isDemoMode);
    void this.configService.loadInstitutionParams();
  }

  /** Fills the fields in place of what they held; what the user has typed since then stays. */
  private async loadCredentials(replaced: string): Promise<void> {
    const remembered = await this.rememberedCredentials.load().catch(() => null);
    if (this.typed !== replaced) return;
    this.userName.set(remembered?.username ?? '');
    this.password.set(remembered?.password ?? '');
    this.rememberMe.set(remembered !== null);
  }

  private loadPlatforms(): void {
    const options = loginPlatforms(this.configService.configObj, {
      language: this.loginLanguage.activeLanguage,
      otherLanguage: this.loginLanguage.otherLanguage?.LANG_DES ?? '',
      help: this.helpPages(),
    });
    untracked(() => {
      this.loginViewOptionsService.resetLoginViewOptions();
      for (const option of options) this.loginViewOptionsService.setloginViewOptions(option);
    });
  }

  private helpPages() {
    if (this.device.isMobileDevice) return 'help-mob';
    if (this.device.isDesktopWrapper) return 'help-desktop';
    return this.userState.enableFaceLift ? 'help-v3' : 'help';
  }

  private showProgress(): void {
    this.resetWaitCounter(false);
    this.isAuthenticating.set(true);
    this.show(this.texts.AUTHENTICATING, true);
    this.loadPagesAhead();
  }

  private show(reason: string, isSuccess: boolean): void {
    this.rejectReason.set(reason);
    this.isSuccessStatus.set(isSuccess);
  }

  /** The field was locked while the login was under way, and has lost the focus. */
  private offerPasswordAgain(): void {
    const offer = () => {
      const field = this.passwordField()?.nativeElement;
      field?.focus({ preventScroll: true });
      field?.select();
    };
    afterNextRender(offer, { injector: this.injector });
  }

  /** Who types already keeps his place. */
  private focusOnLogin(): void {
    const [name, secret] = [this.userNameField(), this.passwordField()].map(field => field?.nativeElement);
    if ([name, secret].some(field => field?.matches(':focus'))) return;
    (this.userName() ? secret : name)?.focus({ preventScroll: true });
  }
}
