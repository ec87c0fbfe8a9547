import { Injectable, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { WatchlistKind } from '@app/constants/watchlists';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { NavigationService } from '@app/core/navigation/navigation.service';

interface WindowFrame {
  readonly mainTitle: string;
  readonly outletId?: string | undefined;
}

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

  openNewForBonds(): void {
    const selectedWLType = WatchlistKind.FixedIncome;
    this.open(WidgetTypes.CreateNewWatchlist, { mainTitle: 'NEW_WATCHLIST' }, { selectedWLType });
  }

  openManagement(): void {
    this.open(WidgetTypes.ManageWatchlists, { mainTitle: 'MANAGE_WATCHLISTS' });
  }

  /** How the list of the area is shown, with the way to the others. */
  openPreferences(outletId?: string): void {
    this.dialogRenderService.open('watchlistPreferences', { outletId }, 'panel');
  }

  /** On phones the name of the page stands above it, and it has no area. */
  private open(view: WidgetTypes, frame: WindowFrame, choices = {}): void {
    if (this.deviceInformationService.isMobileDevice) void this.navigationService.navigateToChildView(view, choices);
    else this.dialogRenderService.open(view, { ...frame, ...choices }, 'panel');
  }
}
