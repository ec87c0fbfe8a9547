import { Injectable, inject } from '@angular/core';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ViewConfigs } from '@app/core/navigation/view-configs.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';

/** Whoever comes for the first time accepts the terms of built portfolios, or leaves. */
@Injectable({ providedIn: 'root' })
export class PortfolioBuilderTermsGuard {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly navigationService = inject(NavigationService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly texts = injectTexts();
  private readonly viewConfigs = inject(ViewConfigs);
  private isAsking = false;

  get isFirstTimeLoggedUser(): boolean {
    return !this.preferenceService.getPrefAsBool(Preferences.PortfolioBuilderTerms);
  }

  async showTermsAndCondition(): Promise<void> {
    if (!this.isFirstTimeLoggedUser || this.isAsking) return;
    this.isAsking = true;
    const { TERMS_AND_CONDITIONS: title, BUILDER_TERMS: content, ACCEPT, DECLINE } = this.texts;
    const terms = { title, content, btnLabel1: ACCEPT, btnLabel2: DECLINE };
    const isAccepted = await this.dialogRenderService.ask(terms, 'message', { isNotice: true, mustAnswer: true });
    this.isAsking = false;
    if (!isAccepted) {
      this.navigationService.navigateToRootView(this.viewConfigs.getDefaultWidget());
      return;
    }
    this.preferenceService.setBoolPref(Preferences.PortfolioBuilderTerms, true);
    this.preferenceService.savePreferences(true);
  }
}
