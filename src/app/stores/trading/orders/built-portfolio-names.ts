import { Injectable, inject } from '@angular/core';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';

/** What the customer calls the built portfolios that he has ordered: their orders carry only numbers of drafts. */
@Injectable({ providedIn: 'root' })
export class BuiltPortfolioNames {
  private readonly preferenceService = inject(PreferenceService);

  keep(draftId: string, name: string): void {
    this.preferenceService.setStringPref(keyOf(draftId), name);
    this.preferenceService.savePreferences(true);
  }

  /** Empty for what another client has ordered. */
  nameOf(draftId: string): string {
    return this.preferenceService.getPrefAsString(keyOf(draftId));
  }
}

function keyOf(draftId: string): string {
  return `${Preferences.PortfolioBuilderNames}.${draftId}`;
}
