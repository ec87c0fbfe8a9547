import { ComponentFixture, TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ConfigService } from '@app/core/configuration/config.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { SymbolInformationPanelComponent } from './symbol-information-panel.component';
import { WidgetSymbolDetailsHeaderComponent } from './widget-symbol-details-header.component';

const { AdvOrderTicket, LiteOrderTicket } = WidgetTypes;
const BANK: SymbolPair = ['GLF', '1010'];
const EURO: SymbolPair = ['STFX', 'EURUSD'];

const share = { assetClass: AssetClassTypes.Equity, shortDesc: 'Sample Bank', longDesc: 'Sample Bank of the Gulf' };
const pair = { assetClass: AssetClassTypes.Forex, shortDesc: 'EUR/USD', longDesc: 'Euro vs Dollar' };

describe('the head of quotes and tickets', () => {
  let header: ComponentFixture<WidgetSymbolDetailsHeaderComponent>;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: new PriceSurroundings().providers });
  });

  function stockOf(symbol: SymbolPair, referenceData: object): StockEntity {
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(symbol);
    stock.setReferenceData(referenceData);
    return stock;
  }

  async function show(stockObj: StockEntity, inputs: object = {}): Promise<HTMLElement> {
    header = TestBed.createComponent(WidgetSymbolDetailsHeaderComponent);
    for (const [name, value] of Object.entries({ stockObj, ...inputs })) header.componentRef.setInput(name, value);
    await header.whenStable();
    return header.nativeElement as HTMLElement;
  }

  const textOf = (element: HTMLElement, selector: string) =>
    element.querySelector(selector)?.textContent.replace(/\s+/g, ' ').trim();

  it('names the symbol as soon as its reference data comes', async () => {
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(BANK);
    const element = await show(stock);
    expect(textOf(element, '.name')).toBe('1010');
    stock.setReferenceData(share);
    await vi.waitFor(() => {
      expect(textOf(element, '.names')).toContain('Sample Bank of the Gulf');
    });
  });

  it.each([
    ['a share', BANK, share, undefined, ['Sample Bank of the Gulf', '']],
    ['a share in the advanced ticket', BANK, share, AdvOrderTicket, ['1010.GLF', 'Sample Bank of the Gulf']],
    ['a pair in the advanced ticket', EURO, pair, AdvOrderTicket, ['EURUSD.STFX', 'Euro / Dollar']],
    ['a contract in the advanced ticket', EURO, { ...share, tcl1: 10 }, AdvOrderTicket, ['EURUSD', share.longDesc]],
  ] as const)('describes %s', async (_case, symbol, data, widgetId, [description, subDescription]) => {
    const element = await show(stockOf(symbol, data), { widgetId });
    expect([textOf(element, '.name .strong'), textOf(element, '.names > .muted')]).toEqual([
      description,
      subDescription,
    ]);
  });

  it('shows two flags and no quantities for a pair of currencies', async () => {
    const euro = stockOf(EURO, { ...pair, decimalPlaces: 5 });
    euro.setValues({ bestBidPrice: 1.08402, bestBidQty: 7, bestAskPrice: 1.08403, bestAskQty: 9 });
    const element = await show(euro, { uniqueId: 'x' });
    expect([...element.querySelectorAll('app-flag img')].map(flag => flag.getAttribute('src'))).toEqual([
      'assets/images/flags/eu.svg',
      'assets/images/flags/us.svg',
    ]);
    expect(textOf(element, '.sides')).toBe('BID1.084021.08403ASK');
    expect(element.querySelector('#symDetailHeaderBidAfterX_x')).not.toBeNull();
  });

  it.each([
    ['both records', { high52: 10, low52: 10, highPrice: 10, lowPrice: 10 }, 'FIFTY_TWO_WK_LOW'],
    ['a new high', { high52: 10, low52: 5, highPrice: 10, lowPrice: 9 }, 'FIFTY_TWO_WK_HIGH'],
  ])('tells of %s in its menu', async (_case, prices, notice) => {
    const bank = stockOf(BANK, share);
    bank.setValues(prices);
    const element = await show(bank);
    element.querySelector<HTMLElement>('.name button')?.click();
    await header.whenStable();
    expect(document.querySelector('.mat-mdc-menu-content')?.textContent.trim()).toBe(notice);
  });

  it('leaves out the search where the symbol stays', async () => {
    const bank = stockOf(BANK, share);
    const search = (element: HTMLElement) => element.querySelector('app-widget-symbol-search');
    expect(search(await show(bank, { invokeFromPortfolio: true }))?.closest('[hidden]')).not.toBeNull();
    expect(search(await show(bank, { widgetId: LiteOrderTicket }))?.closest('[hidden]')).toBeNull();
    vi.spyOn(TestBed.inject(DeviceInformationService), 'isMobileDevice', 'get').mockReturnValue(true);
    expect(search(await show(bank))).toBeNull();
  });

  it.each([
    ['null', undefined, 'N/A', null],
    ['BBG1', undefined, 'BBG1', null],
    ['BBG1', 'https://figi.example/', 'BBG1', 'https://figi.example/id/BBG1'],
  ])('shows the FIGI code %s with the look-up page %s', async (figi, figiLookupUrl, text, address) => {
    TestBed.inject(ConfigService).configObj = { customisationConfigs: { figiLookupUrl } };
    const panel = TestBed.createComponent(SymbolInformationPanelComponent);
    panel.componentRef.setInput('stockObj', stockOf(BANK, { ...share, figi }));
    await panel.whenStable();
    const names = [...(panel.nativeElement as HTMLElement).querySelectorAll('dt')];
    const value = names.find(({ textContent }) => textContent === 'FIGI')?.nextElementSibling;
    expect([value?.textContent.trim(), value?.querySelector('a')?.href ?? null]).toEqual([text, address]);
  });

  it('tells one share from several', async () => {
    const panel = TestBed.createComponent(SymbolInformationPanelComponent);
    panel.componentRef.setInput('stockObj', stockOf(BANK, { ...share, equityMinQty: 1, lotSize: 10 }));
    await panel.whenStable();
    const values = [...(panel.nativeElement as HTMLElement).querySelectorAll('dd')].map(each => each.textContent);
    expect(values).toEqual(expect.arrayContaining(['1 SHARE', '10 SHARES']));
  });
});
