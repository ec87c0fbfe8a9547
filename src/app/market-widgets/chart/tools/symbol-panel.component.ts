/*
 * Gathers the facts about one stock into a list of names and values, above a shared panel with
 * further information. Most facts are computed from live data in the stores, while the industry is
 * loaded on its own, since it may have to wait for a company profile. The list doesn't wait for
 * it: the industry joins once it has arrived. Facts without a value are left out, so the helpers
 * below can answer with something empty where they know nothing.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { filter, firstValueFrom, race, timer } from 'rxjs';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolPair } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { withUnit } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { UsProfileDataStore } from '@app/stores/market-data/profiles/us-profile-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { SymbolInformationPanelComponent } from '@app/widget-framework/symbol-header/symbol-information-panel.component';
import { genarateTradeSession, pointValue, priceStep, setCurrencyCode } from '../feed/symbol-facts';

interface Classification {
  readonly sector: string;
  readonly industry: string;
}

/** What the symbol of the chart is, and when it is traded. */
@Component({
  selector: 'app-symbol-panel',
  imports: [SymbolInformationPanelComponent],
  template: `
    <dl class="facts">
      @for (fact of facts(); track fact.name) {
        <div>
          <dt>{{ fact.name }}</dt>
          <dd>{{ fact.value }}</dd>
        </div>
      }
    </dl>
    <app-symbol-information-panel [stockObj]="stock()" />
  `,
  styles: `
    :host {
      display: block;
      padding-inline: var(--sp-3);
    }
    /* The name of a company goes on in a second line before it cuts the labels. */
    .facts {
      grid-template-columns: minmax(max-content, 1fr) minmax(0, auto);
    }
    dd {
      white-space: normal;
    }
  `,
})
export class SymbolPanelComponent {
  readonly stock = input.required<StockEntity>();

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly pageClock = inject(PageClock);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly usProfileDataStore = inject(UsProfileDataStore);
  private readonly texts = injectTexts();

  /**
   * Loads again when the stock changes. Until the loader has answered, and for exchanges outside
   * the United States, the value is undefined and the list has no GROUP.
   */
  private readonly classification = resource({
    params: () => this.stock(),
    loader: ({ params }) => this.getGICSData([params.exchangeCode, params.symbolCode]),
  });
  /**
   * Runs again when the stock, its exchange or the loaded classification changes.
   */
  protected readonly facts = computed(() => {
    const { CURRENCY, GROUP, LISTED_EXCHANGE, SYMBOL_DESCRIPTION, SYMBOL_NAME } = this.texts;
    const { TIME_ZONE, TRADING_DAYS, TRADING_SESSION } = this.texts;
    const stock = this.stock().live();
    const exchange = this.exchangeDataStore.getOrAddExchange(stock.exchangeCode).live();
    const { hours, days } = this.sessionOf(stock);
    return [
      { name: SYMBOL_NAME, value: symbolName(stock) },
      { name: SYMBOL_DESCRIPTION, value: stock.longDesc },
      { name: LISTED_EXCHANGE, value: exchange.longDesc },
      ...this.priceFactsOf(stock),
      { name: TRADING_SESSION, value: hours },
      { name: TRADING_DAYS, value: days },
      { name: TIME_ZONE, value: this.pageClock.zoneOf(stock.exchangeCode) },
      { name: CURRENCY, value: this.priceUnitOf(stock) },
      // The panel below names the sector.
      { name: GROUP, value: this.classification.value()?.industry },
    ].filter(({ value }) => !!value);
  });

  /** Nobody trades an index. */
  private priceFactsOf(stock: StockEntity) {
    // The list is spread into the facts, so an empty one leaves out both the tick size and the
    // point value.
    if (stock.assetClass === Number(AssetClassTypes.Index)) return [];
    return [
      { name: this.texts.TICK_SIZE, value: priceStep(stock) },
      { name: this.texts.POINT_VALUE, value: withUnit(String(pointValue(stock)), this.priceUnitOf(stock)) },
    ];
  }

  /**
   * An empty unit also falls through to the currency code, which ?? alone would not allow. If
   * neither is known, the empty text drops the fact CURRENCY.
   */
  private priceUnitOf(stock: StockEntity): string {
    return this.priceHelperService.getPriceUnit(stock) || (setCurrencyCode(stock) ?? '');
  }

  /**
   * Turns the session text of the chart feed into readable hours and days.
   */
  private sessionOf(stock: StockEntity): { readonly hours: string; readonly days: string } {
    const exchange = this.exchangeDataStore.getExchange(stock.exchangeCode);
    const offsetMin = this.priceHelperService.getTimeZoneOffSetByExchange('', exchange);
    const isUSStock = this.priceHelperService.isUSStock(stock.exchangeCode);
    // The hours stand before the colon and the days after it. Splitting must come before the hours
    // are formatted, as that puts in colons of its own.
    const [hours = '', days] = genarateTradeSession(stock, isUSStock, offsetMin).split(':');
    const { MONDAY_TO_FRIDAY, SUNDAY_TO_THURSDAY } = this.texts;
    // For instance, '0930-1600:12345' gives '09:30-16:00' and Sunday to Thursday. Any other days,
    // or none, are named Monday to Friday.
    return {
      hours: hours.replaceAll(/(\d\d)(\d\d)/g, '$1:$2'),
      days: days === '12345' ? SUNDAY_TO_THURSDAY : MONDAY_TO_FRIDAY,
    };
  }

  /** Only companies of the United States have such a profile; nobody waits for it for ever. */
  private async getGICSData(pair: SymbolPair): Promise<Classification | undefined> {
    // The first of the pair is the exchange code. No profile is asked for elsewhere, so there is
    // nothing to wait for.
    if (!this.priceHelperService.isUSStock(pair[0])) return undefined;
    // This entry is taken before the answer, but its codes are read only after the wait below.
    const profile = this.usProfileDataStore.getOrAddCompanyProfileData(pair);
    // Lets only a true answer through. Otherwise a first 'not yet' would win the race and end the
    // wait at once.
    const answered = this.usProfileDataStore.companies.isAnswered$(pair).pipe(filter(Boolean));
    // Whichever comes first ends the wait: the answer or five seconds. The timer emits a value
    // too, so running out of time isn't an error, and the code goes on with what the profile then
    // holds.
    await firstValueFrom(race(answered, timer(TimeIntervals.FiveSeconds)));
    // A code that the master data doesn't know gives an empty text; an empty industry is then
    // filtered out of the facts.
    return {
      sector: this.priceMasterDataStore.getGicsL1Data(profile.gicsl1)?.shortDesc ?? '',
      industry: this.priceMasterDataStore.getGicsL2Data(profile.gicsl2)?.shortDesc ?? '',
    };
  }
}
