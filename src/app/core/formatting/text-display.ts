import { GroupBankLoginMode } from '@protocol/services/redirector';

/** The items whose field, or which themselves, contain the query. */
export function wildCardSearch<T>(
  items: readonly T[],
  query: string,
  field?: keyof T,
  caseSensitive = false,
): readonly T[] {
  if (!query) return items;
  const fold = (value: unknown) => (caseSensitive ? String(value) : String(value).toLowerCase());
  const wanted = fold(query);
  return items.filter(item => {
    const value: unknown = field === undefined ? item : item[field];
    return value !== undefined && value !== null && value !== '' && fold(value).includes(wanted);
  });
}

/** Letters and digits of any script. */
export function removeSpecialChars(text: string): string {
  return text.replace(/[^\p{L}\p{M}\p{N}]/gu, '');
}

/** What the user is asked when he leaves for his bank; null for a partner that has no text. */
export function labelForIntegration(text: string, integrationType: string | null): string | null {
  const names: readonly (string | null)[] = [
    'TRNL2KVR' satisfies keyof typeof GroupBankLoginMode,
    GroupBankLoginMode.TRNL2KVR,
  ];
  return names.includes(integrationType) ? text.replaceAll('|CUSTOMIZATION|', 'Tarnel') : null;
}
