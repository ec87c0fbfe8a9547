/*
 * Decides from the device how one article is shown and hands it over together with its list. A
 * phone gets the data through the route data service and then a child view; other devices get the
 * same data as the input of a dialog.
 */
import { Injectable, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { DynamicRouterDataService } from '@app/core/navigation/dynamic-router-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { NewsAnnouncementEntity } from '@app/stores/market-data/news/news-announcement-entity';

/** Opens news and announcements to be read: in a window, on phones as a page. */
@Injectable({ providedIn: 'root' })
export class Articles {
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly dynamicRouterDataService = inject(DynamicRouterDataService);
  private readonly navigationService = inject(NavigationService);
  private readonly texts = injectTexts();

  /** `contentList` has those to which the reader can go on. */
  open(content: NewsAnnouncementEntity, contentList: readonly NewsAnnouncementEntity[]): void {
    // Whatever is not of type 'ANNS' is titled as news.
    const mainTitle = content.type === 'ANNS' ? 'ANN_DETAILS' : 'NEWS_DETAILS';
    const data = { content, contentList, isPopup: true };
    if (this.deviceInformationService.isMobileDevice) {
      // Set before navigating, so that the data is in place by the time the view is created.
      this.dynamicRouterDataService.routeData = { ...data, childPath: 'live-content-details' };
      // The child view is given the finished text, the dialog below the key of it.
      const headerTitle = this.texts[mainTitle];
      // Not awaited: open returns without waiting for the navigation.
      void this.navigationService.navigateToChildView(WidgetTypes.LiveContentDetail, { headerTitle });
    } else this.dialogRenderService.open(WidgetTypes.LiveContentDetail, { ...data, mainTitle }, 'article');
  }
}
