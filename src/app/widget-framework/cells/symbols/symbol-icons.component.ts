/*
 * Works out which small marks stand beside a symbol: Sharia, category, suspension and records.
 * Most of it is read through the live form of the row, while the Sharia mark is looked up in the
 * exchange store by the row's own codes. The results are getters, so the template works them out
 * anew at each check and no state is kept here.
 */
import { Component, inject, input } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { injectTexts } from '@app/core/localization/inject-texts';
import { CategoryToolTipPipe } from '@app/stores/formatting/order-pipes';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { IconComponent } from '../../icon/icon.component';
import { liveRow } from '../live-row';
import { SymbolRow } from './symbol-row';

/** Symbols under watch carry it in place of a category, and have an icon of their own. */
const WATCHED_FLAG = 10;

/** What there is to know of a symbol at a glance. */
@Component({
  selector: 'app-symbol-icons',
  imports: [CategoryToolTipPipe, IconComponent],
  templateUrl: './symbol-icons.component.html',
  styleUrl: './symbol-icons.component.scss',
})
export class SymbolIconsComponent {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  protected readonly texts = injectTexts();

  readonly item = input.required<SymbolRow>();
  readonly showsSharia = input(true);
  readonly showsOvernight = input(false);

  protected get symbol(): SymbolRow {
    return liveRow(this.item());
  }

  protected get isShariaSymbol(): boolean {
    const { exchangeCode = '', symbolCode = '' } = this.item();
    // The input is asked first, so where the mark is turned off the store is neither searched nor
    // made to add a stock.
    return this.showsSharia() && this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]).isSharia;
  }

  /** The institution's own words. */
  protected get shariaSymbolTooltip(): string {
    return this.tradeUserDataStore.userEntity.institutionalData.shariaIconTooltip ?? '';
  }

  protected get biconEnabled(): boolean {
    const { exchangeCode = '', symbolFlag = 0, isSuspended = false } = this.symbol;
    // Missing fields count as no flag and not suspended, so a row that is still incomplete can be
    // asked about too.
    return this.priceHelperService.getBiconEnabled(exchangeCode, symbolFlag, isSuspended);
  }

  protected get categoryFlag(): number {
    const { symbolFlag = 0 } = this.symbol;
    // Turns 10 into 0, which stands for no category, and passes other flags on: 3 stays 3, and a
    // missing flag is 0 as well.
    return symbolFlag === WATCHED_FLAG ? 0 : symbolFlag;
  }

  /** Crypto-currencies trade without end: their days make no records. */
  protected get alerts(): SymbolRow['alerts'] {
    const { assetClass, alerts } = this.symbol;
    // The row holds the class as a number, so the code is converted before the strict comparison.
    return assetClass === Number(AssetClassTypes.TradermadeCrypto) ? undefined : alerts;
  }
}
