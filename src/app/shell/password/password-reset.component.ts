/*
 * Lets a user set a new login password, a new trading password or both, then sends him back to the
 * login. Which sections appear follows from the query parameters or, without them, from the second
 * level mode of the user, and the form is built on that computed list. On opening, the page takes
 * over a user name that is already known and asks for the password policy if the store has none.
 * Saving needs a name, which goes into the user state before the form sends its request.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { Level2AuthMode } from '@protocol/codes/passwords';
import { LoginKind } from '@app/constants/customer';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { AuthService } from '@app/core/session/auth.service';
import { PasswordPolicyResolver } from '@app/stores/trading/passwords/password-policy.resolver';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { loginSection, tradingSection } from '@app/widget-framework/password-form/password-boxes';
import { PasswordForm } from '@app/widget-framework/password-form/password-form';
import { PasswordSectionComponent } from '@app/widget-framework/password-form/password-section.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { FirstFieldDirective } from '@app/widget-framework/shared-controls/first-field.directive';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { LoginCardComponent } from '../login/login-card.component';
import { LoginOutcomeComponent } from '../login/login-outcome.component';
import { typedName } from '../login/typed-name';

const { ALWAYS, ONCE } = Level2AuthMode;

/** New passwords for a user whom the server lets in only with them. */
@Component({
  selector: 'app-password-reset',
  imports: [
    FIELD,
    FirstFieldDirective,
    IconComponent,
    LoginCardComponent,
    LoginOutcomeComponent,
    PasswordSectionComponent,
  ],
  templateUrl: './password-reset.component.html',
})
export class PasswordResetComponent extends BaseWidgetComponent {
  private readonly authService = inject(AuthService);
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly policyResolver = inject(PasswordPolicyResolver);
  private readonly router = inject(Router);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  /** Why the user is here, in the words of the server; another page may hand over its own. */
  reason = this.authService.authenticationStatus.value.reason;
  /** Not the user's own: one that he has got for this. */
  isPasswordSent = false;
  protected readonly userName = signal('');
  protected readonly isUserKnown = signal(true);

  /**
   * Query parameters are text, so the comparison is with 'true': a missing parameter or any other
   * value keeps the login section.
   */
  protected readonly showLoginPassword = computed(() => this.queryParams['onlyTradingPwdReset'] !== 'true');
  /**
   * A parameter outranks the mode of the user. With just onlyTradingPwdReset=true the section
   * shows whatever the mode is, with onlyLoginPwdReset=true it doesn't; the modes ONCE and ALWAYS
   * count when neither is 'true'.
   */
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
  /**
   * The form gets the signal itself and not a finished list, as the mode of the user may still
   * change the sections after construction.
   */
  protected readonly form = new PasswordForm(this.sections);

  protected override onInit(): void {
    this.commonHelperService.disableBrowserBackNavigation();
    // An empty username is not passed over, since ?? goes on to the alias for null and undefined
    // alone.
    const userName = this.userState.username ?? this.tradeUserDataStore.userEntity.loginAlias ?? '';
    this.userName.set(userName);
    // Decided once from the name found at the opening; typing into userName later doesn't change
    // it.
    this.isUserKnown.set(userName !== '');
    // Not awaited, so the page is usable while the policy is still on its way.
    if (!this.tradeUserDataStore.isPaswordComlexityLoaded) void this.askForPolicy();
  }

  protected async save(): Promise<void> {
    // Trimming comes first, so a name made of blanks is handled like an empty one.
    const userName = typedName(this.userName().trim());
    if (!userName) {
      this.form.show(this.texts.PASSWORD_FIELD_EMPTY, true);
      return;
    }
    // Without a session the name in the request says whose passwords these are.
    this.userState.username = userName;
    const outcome = await this.form.save();
    // A refusal without a reason gives the user nothing to correct: he gets the connectivity
    // message and goes back to the login. A refusal with a reason, or no outcome at all, keeps him
    // on the page.
    const isRefused = outcome?.kind === 'refused' && !outcome.reason;
    if (isRefused) this.form.show(this.texts.PROBLEM_IN_SERVER_CONNECTIVITY, true);
    if (isRefused || outcome?.kind === 'changed') this.goBackToLogin();
  }

  protected goBackToLogin(): void {
    void this.router.navigate(['login']);
  }

  private async askForPolicy(): Promise<void> {
    // The page can open before the application is ready, so the request for the policy is held
    // back until then.
    await this.authService.whenApplicationReady();
    this.policyResolver.ask(LoginKind.LoginAndTrade);
  }
}
