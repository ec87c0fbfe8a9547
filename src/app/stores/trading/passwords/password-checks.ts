/** What is wrong with a new password; the first fault that is found is the one to tell. */
export enum PasswordCheckResult {
  NoError,
  PolicyNotLoaded,
  EmptyField,
  EqualToUsername,
  EqualToOldPassword,
  NoLowerCase,
  NoUpperCase,
  NoNumber,
  NoSpecialCharacter,
  LoginPasswordTooShort,
  TradingPasswordTooShort,
  EqualToOtherPassword,
  ConfirmationDiffers,
}

export enum PasswordKind {
  Login = 1,
  Trade = 2,
}

const { NoError } = PasswordCheckResult;
/** Neither letter, digit nor blank. */
const SPECIAL = /[^\p{L}\p{M}\p{N}\s]/u;
/** What every keyboard writes: with the digits of an Arabic one, a password can't be typed on most others. */
const LOWER_CASE = /[a-z]/;
const UPPER_CASE = /[A-Z]/;
const DIGIT = /[0-9]/;

function check(isRight: boolean, fault: PasswordCheckResult): PasswordCheckResult {
  return isRight ? NoError : fault;
}

export function validatePasswordPloicyLoading(isLoaded: boolean): PasswordCheckResult {
  return check(isLoaded, PasswordCheckResult.PolicyNotLoaded);
}

export function validateEmptyField(text: string): PasswordCheckResult {
  return check(text !== '', PasswordCheckResult.EmptyField);
}

export function validateEqualToUsername(password: string, userName = ''): PasswordCheckResult {
  const isSame = userName !== '' && password.toLowerCase() === userName.toLowerCase();
  return check(!isSame, PasswordCheckResult.EqualToUsername);
}

export function validateNewPasswordEqualToOldPassword(password: string, current: string): PasswordCheckResult {
  return check(password !== current, PasswordCheckResult.EqualToOldPassword);
}

export function validateLowerCase(password: string, isRequired = false): PasswordCheckResult {
  return check(!isRequired || LOWER_CASE.test(password), PasswordCheckResult.NoLowerCase);
}

export function validateUpperCase(password: string, isRequired = false): PasswordCheckResult {
  return check(!isRequired || UPPER_CASE.test(password), PasswordCheckResult.NoUpperCase);
}

export function validateNumericChars(password: string, isRequired = false): PasswordCheckResult {
  return check(!isRequired || DIGIT.test(password), PasswordCheckResult.NoNumber);
}

export function validateSpecialChars(password: string, isRequired = false): PasswordCheckResult {
  return check(!isRequired || SPECIAL.test(password), PasswordCheckResult.NoSpecialCharacter);
}

export function validatePasswordMinLength(password: string, least = 0, kind = PasswordKind.Login): PasswordCheckResult {
  const { LoginPasswordTooShort, TradingPasswordTooShort } = PasswordCheckResult;
  return check(password.length >= least, kind === PasswordKind.Login ? LoginPasswordTooShort : TradingPasswordTooShort);
}

/** Who learns one password must not know the other. */
export function validateLoginTradePasswordEquality(password: string, other = ''): PasswordCheckResult {
  return check(other === '' || password !== other, PasswordCheckResult.EqualToOtherPassword);
}

export function validateConfirmation(password: string, confirmation: string): PasswordCheckResult {
  return check(password === confirmation, PasswordCheckResult.ConfirmationDiffers);
}
