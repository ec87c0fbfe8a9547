import { inject, signal } from '@angular/core';
import { LoginKind } from '@app/constants/customer';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PasswordCheckResult, PasswordKind } from '@app/stores/trading/passwords/password-checks';
import {
  NewPasswords,
  PasswordChange,
  PasswordChangeOutcome,
} from '@app/stores/trading/passwords/password-change.service';
import { passwordFaultTexts } from '@app/stores/trading/passwords/password-criteria';
import { PasswordPolicyResolver } from '@app/stores/trading/passwords/password-policy.resolver';
import { PwPolicyHelperService } from '@app/stores/trading/passwords/pw-policy-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { UserState } from '@auth/user-state';
import { PasswordBox, PasswordSection, loginSection, tradingSection } from './password-boxes';

type Typed = Readonly<Partial<Record<PasswordBox, string>>>;

/**
 * New passwords: what is typed, whether it will do, and what became of it. The screen shows each section by
 * `<app-password-section>`, and `errorMessage` where it fits.
 */
export class PasswordForm {
  readonly errorMessage = signal('');
  readonly isError = signal(false);
  /** The field in which a fault stands. A new record of it leads there again. */
  readonly wrong = signal<{ readonly box: PasswordBox } | undefined>(undefined);
  /** A change is under way. */
  readonly disableSave = signal(false);

  private readonly passwordChange = inject(PasswordChange);
  private readonly policyResolver = inject(PasswordPolicyResolver);
  private readonly pwPolicyHelperService = inject(PwPolicyHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly userState = UserState.getInstance();
  private readonly texts = injectTexts();

  private readonly typed = signal<Typed>({});

  constructor(private readonly sections: () => readonly PasswordSection[]) {}

  /** Empty until the rules are loaded. */
  policyOf({ kind }: PasswordSection) {
    const { isPaswordComlexityLoaded, userEntity } = this.tradeUserDataStore;
    const { loginPwPolicy, tradePwPolicy } = userEntity.live();
    if (!isPaswordComlexityLoaded) return undefined;
    return kind === PasswordKind.Login ? loginPwPolicy : tradePwPolicy;
  }

  textOf(box: PasswordBox): string {
    return this.typed()[box] ?? '';
  }

  type(box: PasswordBox, text: string): void {
    this.typed.update(typed => ({ ...typed, [box]: text }));
    this.wrong.set(undefined);
  }

  passwords(): NewPasswords {
    return {
      currPassword: this.trimmed(PasswordBox.CurrentLogin),
      newPassword: this.trimmed(PasswordBox.NewLogin),
      currTradingPassword: this.trimmed(PasswordBox.CurrentTrading),
      newTradingPassword: this.trimmed(PasswordBox.NewTrading),
    };
  }

  /** Sends what is typed, if it will do, and says what became of it. With nothing sent, or no session left, undefined. */
  async save(): Promise<PasswordChangeOutcome | undefined> {
    if (this.disableSave() || !this.isSound()) return undefined;
    this.disableSave.set(true);
    const outcome = await this.passwordChange.change(this.mode(), this.passwords(), this.userState.institutionId);
    this.disableSave.set(false);
    this.tell(outcome);
    if (outcome?.kind === 'unknown') void outcome.late.then(answer => !this.disableSave() && this.tell(answer));
    return outcome;
  }

  show(message: string, isError: boolean): void {
    this.errorMessage.set(message);
    this.isError.set(isError);
  }

  private isSound(): boolean {
    const { fault, box } = this.validateInputs();
    this.wrong.set(box && { box });
    const faultKey = passwordFaultTexts[fault];
    this.show(faultKey ? this.texts[faultKey] : '', !!faultKey);
    if (fault === PasswordCheckResult.PolicyNotLoaded) this.policyResolver.ask(this.mode());
    return !faultKey;
  }

  /** The first fault, and the field to which it leads. */
  private validateInputs(): { readonly fault: PasswordCheckResult; readonly box?: PasswordBox } {
    for (const section of this.sections()) {
      const fault = this.faultOf(section);
      if (fault !== PasswordCheckResult.NoError) return { fault, box: this.wrongBox(section, fault) };
    }
    return { fault: PasswordCheckResult.NoError };
  }

  private faultOf({ kind, current, fresh, confirmation }: PasswordSection): PasswordCheckResult {
    const isLogin = kind === PasswordKind.Login;
    const other = isLogin ? tradingSection : loginSection;
    const boxes = [current, fresh, confirmation, other.current, other.fresh] as const;
    const [first, second, third, ...others] = boxes.map(box => this.trimmed(box));
    return this.pwPolicyHelperService.firstFault(
      this.pwPolicyHelperService.getValidations(isLogin, first ?? '', second ?? '', third ?? '', ...others),
    );
  }

  private wrongBox({ current, fresh, confirmation }: PasswordSection, fault: PasswordCheckResult) {
    if (fault === PasswordCheckResult.PolicyNotLoaded) return undefined;
    if (fault === PasswordCheckResult.ConfirmationDiffers) return confirmation;
    const isEmpty = fault === PasswordCheckResult.EmptyField;
    return isEmpty ? [current, fresh, confirmation].find(box => !this.trimmed(box)) : fresh;
  }

  private tell(outcome: PasswordChangeOutcome | undefined): void {
    if (outcome?.kind === 'changed') {
      this.typed.set({});
      this.show(this.texts.CHANGE_PWD_SUCCESSFUL, false);
    } else if (outcome?.kind === 'refused') this.show(outcome.reason ?? this.texts.UN_KNOWN_ERROR, true);
    else if (outcome) this.show(this.texts.PASSWORD_CHANGE_UNKNOWN, true);
  }

  private mode(): LoginKind {
    const sections = this.sections();
    if (sections.length > 1) return LoginKind.LoginAndTrade;
    return sections.includes(loginSection) ? LoginKind.Login : LoginKind.Trade;
  }

  private trimmed(box: PasswordBox): string {
    return this.textOf(box).trim();
  }
}
