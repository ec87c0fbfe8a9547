/*
 * Tests the two summaries of a symbol: the routed page, which changes from two widgets to the
 * blocks of a bond, and the component with the range sliders. Both work on one stock entity taken
 * from the store, so a test changes the entity and watches the page follow. The page needs real
 * child routes, because its widgets come through named outlets.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { LocalizationService } from '@app/core/localization/localization.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { UserState } from '@auth/user-state';
import { BaseWidgetComponent } from '../../widget/base-widget.component';
import { SummaryLayoutComponent } from './summary-layout.component';
import { SymbolSummaryComponent } from './symbol-summary.component';

/**
 * Prints only the symbol code, so two widgets in a row read "AVRB;AVRB;".
 */
@Component({ template: '{{ exgStock?.[1] }};' })
class WidgetComponent extends BaseWidgetComponent {}

const widget = () => Promise.resolve(WidgetComponent);

describe('The summary of a symbol', () => {
  let stock: StockEntity;

  beforeEach(() => {
    // The outlet names must match those in the template of the layout; the empty path fills both
    // as soon as the page itself is opened.
    const children = ['outlet1', 'outlet2'].map(outlet => ({ path: '', outlet, component: WidgetComponent }));
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: 'summary', component: SummaryLayoutComponent, children }]),
        { provide: VIEW_LOADERS, useValue: { fixedIncomeChart: widget, fixedIncomePricing: widget } },
      ],
    });
    // Replaces the getter with a single text, the one the heading needs; any other text is
    // undefined in these tests.
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue({ SUMMARY: 'summary' } as never);
    UserState.getInstance().defaultSymbol = { exchangeCode: 'KAD', symbolCode: 'AVRB' };
    // The page asks the store for the same key and gets this entity, so later changes to it show
    // there without another navigation.
    stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['KAD', 'AVRB']);
    stock.setReferenceData({ dispCode: 'AVR', bondName: 'Averra 2030', assetClass: AssetClassTypes.Equity });
  });

  it('shows two widgets of a share, and the blocks of a bond', async () => {
    const harness = await RouterTestingHarness.create('/summary');
    const text = () => harness.routeNativeElement?.textContent.replace(/\s+/g, ' ').trim();
    const page = () => harness.routeNativeElement?.parentElement?.textContent.replace(/\s+/g, ' ').trim();
    await expect.poll(page).toBe('AVR summary AVRB;AVRB;');
    // Gives the asset class alone; the bond name set before stays and becomes the heading.
    stock.setReferenceData({ assetClass: AssetClassTypes.FixedIncome });
    await expect.poll(text).toMatch(/^Averra 2030 summary/);
    // Chart, pricing and quote. The ticket is missing because the layout does not turn on one-stop
    // trading.
    expect(harness.routeNativeElement?.querySelectorAll('app-bond-summary app-view-slot')).toHaveLength(3);
  });

  it('sets its prices against the day, the year and their averages', async () => {
    const summary = TestBed.createComponent(SymbolSummaryComponent);
    const sliders = () => (summary.nativeElement as HTMLElement).querySelectorAll('app-range-slider');
    // A required input has to be set before the first change detection, since reading it earlier
    // throws.
    summary.componentRef.setInput('stockObj', stock);
    await summary.whenStable();
    expect(sliders()).toHaveLength(4);
    summary.componentRef.setInput('show52WkRangeSlider', false);
    await summary.whenStable();
    // One slider fewer: the range of the year goes, and the other three do not depend on the
    // switch.
    expect(sliders()).toHaveLength(3);
  });
});
