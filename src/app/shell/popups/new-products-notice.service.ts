/*
 * Opens the bond notice if a row of conditions holds, and returns without a word at the first that
 * fails. What is at hand is checked first, then the campaign service is asked whether the notice
 * is due and whether this showing is a reminder. The next reminder is arranged after the dialog
 * has given its result, so a caller who awaits the promise goes on only then.
 */
import { Injectable, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InvestmentKind } from '@app/constants/investment-store';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { StoreNewFeatureService } from '@app/core/investment-store/store-new-feature.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';
import { ProductNotice } from '@app/stores/trading/user/service-campaign-entity';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

/** Tells a customer after his login that the store has bonds now, and again some weeks later unless he has bought any. */
@Injectable({ providedIn: 'root' })
export class NewProductsNotice {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly notice = inject(TradeUserDataStore).newAssetClassServiceCampaignEntity;
  private readonly storeMenu = inject(StoreMenu);
  private readonly storeNewFeatureService = inject(StoreNewFeatureService);
  private readonly viewLoaders = inject(VIEW_LOADERS);

  /** Resolves when he has read it. */
  async showIfDue(): Promise<void> {
    const isOffered = this.notice.dataLoaded && this.storeMenu.isOffered(WidgetTypes.FixedIncome);
    // The loaders may come without this view, so its key is looked up before anything is asked or
    // opened.
    if (!isOffered || !('bondCampaign' in this.viewLoaders)) return;
    if (!(await this.storeNewFeatureService.isCampaignDue(InvestmentKind.FIXED_INCOME))) return;
    const isReminder = await this.storeNewFeatureService.isReminder();
    // A reminder replaces the request type that the campaign entity carries; a first showing uses
    // it as it is.
    const requestType = isReminder ? ProductNotice.Reminder : this.notice.requestType;
    await this.dialogRenderService.open('bondCampaign', { requestType }, 'message', { isNotice: true }).result;
    // Must stay behind the awaited result: put before it, the notice would count as shown while it
    // is still open.
    await this.storeNewFeatureService.remindLater();
  }
}
