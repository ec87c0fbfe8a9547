/*
 * Draws a cell for two kinds of column: the one with the id "country" shows the flag and name of
 * the largest country, another one the icon and name of the main sector, each followed by its
 * share in brackets. The template calls part() when it is rendered, which reads the profile from
 * the store and leaves the choice of the largest part to mainCountry and mainSector.
 */
import { Component, inject } from '@angular/core';
import { StoreSection } from '@protocol/price/store-records';
import { percentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { StoreProfileDataStore } from '@app/stores/market-data/profiles/store-profile-data-store';
import { BaseCellRendererComponent } from '@app/widget-framework/cells/base-cell-renderer.component';
import { FlagComponent } from '@app/widget-framework/cells/images/flag.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { AdvisoryNames } from '../advisory-names';
import { mainCountry, mainSector } from './main-part';
import { sectorIcon } from './sector-icon';
import { ShariaSymbol } from './sharia-symbol';

/**
 * Both are asked for together whichever column is shown, so the two columns of a row make the same
 * request.
 */
const SECTIONS: readonly StoreSection[] = ['ASSET_BY_COUNTRY', 'ASSET_BY_INDUSTRY'];

/** Where a company earns its money, or in which sector. It is asked for with the first cell that shows it. */
@Component({
  selector: 'app-main-part-cell',
  imports: [FlagComponent, IconComponent],
  template: `
    @if (part(); as part) {
      @if (part.flag) {
        <app-flag [code]="part.flag" />
      }
      @if (part.icon) {
        <app-icon [name]="part.icon + ' icon--small'" />
      }
      <span class="cut">{{ part.name }}</span> <bdi class="num muted">{{ part.weight }}</bdi>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--sp-2);
      align-items: center;
      height: 100%;
    }
  `,
})
export class MainPartCellComponent extends BaseCellRendererComponent<ShariaSymbol> {
  private readonly advisoryNames = inject(AdvisoryNames);
  private readonly storeProfileDataStore = inject(StoreProfileDataStore);
  private readonly texts = injectTexts();

  /** Nothing until the profile is there. */
  protected part() {
    const { row } = this;
    if (!row) return undefined;
    const { byCountry, byIndustry } = this.storeProfileDataStore.products
      .getPatiently([row.exchangeCode, row.symbolCode], SECTIONS)
      .live().allocationData;
    // If both lists are missing the profile counts as not there yet, and the cell stays empty. If
    // just one is missing it is taken as an empty list below, and its column says NA.
    if (!byCountry && !byIndustry) return undefined;
    const isCountry = this.params.colDef?.colId === 'country';
    const main = isCountry ? mainCountry(byCountry ?? []) : mainSector(byIndustry ?? []);
    if (!main) return { name: this.texts.NA, weight: '' };
    const { assetClass: code, percentage } = main;
    const weight = `(${percentText(percentage)})`;
    // The flag wants the code in lower case, so US becomes us, while the name is looked up by the
    // code as it came.
    return isCountry
      ? { name: this.advisoryNames.country(code), flag: code.toLowerCase(), weight }
      : { name: this.advisoryNames.sector(code), icon: sectorIcon(code), weight };
  }
}
