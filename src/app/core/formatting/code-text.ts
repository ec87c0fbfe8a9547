import type { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import type { Translations } from '@app/core/localization/translations';
import { KeyPart, getLocalizationKeySuffix } from './keys';

/** A code without a text stands for itself. */
export function codeText(prefix: LocalizationKeyPrefix, code: KeyPart, language: Translations): string {
  return language[`${prefix}${getLocalizationKeySuffix(code)}`] ?? String(code ?? '');
}
