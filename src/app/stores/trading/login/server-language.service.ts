import { Injectable, inject } from '@angular/core';
import { textOf } from '@protocol/json';
import { TradeRequests } from '@protocol/trade/requests';
import { UserState } from '@auth/user-state';
import { TradeBackends } from '@app/constants/connections';
import { DEFAULT_CONTENT_DISPLAY, LocalizationService } from '@app/core/localization/localization.service';
import { TradeResponse } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { DataStoreUtilService } from '../../market-data/data-store-util.service';

/** Brings the user's language on the server and the one on this page together. */
@Injectable({ providedIn: 'root' })
export class ServerLanguage {
  private readonly dataStoreUtilService = inject(DataStoreUtilService);
  private readonly localizationService = inject(LocalizationService);
  private readonly tradeService = inject(TradeService);
  private readonly userState = UserState.getInstance();

  /** A language that was chosen on the login page wins and is saved; else the server's is taken. */
  updatePrefLanguage({ data }: Pick<TradeResponse, 'data'>): void {
    if (!this.userState.loadLanguageFromServer) return;
    const { activeLanguageCode, availableLanguages, overrideServerLanguage } = this.localizationService;
    const language = textOf(data['languagePreference']).toUpperCase();
    const contentDisplayFlag = textOf(data['contentDisplayFlag']);
    this.localizationService.contentDisplayFlag = contentDisplayFlag || DEFAULT_CONTENT_DISPLAY;
    if (!availableLanguages.includes(language) || language === activeLanguageCode) return;
    if (overrideServerLanguage) {
      this.tradeService.sendToTrade(
        TradeRequests.SaveLanguagePreferences,
        TradeBackends.TRS,
        activeLanguageCode,
        contentDisplayFlag,
      );
    } else {
      this.localizationService.changeLangFromPref(language);
      this.dataStoreUtilService.clearOnLanguageChange();
      // The names of his accounts came with the login's answer, in the language of the login page.
      this.tradeService.sendToTrade(TradeRequests.PortfolioHeaders, TradeBackends.TRS);
    }
  }
}
