import { inject } from '@angular/core';
import { ActivatedRouteSnapshot, Routes } from '@angular/router';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { controlLook } from '@app/widget-framework/look/control-look';
import { SymbolTabsComponent } from '@app/widget-framework/symbol-pages/symbol-tabs.component';
import { tabRoutes } from '@app/widget-framework/symbol-pages/tab-routes';
import { UsStockHeaderPageComponent } from '@app/widget-framework/symbol-pages/us-stock-header-page.component';
import { UserState } from '@auth/user-state';
import { SampleFactsComponent } from './sample-facts.component';

const tab = (url: string, label: string, enableNewChip = false) => ({
  ...{ url, label, enableNewChip },
  component: SampleFactsComponent,
  data: { title: label },
});

const tabs = [
  tab('overview', 'OVERVIEW'),
  tab('depth', 'MARKET_DEPTH'),
  tab('time-sales', 'TIME_N_SALES'),
  tab('option-chain', 'OPTION_CHAIN'),
  tab('corporate-actions', 'CORPORATE_ACTIONS'),
  tab('fundamental', 'FUNDAMENTALS'),
  tab('news', 'NEWS'),
  tab('research', 'RESEARCH', true),
];

/** The page of a symbol that nobody has to log in for: `/gallery/symbol?dir=rtl`. */
export const symbolPageRoutes: Routes = [
  {
    path: '',
    providers: [controlLook],
    component: SymbolTabsComponent,
    ...tabRoutes(tabs, { component: UsStockHeaderPageComponent }),
    resolve: { symbol: prepareSymbol },
  },
];

function prepareSymbol({ queryParamMap }: ActivatedRouteSnapshot): true {
  inject(LocalizationService).activeLanguageCode = queryParamMap.get('dir') === 'rtl' ? 'AR' : 'EN';
  const [exchangeCode, symbolCode] = ['GLF', 'AVRB'] as const;
  const assetClass = AssetClassTypes.Equity;
  const texts = { dispCode: symbolCode, shortDesc: 'Averra Bank', longDesc: 'Averra Bank' };
  inject(ExchangeDataStore)
    .getOrAddStock([exchangeCode, symbolCode])
    .setReferenceData({ ...texts, assetClass });
  UserState.getInstance().defaultSymbol = { exchangeCode, symbolCode };
  return true;
}
