import { PasswordPolicyRecord } from '@protocol/trade/user-record';
import { TranslationKey, Translations } from '@app/core/localization/translations';
import {
  PasswordCheckResult,
  PasswordKind,
  validateLowerCase,
  validateNumericChars,
  validatePasswordMinLength,
  validateSpecialChars,
  validateUpperCase,
} from './password-checks';

/** One rule of a password policy, as the user reads it while he types. */
export interface PasswordCriterion {
  readonly displayText: string;
  readonly isCriteriaMet: boolean;
}

/** The rules that the policy asks for, in the order in which they are shown, judged by what has been typed. */
export function passwordCriteria(
  policy: PasswordPolicyRecord | undefined,
  password: string,
  kind: PasswordKind,
  texts: Translations,
): readonly PasswordCriterion[] {
  const {
    passwordMinLen = 0,
    upperCaseRequired,
    lowerCaseRequired,
    numericRequired,
    specialCharRequired,
  } = policy ?? {};
  const minimum = texts.PASSWORD_POLICY_MINIMUM_CHAR.replace('|MinimumLength|', String(passwordMinLen));
  const rules: readonly [isAsked: unknown, text: string, result: PasswordCheckResult][] = [
    [passwordMinLen, minimum, validatePasswordMinLength(password, passwordMinLen, kind)],
    [upperCaseRequired, texts.PASSWORD_POLICY_UPPER_CASE_CHAR, validateUpperCase(password, true)],
    [lowerCaseRequired, texts.PASSWORD_POLICY_LOWER_CASE_CHAR, validateLowerCase(password, true)],
    [numericRequired, texts.PASSWORD_POLICY_NUMBER_CHAR, validateNumericChars(password, true)],
    [specialCharRequired, texts.PASSWORD_POLICY_SPECIAL_CHAR, validateSpecialChars(password, true)],
  ];
  return rules
    .filter(([isAsked]) => isAsked)
    .map(([, displayText, result]) => ({ displayText, isCriteriaMet: result === PasswordCheckResult.NoError }));
}

/** What the user reads of a check that has failed. */
export const passwordFaultTexts: Readonly<Record<PasswordCheckResult, TranslationKey | null>> = {
  [PasswordCheckResult.NoError]: null,
  [PasswordCheckResult.PolicyNotLoaded]: 'PASSWORD_POLICY_NOT_LOADED',
  [PasswordCheckResult.EmptyField]: 'PASSWORD_FIELD_EMPTY',
  [PasswordCheckResult.EqualToUsername]: 'PASSWORD_EQUALS_USER_NAME',
  [PasswordCheckResult.EqualToOldPassword]: 'PASSWORD_EQUALS_CURRENT',
  [PasswordCheckResult.NoLowerCase]: 'PASSWORD_POLICY_LOWER_CASE_CHAR',
  [PasswordCheckResult.NoUpperCase]: 'PASSWORD_POLICY_UPPER_CASE_CHAR',
  [PasswordCheckResult.NoNumber]: 'PASSWORD_POLICY_NUMBER_CHAR',
  [PasswordCheckResult.NoSpecialCharacter]: 'PASSWORD_POLICY_SPECIAL_CHAR',
  [PasswordCheckResult.LoginPasswordTooShort]: 'LOGIN_PASSWORD_TOO_SHORT',
  [PasswordCheckResult.TradingPasswordTooShort]: 'TRADING_PASSWORD_TOO_SHORT',
  [PasswordCheckResult.EqualToOtherPassword]: 'LOGIN_TRADING_PASSWORDS_EQUAL',
  [PasswordCheckResult.ConfirmationDiffers]: 'PASSWORD_CONFIRMATION_DIFFERS',
};
