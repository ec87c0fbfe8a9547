import { Injectable, inject } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { DetailsOptions, HoldingActions, HoldingMenuItem } from './holding-actions';

/** What a finger on a holding opens. A pointer has the menu of its row. */
@Injectable({ providedIn: 'root' })
export class HoldingSheet {
  private readonly actions = inject(HoldingActions);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly texts = injectTexts();

  get isForFingers(): boolean {
    return this.deviceInformationService.isMobileDevice || this.deviceInformationService.isTabletDevice;
  }

  /** Its details, and with them all that can be done; alone they open at once. */
  async open(row: HoldingRow, options?: DetailsOptions): Promise<void> {
    const showDetails = () => void this.actions.openPortfolioDetails(row, options);
    const items = this.actions.itemsFor(row);
    if (!items.length) {
      showDetails();
      return;
    }
    const { OptionsSheetComponent } = await import('@app/widget-framework/options-sheet/options-sheet.component');
    const details: MenuEntry = { name: this.texts.DETAIL_VIEW, icon: 'uni-info', action: showDetails };
    const entries = [details, ...items.map(item => this.entryOf(item, row))];
    this.dialogRenderService.open(OptionsSheetComponent, { title: row.displaySymbol, entries }, 'options');
  }

  private entryOf({ id, lanKey, iconClass, cssClass = '' }: HoldingMenuItem, row: HoldingRow): MenuEntry {
    const entry = { name: this.texts[lanKey] ?? '', icon: iconClass, cssClasses: [cssClass] };
    if (id === 'AddToWatchlist') return { ...entry, subMenu: this.actions.getSubmenuItems(row) };
    return {
      ...entry,
      action: () => {
        this.actions.run(id, row);
      },
    };
  }
}
