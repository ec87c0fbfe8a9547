import { InjectionToken } from '@angular/core';
import { setupSessionQuery } from '@protocol/services/partner-payment';
import { redirectorQuery, singleSignOnQuery } from '@protocol/services/redirector';

/** What a partner's address has brought along, under the names of the query. */
export type EntryValues = Partial<
  Record<(typeof singleSignOnQuery | typeof redirectorQuery)[number] | typeof setupSessionQuery, string>
>;

/** The first script of the page has taken these out of the address. Whoever starts the login takes them from here. */
export const ENTRY_VALUES = new InjectionToken<EntryValues>('entry values', {
  providedIn: 'root',
  factory: () => (globalThis as { veltaEntry?: EntryValues }).veltaEntry ?? {},
});
