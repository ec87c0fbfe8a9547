/*
 * Shows the notice about bonds in a dialog, as a first announcement or as a reminder. The kind is
 * fixed by the dialog data on creation, while message and content are computed from the campaign
 * in the user's data store and follow it when it changes. The content is split into text and
 * video, and `isVideoMode` turns true once the customer wants to learn more.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import {
  MAT_DIALOG_DATA,
  MatDialogActions,
  MatDialogContent,
  MatDialogRef,
  MatDialogTitle,
} from '@angular/material/dialog';
import { WidgetTypes } from '@app/config/views/widget-types';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ProductNotice } from '@app/stores/trading/user/service-campaign-entity';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { splitCampaign } from './campaign-markup';

/** Tells a customer of bonds and sukuk: at first what they are, later that they are still there. */
@Component({
  selector: 'app-bond-service-campaign',
  imports: [IconButtonComponent, MatButton, MatDialogActions, MatDialogContent, MatDialogTitle],
  templateUrl: './bond-service-campaign.component.html',
  styleUrl: './bond-service-campaign.component.scss',
})
export class BondServiceCampaignComponent {
  private readonly dialogRef = inject<MatDialogRef<BondServiceCampaignComponent>>(MatDialogRef);
  private readonly navigationService = inject(NavigationService);
  private readonly campaign = inject(TradeUserDataStore).newAssetClassServiceCampaignEntity;
  protected readonly texts = injectTexts();

  /**
   * Any other type, or none, counts as the first notice. The dialog has to be opened with a data
   * object, since reading from null would throw here.
   */
  protected readonly isReminder =
    inject<{ readonly requestType?: ProductNotice }>(MAT_DIALOG_DATA).requestType === ProductNotice.Reminder;
  protected readonly isVideoMode = signal(false);
  protected readonly message = computed(() => this.campaign.live().serviceCampaignMessage);
  /**
   * The markup is parsed again only when the campaign changes. Without a video in it, `video` is
   * empty.
   */
  protected readonly content = computed(() => splitCampaign(this.campaign.live().serviceCampaignAgreement));

  /** Whoever has opened it plans the next time. */
  protected onRemindClick(): void {
    this.dialogRef.close();
  }

  protected onInvestClick(): void {
    // Closed first, so that the dialog doesn't lie over the view that opens.
    this.dialogRef.close();
    this.navigationService.navigateToRootView(WidgetTypes.FixedIncome);
  }

  protected onClickLearnMore(): void {
    this.isVideoMode.set(true);
  }
}
