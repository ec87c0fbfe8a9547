import { Injectable, inject } from '@angular/core';
import { UserState } from '@auth/user-state';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import * as checks from './password-checks';
import { PasswordCheckResult, PasswordKind } from './password-checks';

/** A check with what it has to look at. */
export interface PasswordValidation {
  readonly fn: (...values: never[]) => PasswordCheckResult;
  readonly p: readonly unknown[];
}

/** Says what new passwords have to be like. */
@Injectable({ providedIn: 'root' })
export class PwPolicyHelperService {
  readonly validatePasswordPloicyLoading = checks.validatePasswordPloicyLoading;
  readonly validateEmptyField = checks.validateEmptyField;
  readonly validateEqualToUsername = checks.validateEqualToUsername;
  readonly validateNewPasswordEqualToOldPassword = checks.validateNewPasswordEqualToOldPassword;
  readonly validateLowerCase = checks.validateLowerCase;
  readonly validateUpperCase = checks.validateUpperCase;
  readonly validateNumericChars = checks.validateNumericChars;
  readonly validateSpecialChars = checks.validateSpecialChars;
  readonly validatePasswordMinLength = checks.validatePasswordMinLength;
  readonly validateLoginTradePasswordEquality = checks.validateLoginTradePasswordEquality;

  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly userState = UserState.getInstance();

  /**
   * The checks of one new password, in order. Of the customer's other password the new one counts, if it changes too;
   * without either the one that the session knows.
   */
  getValidations(
    isLogin: boolean,
    current: string,
    password: string,
    confirmation: string,
    otherCurrent = '',
    otherNew = '',
  ): readonly PasswordValidation[] {
    const { isPaswordComlexityLoaded, loginPassword, tradePassword, userEntity } = this.tradeUserDataStore;
    const policy = (isLogin ? userEntity.loginPwPolicy : userEntity.tradePwPolicy) ?? {};
    const userName = userEntity.loginAlias ?? this.userState.username ?? '';
    const known = (isLogin ? tradePassword : loginPassword) ?? '';
    return [
      { fn: checks.validatePasswordPloicyLoading, p: [isPaswordComlexityLoaded] },
      { fn: checks.validateEmptyField, p: [current] },
      { fn: checks.validateEmptyField, p: [password] },
      { fn: checks.validateEmptyField, p: [confirmation] },
      { fn: checks.validateEqualToUsername, p: [password, userName] },
      { fn: checks.validateNewPasswordEqualToOldPassword, p: [password, current] },
      { fn: checks.validateLowerCase, p: [password, policy.lowerCaseRequired] },
      { fn: checks.validateUpperCase, p: [password, policy.upperCaseRequired] },
      { fn: checks.validateNumericChars, p: [password, policy.numericRequired] },
      { fn: checks.validateSpecialChars, p: [password, policy.specialCharRequired] },
      {
        fn: checks.validatePasswordMinLength,
        p: [password, policy.passwordMinLen, isLogin ? PasswordKind.Login : PasswordKind.Trade],
      },
      { fn: checks.validateLoginTradePasswordEquality, p: [password, otherNew || otherCurrent || known] },
      { fn: checks.validateConfirmation, p: [password, confirmation] },
    ];
  }

  /** The result of the first check that fails. */
  firstFault(validations: readonly PasswordValidation[]): PasswordCheckResult {
    for (const { fn, p } of validations) {
      const result = fn(...(p as never[]));
      if (result !== PasswordCheckResult.NoError) return result;
    }
    return PasswordCheckResult.NoError;
  }
}
