import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { Subscription, filter, timer } from 'rxjs';
import { Level2AuthMode, PasswordPolicyScope, RequestResult } from '@protocol/codes/passwords';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeAuthResponseTypes } from '@protocol/trade/response-types';
import { FeatureConfig } from '@app/config/feature-config';
import { TimeIntervals } from '@app/config/time-intervals';
import { TradeBackends } from '@app/constants/connections';
import { LoginKind } from '@app/constants/customer';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { AuthService } from '@app/core/session/auth.service';
import { TradeResponse, isResponse } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { PasswordCheckResult, PasswordKind } from '@app/stores/trading/passwords/password-checks';
import { passwordFaultTexts } from '@app/stores/trading/passwords/password-criteria';
import { PwPolicyHelperService } from '@app/stores/trading/passwords/pw-policy-helper.service';
import { TradeStreamingResponseHandler } from '@app/stores/trading/response-handler/trade-streaming-response-handler';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { PasswordCriteriaComponent } from '@app/widget-framework/password-criteria/password-criteria.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { FirstFieldDirective } from '../login/first-field.directive';
import { LoginCardComponent } from '../login/login-card.component';
import { PasswordBox, PasswordSection, boxesOf, loginSection, tradingSection } from './password-boxes';
import { NewPasswords, PasswordChange } from '@app/stores/trading/passwords/password-change.service';

const { ALWAYS, ONCE } = Level2AuthMode;

/** New passwords for a user whom the server lets in only with them. */
@Component({
  selector: 'app-password-reset',
  imports: [
    FIELD,
    FirstFieldDirective,
    IconButtonComponent,
    IconComponent,
    LoginCardComponent,
    PasswordCriteriaComponent,
  ],
  templateUrl: './password-reset.component.html',
})
export class PasswordResetComponent extends BaseWidgetComponent {
  private readonly authService = inject(AuthService);
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly passwordChange = inject(PasswordChange);
  private readonly pwPolicyHelperService = inject(PwPolicyHelperService);
  private readonly router = inject(Router);
  private readonly tradeService = inject(TradeService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  protected readonly boxesOf = boxesOf;
  /** Why the user is here, in the words of the server; another page may hand over its own. */
  reason = this.authService.authenticationStatus.value.reason;
  protected readonly userName = signal('');
  protected readonly isUserKnown = signal(true);
  protected readonly errorMessage = signal('');
  protected readonly isError = signal(false);
  /** A change is under way. */
  protected readonly disableSave = signal(false);

  protected readonly showLoginPassword = computed(() => this.queryParams['onlyTradingPwdReset'] !== 'true');
  protected readonly showTradingPassword = computed(() => {
    const { onlyLoginPwdReset, onlyTradingPwdReset } = this.queryParams;
    if (onlyLoginPwdReset === 'true' || onlyTradingPwdReset === 'true') return onlyLoginPwdReset !== 'true';
    const { level2AuthType } = this.tradeUserDataStore.userEntity.live();
    return level2AuthType === ONCE || level2AuthType === ALWAYS;
  });
  protected readonly sections = computed(() => [
    ...(this.showLoginPassword() ? [loginSection] : []),
    ...(this.showTradingPassword() ? [tradingSection] : []),
  ]);

  private readonly typed = signal<Readonly<Partial<Record<PasswordBox, string>>>>({});
  private readonly openBoxes = signal<readonly PasswordBox[]>([]);
  private deadline = Subscription.EMPTY;

  constructor() {
    super();
    inject(TradeStreamingResponseHandler)
      .getTradeResponseStream()
      .pipe(
        filter(response => isResponse(response, TradeMetaGroups.Authentication, TradeAuthResponseTypes.ChangePassword)),
        takeUntilDestroyed(),
      )
      .subscribe(response => void this.handleChangePasswordResponse(response));
  }

  protected override onInit(): void {
    this.commonHelperService.disableBrowserBackNavigation();
    const userName = this.tradeUserDataStore.userEntity.loginAlias ?? this.userState.username ?? '';
    this.userName.set(userName);
    this.isUserKnown.set(userName !== '');
    if (!this.tradeUserDataStore.isPaswordComlexityLoaded) void this.askForPolicy();
  }

  protected override onDestroy(): void {
    this.deadline.unsubscribe();
  }

  /** Empty until the rules are loaded. */
  protected policyOf({ kind }: PasswordSection) {
    const { isPaswordComlexityLoaded, userEntity } = this.tradeUserDataStore;
    const { loginPwPolicy, tradePwPolicy } = userEntity.live();
    if (!isPaswordComlexityLoaded) return undefined;
    return kind === PasswordKind.Login ? loginPwPolicy : tradePwPolicy;
  }

  protected textOf(box: PasswordBox): string {
    return this.typed()[box] ?? '';
  }

  protected onInput(box: PasswordBox, text: string): void {
    this.typed.update(typed => ({ ...typed, [box]: text }));
  }

  protected inputTypeOf(box: PasswordBox): 'password' | 'text' {
    return this.openBoxes().includes(box) ? 'text' : 'password';
  }

  protected toggleInputBox(box: PasswordBox): void {
    this.openBoxes.update(boxes => (boxes.includes(box) ? boxes.filter(other => other !== box) : [...boxes, box]));
  }

  protected validateInputs(): PasswordCheckResult {
    if (!this.userName().trim()) return PasswordCheckResult.EmptyField;
    const validations = this.sections().flatMap(({ kind, current, fresh, confirmation }) => {
      const isLogin = kind === PasswordKind.Login;
      const other = isLogin ? tradingSection : loginSection;
      const boxes = [current, fresh, confirmation, other.current, other.fresh] as const;
      const [first, second, third, ...others] = boxes.map(box => this.trimmed(box));
      return this.pwPolicyHelperService.getValidations(isLogin, first ?? '', second ?? '', third ?? '', ...others);
    });
    return this.pwPolicyHelperService.firstFault(validations);
  }

  protected async save(): Promise<void> {
    const faultKey = passwordFaultTexts[this.validateInputs()];
    this.show(faultKey ? this.texts[faultKey] : '', !!faultKey);
    if (faultKey || this.disableSave()) return;
    this.disableSave.set(true);
    // Without a session the name in the request says whose passwords these are.
    this.userState.username = this.userName().trim();
    this.deadline = timer(TimeIntervals.ThirtySeconds).subscribe(() => {
      this.disableSave.set(false);
      this.show(this.texts.PASSWORD_CHANGE_UNKNOWN, true);
    });
    await this.passwordChange.send(this.mode(), this.passwords(), this.userState.institutionId);
  }

  protected goBackToLogin(): void {
    void this.router.navigate(['login']);
  }

  private async handleChangePasswordResponse({ data }: TradeResponse): Promise<void> {
    if (!this.disableSave()) return;
    this.deadline.unsubscribe();
    const { changePasswordStatus, changePasswordMessage } = data;
    if (changePasswordStatus === RequestResult.Success) {
      await this.passwordChange.settle(this.mode(), this.passwords());
      this.show(this.texts.CHANGE_PWD_SUCCESSFUL, false);
      this.goBackToLogin();
    } else if (typeof changePasswordMessage === 'string' && changePasswordMessage) {
      this.show(changePasswordMessage, true);
    } else if (Object.keys(data).length > 0) {
      this.show(this.texts.PROBLEM_IN_SERVER_CONNECTIVITY, true);
      this.goBackToLogin();
    }
    this.disableSave.set(false);
  }

  private async askForPolicy(): Promise<void> {
    await this.authService.whenApplicationReady();
    const { NewPasswordPolicy } = FeatureConfig;
    const isLegacy = this.commonHelperService.isFeatureDisabledForCustomisation(NewPasswordPolicy);
    const request = isLegacy ? TradeRequests.PasswordPolicyLegacy : TradeRequests.PasswordPolicy;
    this.tradeService.sendToTrade(request, TradeBackends.TRS, PasswordPolicyScope.All);
  }

  private mode(): LoginKind {
    if (!this.showTradingPassword()) return LoginKind.Login;
    return this.showLoginPassword() ? LoginKind.LoginAndTrade : LoginKind.Trade;
  }

  private passwords(): NewPasswords {
    return {
      currPassword: this.trimmed(PasswordBox.CurrentLogin),
      newPassword: this.trimmed(PasswordBox.NewLogin),
      currTradingPassword: this.trimmed(PasswordBox.CurrentTrading),
      newTradingPassword: this.trimmed(PasswordBox.NewTrading),
    };
  }

  private trimmed(box: PasswordBox): string {
    return this.textOf(box).trim();
  }

  private show(message: string, isError: boolean): void {
    this.errorMessage.set(message);
    this.isError.set(isError);
  }
}
