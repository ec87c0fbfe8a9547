import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CentralizedConfigDataService } from '@app/core/navigation/centralized-config-data.service';
import { StoreWatchListEntity } from '@app/stores/store-lists/store-watch-list-entity';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { ProductActions } from '../actions/product-actions';
import { StoreItemCardComponent } from './store-item-card.component';

const usd = { _currency: 'USD', _riskClass: 3, _decimals: 2 };

describe('The card of a product', () => {
  beforeEach(() => {
    const language = new Proxy({}, { get: (_target, key) => String(key) });
    TestBed.configureTestingModule({
      providers: [
        ...new PriceSurroundings().providers,
        { provide: LocalizationService, useValue: { language, activeLanguageCode: 'EN' } },
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
        { provide: ProductActions, useValue: {} },
      ],
    });
  });

  it.each([
    [
      'an ETF',
      { _tcl1: 1, _tcl2: 51, _return1Y: 0.0525, _devYield: 0.37, _price: 12.5, _aum: 1_234_567 },
      '+5.25%',
      'green-text',
      ['12.50 USD', '0.37%', '1.23 M USD'],
    ],
    [
      'a fund that has lost',
      { _tcl1: 5, _tcl2: 5, _return1Y: -0.015, _minInvest: 500, _aum: 0 },
      '\u22121.50%',
      'red-text',
      ['--', '500.00 USD', '--'],
    ],
    ['a bond', { _tcl1: 4, _tcl2: 4, _ytm: 4.5, _minInvest: 1000 }, '4.50%', '', ['--', '1,000.00 USD', '--', '--']],
    [
      'a bond in a list sorted by returns',
      { _tcl1: 4, _tcl2: 4, _ytm: 4.5, _return1Y: 0.0525 },
      '+5.25%',
      'green-text',
      ['--', '--', '--', '--'],
      true,
    ],
  ])('tells of %s in per cent and in its own currency', (_, row, figure, colour, facts, isSortedByReturn = false) => {
    const fixture = TestBed.createComponent(StoreItemCardComponent);
    const values = { ...usd, ...row, _exchange: 'X', _symbol: 'A' };
    fixture.componentRef.setInput('stockEntity', new StoreWatchListEntity(TestBed.inject(Injector), values));
    fixture.componentRef.setInput('isSortedByReturn', isSortedByReturn);
    fixture.detectChanges();
    const card = fixture.nativeElement as HTMLElement;
    const shown = card.querySelector('.figure b');
    expect([shown?.textContent, shown?.classList.contains(colour || 'num')]).toEqual([figure, true]);
    expect([...card.querySelectorAll('dd')].map(({ textContent }) => textContent)).toEqual(facts);
  });

  it.each([
    ['YTM', undefined],
    ['YTC', 20_310_815],
  ])('calls the yield of a bond %s where the issuer may first pay back on %s', (name, _nextCallDate) => {
    const fixture = TestBed.createComponent(StoreItemCardComponent);
    const values = { ...usd, _tcl1: 4, _tcl2: 4, _ytm: 12.21, _nextCallDate, _exchange: 'X', _symbol: 'A' };
    fixture.componentRef.setInput('stockEntity', new StoreWatchListEntity(TestBed.inject(Injector), values));
    fixture.detectChanges();
    const card = fixture.nativeElement as HTMLElement;
    expect(card.querySelector('.figure')?.textContent).toContain(name);
  });

  it('tells the live price of an ETF in the unit of its quote', () => {
    const fixture = TestBed.createComponent(StoreItemCardComponent);
    const values = { _currency: 'KWD', _price: 0.52, _tcl1: 8, _tcl2: 51, _exchange: 'X', _symbol: 'A' };
    const product = new StoreWatchListEntity(TestBed.inject(Injector), values);
    product.stock.setValues({ currency: 'KWF', decimalPlaces: 1, lastTradePrice: 525 });
    fixture.componentRef.setInput('stockEntity', product);
    fixture.detectChanges();
    expect((fixture.nativeElement as HTMLElement).querySelector('dd')?.textContent).toBe('525.0 KWF');
  });

  it('is what the function keys act on while it has the focus', () => {
    const fixture = TestBed.createComponent(StoreItemCardComponent);
    const values = { ...usd, _tcl1: 4, _tcl2: 4, _exchange: 'X', _symbol: 'A' };
    fixture.componentRef.setInput('stockEntity', new StoreWatchListEntity(TestBed.inject(Injector), values));
    fixture.detectChanges();
    const frame = TestBed.inject(CentralizedConfigDataService);
    const name = (fixture.nativeElement as HTMLElement).querySelector('.name');
    const chosenAfter = (key: string) => {
      name?.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
      return frame.activeStockEntity;
    };
    expect([chosenAfter('Tab'), chosenAfter('F2')]).toEqual([null, { exchangeCode: 'X', symbolCode: 'A' }]);
  });
});
