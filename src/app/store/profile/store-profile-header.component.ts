/*
 * Prepares what stands at the head of a product's page: its kind, price, past changes, change of
 * the day and the watchlist entries. Two inputs feed it, the profile and the quote of the same
 * product, and the values are computed from their live records. Whether the product is an ETF
 * decides which price source is offered and whether a change of the day is given at all. Markup
 * lives in a separate template, which reads the protected members.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatMenuTrigger } from '@angular/material/menu';
import { InvestmentKind, StoreMasterDataType } from '@app/constants/investment-store';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { formatSigned, percentText, signedPercentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StoreProfileEntity } from '@app/stores/market-data/profiles/store-profile-entity';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { MenuPanelComponent } from '@app/widget-framework/grid/menu/menu-panel.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { RecurringPaymentActions } from '@app/widget-framework/order-tickets/recurring-payment-actions.service';
import { DelayedChipComponent } from '@app/widget-framework/price-age/delayed-chip.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { AddToWatchlist } from '@app/widget-framework/watchlist-menu/add-to-watchlist.service';
import { ProductTexts } from '../cards/product-texts.service';
import { ProductOrdersComponent } from './product-orders.component';
import { kindOfProfile } from './profile-facts';

/** Names a product, says how it has done, and offers what can be done with it. */
@Component({
  selector: 'app-store-profile-header',
  imports: [
    DelayedChipComponent,
    IconButtonComponent,
    IconComponent,
    MatMenuTrigger,
    MenuPanelComponent,
    ProductOrdersComponent,
  ],
  templateUrl: './store-profile-header.component.html',
  styleUrl: './store-profile-header.component.scss',
  host: { '[class.is-phone]': 'isPhone' },
})
export class StoreProfileHeaderComponent {
  readonly storeObj = input.required<StoreProfileEntity>();
  readonly stock = input.required<StockEntity>();

  private readonly addToWatchlist = inject(AddToWatchlist);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly productTexts = inject(ProductTexts);
  protected readonly recurringPayments = inject(RecurringPaymentActions);
  protected readonly texts = injectTexts();
  protected readonly isPhone = inject(DeviceInformationService).isMobileDevice;

  /**
   * The one place where the kind is decided; price and day change both depend on it, so they can't
   * disagree about the product.
   */
  protected readonly isETF = computed(() => kindOfProfile(this.storeObj().live()) === InvestmentKind.ETF);
  /**
   * The service returns only the base name of the icon; folder and extension are added here, so a
   * new icon has to be an SVG in that folder.
   */
  protected readonly assetClassIcon = computed(
    () => `assets/images/${this.priceHelperService.getAssetClassIconFromTCL(this.stock().live())}.svg`,
  );
  /**
   * The default applies both when the ticker data is missing and when it has no second level, so
   * the lookup gets a string in either case.
   */
  protected readonly kind = computed(() => {
    const { tcl2 = '' } = this.storeObj().live().tickerData ?? {};
    return this.priceHelperService.getDisplayDescription(tcl2, StoreMasterDataType.level2Types);
  });
  /**
   * Until the header data arrives both entries exist with undefined changes, which keeps the two
   * names in place.
   */
  protected readonly changes = computed(() => {
    const { percentageChange1Year, percentageChange3Months } = this.storeObj().live().headerData ?? {};
    return [
      { name: this.texts.PER_CHG_1Y, ...changeOf(percentageChange1Year) },
      { name: this.texts.PER_CHG_3M, ...changeOf(percentageChange3Months) },
    ];
  });
  /** An ETF is quoted all day, a fund once a day. */
  protected readonly price = computed(() => {
    const quote = this.stock().live();
    const { headerData, tickerData } = this.storeObj().live();
    const { decimalPlaces } = quote;
    // The price and currency come from the profile, but the decimal places come from the quote,
    // for funds too.
    const listed = { price: headerData?.lastTradePrice, currency: tickerData?.currency, decimalPlaces };
    // For anything but an ETF the quote is withheld, which leaves the profile's own price as the
    // source.
    return this.productTexts.priceText(this.isETF() ? quote : undefined, listed);
  });
  /** Of an ETF since the last close. */
  protected readonly dayChange = computed(() => {
    const { change, perChange, decimalPlaces, lastTradePrice } = this.stock().live();
    // A last price of 0 counts as missing, just like undefined: without a trade there is no change
    // to show.
    if (!this.isETF() || !lastTradePrice) return undefined;
    // An en space separates the absolute change from the percentage, so the two read as separate
    // figures within a single text.
    const text = `${formatSigned(change, decimalPlaces)}\u2002${signedPercentText(perChange)}`;
    // The colour is derived from the written text and not from the number, so it goes by what the
    // reader sees after rounding.
    return { text, colour: conditionalClasses(text, 'green-text', 'red-text') };
  });

  /**
   * Computed from the live quote, so the entries are built anew when that record changes.
   */
  protected readonly watchlists = computed(() => this.addToWatchlist.getSubmenuItems(this.stock().live()));
}

/**
 * Builds the part of an entry that depends on the value. The result is spread beside a name in the
 * list of changes, so a key called name here would replace that one. Colour and icon are both
 * chosen from the same raw value; the colour has a third class to fall back on, the icon only two.
 */
function changeOf(value: number | undefined) {
  return {
    text: percentText(value),
    colour: conditionalClasses(value, 'green-text', 'red-text', 'blue-text'),
    icon: conditionalClasses(value, 'uni-arrow-up-b', 'uni-arrow-down-b'),
  };
}
