import { TranslationKey } from '@app/core/localization/translations';
import { PasswordKind } from '@app/stores/trading/passwords/password-checks';

/** The fields by their numbers. */
export enum PasswordBox {
  CurrentLogin = 1,
  NewLogin = 2,
  ConfirmLogin = 3,
  CurrentTrading = 4,
  NewTrading = 5,
  ConfirmTrading = 6,
}

export interface PasswordSection {
  readonly kind: PasswordKind;
  readonly title: TranslationKey;
  readonly current: PasswordBox;
  readonly fresh: PasswordBox;
  readonly confirmation: PasswordBox;
}

export const loginSection: PasswordSection = {
  kind: PasswordKind.Login,
  title: 'LOGIN_PASSWORD',
  current: PasswordBox.CurrentLogin,
  fresh: PasswordBox.NewLogin,
  confirmation: PasswordBox.ConfirmLogin,
};

export const tradingSection: PasswordSection = {
  kind: PasswordKind.Trade,
  title: 'TRADING_PASSWORD',
  current: PasswordBox.CurrentTrading,
  fresh: PasswordBox.NewTrading,
  confirmation: PasswordBox.ConfirmTrading,
};

/** The boxes of a section with their labels, from top to bottom. */
export function boxesOf({ current, fresh, confirmation }: PasswordSection) {
  return [
    { box: current, label: 'CURRENT_PASSWORD', autocomplete: 'current-password' },
    { box: fresh, label: 'NEW_PASSWORD', autocomplete: 'new-password' },
    { box: confirmation, label: 'CONFIRM_PASSWORD', autocomplete: 'new-password' },
  ] as const;
}
