/*
 * Draws how a product's money is spread in one respect, such as country or sector. The allocation
 * type selects three things: the title, the entries of the profile and the list in which their
 * codes are looked up. Title and shares are computed, so a change of type or product renews them.
 */
import { Component, computed, inject, input } from '@angular/core';
import { StoreMasterDataType } from '@app/constants/investment-store';
import { percentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { AllocationType, StoreProfileEntity } from '@app/stores/market-data/profiles/store-profile-entity';
import { Share, SharesComponent } from '@app/widget-framework/charts/shares.component';

/**
 * The type check demands an entry for each AllocationType, so a type added there fails to compile
 * until it has a title here.
 */
const titles = {
  byClass: 'AST_CLS',
  byCountry: 'COUNTRY',
  byIndustry: 'SECTOR',
  byRegion: 'REGION',
} as const satisfies Readonly<Record<AllocationType, TranslationKey>>;

/** How the money of a product is spread, in one respect. */
@Component({
  selector: 'app-store-profile-chart-widget',
  imports: [SharesComponent],
  template: `
    <h3>{{ name() }}</h3>
    <app-shares [shares]="shares()" [name]="name()" />
  `,
  styles: `
    h3 {
      margin: 0 0 var(--sp-2);
      font-weight: var(--fw-strong);
    }
    app-shares {
      height: 150px;
    }
  `,
})
export class StoreProfileChartWidgetComponent {
  readonly allocationType = input.required<AllocationType>();
  readonly storeObj = input.required<StoreProfileEntity>();

  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly texts = injectTexts();

  protected readonly name = computed(() => this.texts[titles[this.allocationType()]]);
  protected readonly shares = computed((): readonly Share[] => {
    // A product without entries of this type gives an empty list, so the chart gets no shares
    // instead of undefined.
    const entries = this.storeObj().live().allocationData[this.allocationType()] ?? [];
    return entries.map(({ assetClass, percentage }) => ({
      label: this.describe(assetClass),
      value: percentage,
      text: percentText(percentage),
    }));
  });

  /**
   * Puts the code of an entry into words. Regions have their own list in PriceMasterDataStore, and
   * a code not found there is shown as it is.
   */
  private describe(code: string): string {
    const { assetClasses, countries, gicsL1 } = StoreMasterDataType;
    const type = this.allocationType();
    if (type === 'byRegion') {
      return this.priceMasterDataStore.getRegionMeta().find(({ id }) => id === code)?.description ?? code;
    }
    // Regions have been dealt with above, which leaves exactly these three types as keys; without
    // that early return, kinds[type] would not compile.
    const kinds = { byClass: assetClasses, byCountry: countries, byIndustry: gicsL1 };
    return this.priceHelperService.getDisplayDescription(code, kinds[type]);
  }
}
