/*
 * Asks for consent to the terms in a dialog until a preference records it. A call of
 * `showTermsAndCondition` first looks at the preference and at `isAsking`, then opens the question
 * and waits for its result. Accepting stores the preference; another answer leads to the default
 * widget. The service is a single instance for the whole application, so all callers share
 * `isAsking`.
 */
import { Injectable, inject } from '@angular/core';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ViewConfigs } from '@app/core/navigation/view-configs.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { SessionEndService } from '@app/core/events/session-end.service';

/** Whoever comes for the first time accepts the terms of built portfolios, or leaves. */
@Injectable({ providedIn: 'root' })
export class PortfolioBuilderTermsGuard {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly navigationService = inject(NavigationService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly texts = injectTexts();
  private readonly viewConfigs = inject(ViewConfigs);
  /**
   * True while the question is open. The layout calls at every finished navigation, and without
   * this each one could put another dialog on top.
   */
  private isAsking = false;

  constructor() {
    // The question is gone with all other windows, and nobody has answered it.
    inject(SessionEndService).loginPageDue.subscribe(() => {
      // If the awaited result never settles, the line after the `await` isn't reached, and nobody
      // would be asked again after the next login.
      this.isAsking = false;
    });
  }

  get isFirstTimeLoggedUser(): boolean {
    return !this.preferenceService.getPrefAsBool(Preferences.PortfolioBuilderTerms);
  }

  /** Who leaves the page without an answer is asked when he comes again. */
  async showTermsAndCondition(): Promise<void> {
    if (!this.isFirstTimeLoggedUser || this.isAsking) return;
    // Set before the `await`, so that a second call in the meantime already turns back at the
    // check above.
    this.isAsking = true;
    const { ACCEPT: btnLabel1, DECLINE: btnLabel2 } = this.texts;
    const options = { isNotice: true, mustAnswer: true };
    const question = { ...this.terms(), btnLabel1, btnLabel2 };
    const answer = await this.dialogRenderService.open('dialogBox', question, 'message', options).result;
    this.isAsking = false;
    // An empty result matches neither branch: nothing is stored, the customer stays where he is,
    // and the next call asks again.
    if (answer === DialogBoxResult.First) {
      this.preferenceService.setBoolPref(Preferences.PortfolioBuilderTerms, true);
      this.preferenceService.savePreferences(true);
    } else if (answer) this.navigationService.navigateToRootView(this.viewConfigs.getDefaultWidget());
  }

  /** Shows again what he has accepted. */
  read(): void {
    this.dialogRenderService.open('dialogBox', { ...this.terms(), btnLabel1: this.texts.CLOSE });
  }

  private terms() {
    return { title: this.texts.TERMS_AND_CONDITIONS, content: this.texts.BUILDER_TERMS };
  }
}
