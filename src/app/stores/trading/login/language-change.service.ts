import { Injectable, inject } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeBackends } from '@app/constants/connections';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { CacheService } from '@app/core/cache/cache.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { AuthService } from '@app/core/session/auth.service';
import { TradeService } from '@app/core/trade/trade.service';
import { DataStoreUtilService } from '@app/stores/market-data/data-store-util.service';

/** Changes the language of a logged-in user, who has to log in again: the back ends speak one language a session. */
@Injectable({ providedIn: 'root' })
export class LanguageChange {
  private readonly authService = inject(AuthService);
  private readonly cacheService = inject(CacheService);
  private readonly dataStoreUtilService = inject(DataStoreUtilService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly localizationService = inject(LocalizationService);
  private readonly texts = injectTexts();
  private readonly notificationService = inject(NotificationService);
  private readonly tradeService = inject(TradeService);

  async changeLanguage(code: string): Promise<void> {
    const { activeLanguageCode, contentDisplayFlag } = this.localizationService;
    if (code === activeLanguageCode || !(await this.isConfirmed())) return;
    this.tradeService.sendToTrade(TradeRequests.SaveLanguagePreferences, TradeBackends.TRS, code, contentDisplayFlag);
    this.localizationService.changeLangFromPref(code);
    this.notificationService.notify(NotificationTypes.LanguageChange, code);
    this.dataStoreUtilService.clearOnLanguageChange();
    for (const token of [CacheKeys.priceMetaVer, CacheKeys.priceSysVer]) {
      await this.cacheService.put({ token, data: '' });
    }
    await this.authService.logOut();
  }

  private isConfirmed(): Promise<boolean> {
    const { WARNING, LANG_CHANGE_LOGOUT_WARNING, LOGOUT, BTN_CANCEL } = this.texts;
    const buttons = { btnLabel1: LOGOUT, btnLabel2: BTN_CANCEL };
    return this.dialogRenderService.ask({ title: WARNING, content: LANG_CHANGE_LOGOUT_WARNING, ...buttons });
  }
}
