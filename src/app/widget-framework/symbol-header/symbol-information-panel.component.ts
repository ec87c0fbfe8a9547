import { Component, computed, inject, input } from '@angular/core';
import { StoreMasterDataType } from '@app/constants/investment-store';
import { ConfigService } from '@app/core/configuration/config.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { CountryCodePipe } from '@app/stores/formatting/symbol-pipes';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { FactComponent } from '../fact/fact.component';
import { FlagComponent } from '../cells/images/flag.component';

/** How a back end writes that a symbol has no such code. */
const NO_CODE = 'null';

/** What a symbol is: where it belongs, in what steps it trades, and its codes. */
@Component({
  selector: 'app-symbol-information-panel',
  imports: [CountryCodePipe, FactComponent, FlagComponent],
  templateUrl: './symbol-information-panel.component.html',
  styles: `
    .is-phone {
      margin-inline: var(--sp-1);
    }
  `,
})
export class SymbolInformationPanelComponent {
  readonly stockObj = input.required<StockEntity>();

  private readonly configService = inject(ConfigService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  protected readonly priceHelperService = inject(PriceHelperService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  protected readonly texts = injectTexts();

  protected readonly country = computed(() => {
    const { country } = this.stockObj().live();
    return isKnownText(country) ? this.priceHelperService.getCountryName(country) : '';
  });
  protected readonly sector = computed(() => {
    const { exchangeCode, sectorCode } = this.stockObj().live();
    const ofExchange = this.priceMasterDataStore.getSectors(exchangeCode).find(({ id }) => String(id) === sectorCode);
    return (
      ofExchange?.description ?? this.priceHelperService.getDisplayDescription(sectorCode, StoreMasterDataType.gicsL1)
    );
  });
  protected readonly classification = computed(() =>
    this.priceHelperService.getDisplayDescription(this.stockObj().live().assetClass, StoreMasterDataType.assetClasses),
  );
  protected readonly subClass = computed(() => this.priceHelperService.getKindName(this.stockObj().live()));
  protected readonly figi = computed(() => {
    const { figi } = this.stockObj().live();
    return isKnownText(figi) && figi !== NO_CODE ? figi : undefined;
  });
  /** The public page of the code; an institution may have none. */
  protected readonly figiAddress = computed(() => {
    const lookup = this.configService.configObj.customisationConfigs?.figiLookupUrl;
    const figi = this.figi();
    return lookup && figi && `${lookup.replace(/\/?$/, '/')}id/${encodeURIComponent(figi)}`;
  });

  protected get isPhone(): boolean {
    return this.deviceInformationService.isMobileDevice;
  }
}
