/** "YYYYMMDD" with hyphens; undefined where a part is missing. */
export function listingDate(ipoDate = ''): string | undefined {
  const [, year, month, day] = /^(\d{4})(\d{2})(\d{2})$/.exec(ipoDate) ?? [];
  return year && month && day ? `${year}-${month}-${day}` : undefined;
}

/** The full name of a month that counts from 1; empty for none. */
export function monthName(month: number | undefined, languageCode: string): string {
  if (!month || month < 1 || month > 12) return '';
  const names = new Intl.DateTimeFormat(languageCode.toLowerCase(), { month: 'long', timeZone: 'UTC' });
  return names.format(Date.UTC(2000, month - 1, 1));
}

/** The address as back ends send it may lead anywhere: only pages of the web become links. */
export function webAddress(address: string): string {
  return /^https?:\/\//i.test(address) ? address : '';
}
