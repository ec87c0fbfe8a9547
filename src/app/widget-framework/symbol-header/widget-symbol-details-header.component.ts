import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ImageSize } from '@protocol/codes/market-data';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { assetClassArr } from '@app/core/formatting/instrument-type';
import { FormatNumberFilterPipe } from '@app/core/formatting/number-pipes';
import { NO_NUMBER, formatSigned, signedPercentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { FormatBidOfferPipe } from '@app/stores/formatting/price-pipes';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { CompanyLogoComponent } from '../cells/images/company-logo.component';
import { FlagComponent } from '../cells/images/flag.component';
import { SymbolIconsComponent } from '../cells/symbols/symbol-icons.component';
import { IconComponent } from '../icon/icon.component';
import { DelayedChipComponent } from '../price-age/delayed-chip.component';
import { WidgetSymbolSearchComponent } from '../symbol-search-field/widget-symbol-search.component';
import { WidgetLibraryService } from '../workspace/widget-library.service';
import { pairFlags } from './pair-flags';
import { priceFlash } from './price-flash';
import { tradingSignal } from './trading-signal';

const { Index, Stock, PreferredStock, TradedProducts, Rights, Warrants } = InstrumentTypeKey;
/** What the full tickets search among. */
export const allButIndices = Object.values(InstrumentTypeKey).filter(type => type !== Index);
const usualTypes: readonly InstrumentTypeKey[] = [Stock, PreferredStock, TradedProducts, Rights, Warrants];
const WITHOUT_OFFERS: ReadonlySet<number> = new Set([AssetClassTypes.Index, AssetClassTypes.MutualFund]);

/**
 * The symbol that a quote or an order ticket works on. It shows an entity that its host subscribes:
 * `<app-widget-symbol-details-header [stockObj]="stock" [widgetId]="widgetId" />`.
 */
@Component({
  selector: 'app-widget-symbol-details-header',
  imports: [
    CompanyLogoComponent,
    DelayedChipComponent,
    FlagComponent,
    FormatBidOfferPipe,
    FormatNumberFilterPipe,
    IconComponent,
    MatMenuModule,
    NgTemplateOutlet,
    SymbolIconsComponent,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './widget-symbol-details-header.component.html',
  styleUrl: './widget-symbol-details-header.component.scss',
  host: { '[class.is-brief]': 'isBrief()' },
})
export class WidgetSymbolDetailsHeaderComponent {
  protected readonly noNumber = NO_NUMBER;
  readonly stockObj = input<StockEntity>();
  readonly widgetId = input<string>();
  readonly outletId = input<string>();
  /** Ends the ids of its elements, which may stand several times on the page. */
  readonly uniqueId = input('');
  /** With a menu that names the signals and records of the symbol. */
  readonly showNotifications = input(true);
  /** The symbol is that of a holding, and stays. */
  readonly invokeFromPortfolio = input(false);
  readonly exchangeList = input<readonly string[] | null>();
  readonly assetClass = input<number | null>();
  readonly dialog = input<DialogRenderService>();
  /** Only name, last price and change: an order book stands beside it. */
  readonly isBrief = input(false);

  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly widgetLibraryService = inject(WidgetLibraryService);
  protected readonly texts = injectTexts();

  /** The kinds of instruments that the widget takes; none named: all. */
  protected readonly relevantTcl = computed((): readonly InstrumentTypeKey[] => {
    const widgetId = this.widgetId();
    if (widgetId === WidgetTypes.AdvOrderTicket || widgetId === WidgetTypes.OrderTicket) return allButIndices;
    if (widgetId !== WidgetTypes.LiteOrderTicket) return [];
    return this.widgetLibraryService.getWidgetConfigsById(widgetId)?.validTclTypes ?? usualTypes;
  });
  /** Nobody bids for an index, and a fund has one price a day. */
  protected readonly hasOffers = computed(() => !WITHOUT_OFFERS.has(this.stockObj()?.live().assetClass ?? 0));
  protected readonly isForex = computed(() => this.stockObj()?.live().assetClass === AssetClassTypes.Forex);
  protected readonly forexFlags = computed((): readonly string[] => {
    const { symbolCode = '' } = this.stockObj() ?? {};
    return this.isForex() ? pairFlags(symbolCode, this.priceHelperService) : [];
  });
  protected readonly companyImageUrl = computed(() => {
    const stock = this.stockObj();
    const hasCompany = !assetClassArr.includes(stock?.live().assetClass ?? 0);
    return (
      stock &&
      hasCompany &&
      this.priceHelperService.getCompanyLogoUrl(ImageSize.Large, stock.exchangeCode, stock.symbolCode)
    );
  });
  protected readonly assetClassIcon = computed(() => {
    const stock = this.stockObj()?.live();
    return stock && this.priceHelperService.getAssetClassIconFromTCL(stock);
  });
  protected readonly code = computed(() => symbolName(this.stockObj()?.live()));
  protected readonly description = computed(() => {
    const stock = this.stockObj()?.live();
    if (!stock) return '';
    const { exchangeCode, symbolCode, isCFD, longDesc } = stock;
    if (this.widgetId() !== WidgetTypes.AdvOrderTicket) return isKnownText(longDesc) ? longDesc : this.code();
    return isCFD ? symbolCode : `${symbolCode}.${exchangeCode}`;
  });
  protected readonly subDescription = computed(() => {
    const stock = this.stockObj()?.live();
    if (!stock) return '';
    const isAdvanced = this.widgetId() === WidgetTypes.AdvOrderTicket;
    const text = isAdvanced ? stock.longDesc : stock.shortDesc;
    // a short name that begins the long one would only repeat it
    if (!isKnownText(text) || this.description().startsWith(text)) return '';
    return isAdvanced && this.isForex() ? text.replace('vs', '/') : text;
  });
  protected readonly pair = computed((): SymbolPair => {
    const { exchangeCode = '', symbolCode = '' } = this.stockObj() ?? {};
    return [exchangeCode, symbolCode];
  });
  protected readonly priceUnit = computed(() => {
    const stock = this.stockObj()?.live();
    return stock && this.priceHelperService.getPriceUnit(stock);
  });
  protected readonly flash = priceFlash(() => {
    const stock = this.stockObj();
    return { of: stock, price: stock?.live().lastTradePrice ?? 0 };
  });
  protected readonly tradingSignailAvailable = tradingSignal(() =>
    this.showNotifications() ? this.stockObj() : undefined,
  );
  /** What the menu tells. */
  protected readonly notices = computed(() => {
    const { high52 = false, low52 = false } = { ...this.stockObj()?.live().alerts };
    const { FIFTY_TWO_WK_HIGH, FIFTY_TWO_WK_LOW, TRADING_SIGNALS } = this.texts;
    const record = high52 && !low52 ? FIFTY_TWO_WK_HIGH : FIFTY_TWO_WK_LOW;
    return [
      ...(this.tradingSignailAvailable() ? [{ icon: 'gauge', text: TRADING_SIGNALS }] : []),
      ...(high52 || low52 ? [{ icon: high52 && !low52 ? 'fa-arrow-up' : 'fa-arrow-down', text: record }] : []),
    ];
  });

  protected get hasSearch(): boolean {
    return !this.deviceInformationService.isMobileDevice;
  }

  /** Such as "+0.45  +1.07%". */
  protected changeOf({ change, perChange, decimalPlaces }: StockEntity): string {
    return [formatSigned(change, decimalPlaces), signedPercentText(perChange)].join('\u2002');
  }

  protected colourOf({ change, decimalPlaces }: StockEntity): string {
    return conditionalClasses(change, 'green-text', 'red-text', 'blue-text', decimalPlaces);
  }
}
