/*
 * Turns the actions of a holding into entries of an options sheet, with its details put first.
 * When there are no actions, the sheet is skipped and the details open directly.
 */
import { Injectable, inject } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { OptionsSheet } from '@app/widget-framework/options-sheet/options-sheet.service';
import { DetailsOptions, HoldingActions, HoldingMenuItem } from './holding-actions';

/** What a finger on a holding opens. A pointer has the menu of its row. */
@Injectable({ providedIn: 'root' })
export class HoldingSheet {
  private readonly actions = inject(HoldingActions);
  private readonly optionsSheet = inject(OptionsSheet);
  private readonly texts = injectTexts();

  /** Its details, and with them all that can be done; alone they open at once. */
  async open(row: HoldingRow, options?: DetailsOptions): Promise<void> {
    // Shared by the direct way and the first entry, so both pass the same row and options. The
    // result isn't awaited.
    const showDetails = () => void this.actions.openPortfolioDetails(row, options);
    const items = this.actions.itemsFor(row);
    if (!items.length) {
      showDetails();
      return;
    }
    const details: MenuEntry = { name: this.texts.DETAIL_VIEW, icon: 'uni-info', action: showDetails };
    // Two actions make a sheet of three entries.
    const entries = [details, ...items.map(item => this.entryOf(item, row))];
    await this.optionsSheet.open(row.displaySymbol, entries);
  }

  private entryOf({ id, lanKey, iconClass, cssClass = '' }: HoldingMenuItem, row: HoldingRow): MenuEntry {
    const entry = { name: this.texts[lanKey] ?? '', icon: iconClass, cssClasses: [cssClass] };
    // This entry gets a submenu in place of an action, so choosing it doesn't reach `run` from
    // here.
    if (id === 'AddToWatchlist') return { ...entry, subMenu: this.actions.getSubmenuItems(row) };
    return {
      ...entry,
      // The row is the one given to `open`, even if newer data has arrived since.
      action: () => {
        this.actions.run(id, row);
      },
    };
  }
}
