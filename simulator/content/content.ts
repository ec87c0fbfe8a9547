/*
 * Builds the whole content side once for an environment and ties its parts together. Order
 * matters: the advisories need the company figures, and the reports need the advisories. All parts
 * start from the same moment, now, and the archive stays live when keepWriting goes on adding to
 * it.
 */
import type { Environment } from '../server/environment';
import { AdvisoryDesk } from './advisories';
import { AlertBook } from './alerts/alert-book';
import { seedAlerts } from './alerts/seed-alerts';
import { CompanyBook } from './company-figures';
import { createNewsArchive, keepWriting, NewsArchive } from './news-archive';
import { PreferenceStore } from './preferences/preference-store';
import { seedPreferences } from './preferences/seed-preferences';
import { createResearchReports, ResearchReport } from './research-reports';

/** What the price side tells beside prices, and what it keeps for its customers. */
export interface Content {
  readonly companies: CompanyBook;
  readonly advisories: AdvisoryDesk;
  readonly archive: NewsArchive;
  readonly reports: readonly ResearchReport[];
  readonly preferences: PreferenceStore;
  readonly alerts: AlertBook;
}

/** The start data of an environment, replaced by what its customers saved before. */
export function createContent({ clock, market, state, isTerse }: Environment): Content {
  const now = clock.now();
  const companies = new CompanyBook(market);
  const advisories = new AdvisoryDesk(market, companies, now);
  const preferences = new PreferenceStore();
  // Seeds go in before the store is handed to state. PreferenceStore.restore empties the store
  // first, so saved data replaces the seeds whole, whereas seeding after a restore would save over
  // a customer's own watchList.
  seedPreferences(preferences);
  state.add('preferences', preferences);
  const alerts = new AlertBook(clock);
  seedAlerts(alerts, market, now);
  state.add('alerts', alerts);
  const archive = createNewsArchive(market, now);
  if (isTerse) keepWriting(archive, market, clock);
  return {
    companies,
    advisories,
    preferences,
    alerts,
    archive,
    reports: createResearchReports(market, advisories, now),
  };
}
