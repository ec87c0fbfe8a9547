/*
 * Runs the real ProductActions and ExchangeDataStore with stubs for the services around them. The
 * first test varies the visibility level and the views that can open, compares the names of the
 * menu entries and then runs two of them. The second passes type codes for a stock without
 * reference data and checks what kind of stock reaches `openView`.
 */
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { AddToWatchlist } from '@app/widget-framework/watchlist-menu/add-to-watchlist.service';
import { ProductActions } from './product-actions';

const fund = { exchangeCode: 'CFSFUNDS', symbolCode: 'FASIAA' };

describe('What can be done with a product', () => {
  it.each([
    ['a fund on sale', 2, [], ['BUY', 'SELL', 'ADD_TO_WATCHLIST', 'PRODUCT_PROFILE']],
    ['a fund that is hidden', 0, [], ['SELL', 'ADD_TO_WATCHLIST', 'PRODUCT_PROFILE']],
    ['one with depth', 2, ['marketDepth'], ['BUY', 'SELL', 'ADD_TO_WATCHLIST', 'PRODUCT_PROFILE', 'MARKET_DEPTH']],
  ])('is offered for %s, and done with that product', (_, visibility, views, names) => {
    const [buy, openView] = [vi.fn(), vi.fn()];
    // Answers each text key with the key itself, so the entries can be compared by names like
    // 'BUY' without a translation.
    const language = new Proxy({}, { get: (_target, key) => String(key) });
    const canOpen = (view: string) => views.some(other => other === view);
    TestBed.configureTestingModule({
      providers: [
        { provide: AddToWatchlist, useValue: { getSubmenuItems: () => [], listsFor: () => [] } },
        { provide: LocalizationService, useValue: { language } },
        { provide: ProductPurchases, useValue: { buy } },
        { provide: SymbolPopups, useValue: { canOpen, openView } },
        { provide: TradeHelperService, useValue: { getVisibilityLevelFromSymbolTcl: () => visibility } },
      ],
    });
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['CFSFUNDS', 'FASIAA']);
    // The asset class makes buying depend on the visibility level: 2 is above 0 and keeps BUY,
    // while 0 removes it.
    stock.setReferenceData({ assetClass: AssetClassTypes.MutualFund, tcl1: 5 });
    const entries = TestBed.inject(ProductActions).entriesFor(fund);
    expect(entries.map(({ name }) => name)).toEqual(names);
    for (const { name, action } of entries) if (['BUY', 'PRODUCT_PROFILE'].includes(name)) action?.();
    // With level 0 there is no BUY entry to run, so no purchase is expected.
    expect(buy.mock.calls).toEqual(visibility ? [[fund]] : []);
    // None of the cases lets a profile view open, and 'marketDepth' isn't a candidate for a
    // profile, so the quote is what remains.
    expect(openView.mock.calls).toEqual([[WidgetTypes.DetailQuote, stock]]);
  });

  it.each([
    ['an ETF', { level2Type: 51 }, { tcl2: 51, assetClass: AssetClassTypes.ETF }],
    ['a fund', { level1Type: 5 }, { tcl1: 5, assetClass: AssetClassTypes.MutualFund }],
  ])('opens %s of a market that the customer lacks as what the list calls it', (_, codes, kind) => {
    const openView = vi.fn();
    // ProductActions injects these when it is created, but opening a profile calls none of their
    // methods, so empty objects do.
    const others = [AddToWatchlist, LocalizationService, ProductPurchases, TradeHelperService];
    TestBed.configureTestingModule({
      providers: [
        ...others.map(provide => ({ provide, useValue: {} })),
        { provide: SymbolPopups, useValue: { canOpen: () => true, openView } },
      ],
    });
    // The codes are written to the stock before a view is chosen: `level2Type` 51 becomes `tcl2`
    // 51 with the class ETF. As each view can open, the first candidate wins.
    TestBed.inject(ProductActions).openProfile({ exchangeCode: 'FAR', symbolCode: 'A', ...codes });
    expect(openView).toHaveBeenCalledWith(WidgetTypes.StoreProfile, expect.objectContaining(kind));
  });
});
