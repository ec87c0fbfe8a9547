import { Injectable, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { NavigationService } from '@app/core/navigation/navigation.service';

/** Opens the screens on which lists are made, named and ordered: in windows, on phones as pages. */
@Injectable({ providedIn: 'root' })
export class ListWindows {
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly navigationService = inject(NavigationService);

  /** The watchlist of the area shows the new list. */
  openNew(outletId?: string): void {
    this.open(WidgetTypes.CreateNewWatchlist, { mainTitle: 'NEW_WATCHLIST', outletId });
  }

  openManagement(): void {
    this.open(WidgetTypes.ManageWatchlists, { mainTitle: 'MANAGE_WATCHLISTS' });
  }

  /** How the list of the area is shown, with the way to the others. */
  openPreferences(outletId?: string): void {
    this.dialogRenderService.open('watchlistPreferences', { outletId }, 'panel');
  }

  private open(view: WidgetTypes, data: { readonly mainTitle: string; readonly outletId?: string }): void {
    if (this.deviceInformationService.isMobileDevice) void this.navigationService.navigateToChildView(view);
    else this.dialogRenderService.open(view, data, 'panel');
  }
}
