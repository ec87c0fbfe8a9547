/*
 * Tests the pipes and the value formatter against real stores filled with a few symbols, while the
 * trade helper, the console and the texts are replaced. Tables of cases cover the flags and the
 * formatters, and single tests cover option names, the names of pipes in templates and the calls
 * to the trade helper. The expected texts also pin down how missing values, zeros and unknown
 * formatter names come out.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { UserState } from '@auth/user-state';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { ExchangeDataStore } from '../market-data/quotes/exchange-data-store';
import { TradeHelperService } from '../trading/trade-helper/trade-helper.service';
import { CategoryToolTipPipe, DisplayOrderExpireDatePipe, OrderSubmitButtonTextPipe } from './order-pipes';
import { SharedPipesModule } from './shared-pipes.module';
import { CountryCodePipe, FormatClosedPositionDescriptionPipe } from './symbol-pipes';
import { ValueFormatter } from './value-formatter.service';

const tradeHelperService = {
  getOrderSubmitButtonText: (...order: unknown[]) => `Buy ${order.join()}`,
  getOrderExpireDate: (...expiry: unknown[]) => `until ${expiry.join()}`,
  getExchangeSymbolCategoryDescription: (flag: number, exchange: string) => `${exchange} marks ${flag}`,
};

describe('display of symbols', () => {
  beforeEach(() => {
    const language = { APP_SEARCH_ALL_SOURCES: 'All sources' };
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: LocalizationService, useValue: { language } },
        { provide: TradeHelperService, useValue: tradeHelperService },
      ],
    });
    // This object comes from getInstance and not from the injector, so it is set directly and
    // isn't renewed with the testing module.
    UserState.getInstance().fixedIncomeExchangeList = ['BOND'];
    const store = TestBed.inject(ExchangeDataStore);
    // The exchange is in the US and NIPPON in JP, so the flag tells which of the two records it
    // was taken from.
    store.getOrAddExchange('NSDQ').countryCode = 'US';
    store.getOrAddStock(['NSDQ', 'NIPPON']).country = 'JP';
    Object.assign(store.getOrAddStock(['OPRA', 'ACME1']), {
      assetClass: AssetClassTypes.Options,
      dispCode: 'ACME 100 C',
      longDesc: 'Acme call',
    });
  });

  // The rows follow the order in which the pipe decides: all sources, bonds, the item's own
  // country, the symbol's, the exchange's. A country of '-' counts as unknown, so NIPPON falls
  // through to 'jp'; ACME has no country of its own and gets 'us'.
  it.each([
    [{ exchangeCode: 'All sources' }, 'globe'],
    [{ exchangeCode: 'BOND', countryCode: 'KW' }, 'bonds'],
    [{ exchangeCode: 'NSDQ', countryCode: 'KW', symbolCode: 'NIPPON' }, 'kw'],
    [{ exchangeCode: 'NSDQ', countryCode: '-', symbolCode: 'NIPPON' }, 'jp'],
    [{ exchangeCode: 'NSDQ', symbolCode: 'ACME' }, 'us'],
    [{ exchangeCode: 'NSDQ' }, 'us'],
  ])('flags %j with "%s"', (item, flag) => {
    const pipe = TestBed.runInInjectionContext(() => new CountryCodePipe());
    expect(pipe.transform(item)).toBe(flag);
  });

  // The same option is asked for twice; without the line of the holding there is nothing to build
  // a name from, and the long description is used.
  it('describes a closed option by its name and everything else by its description', () => {
    const pipe = TestBed.runInInjectionContext(() => new FormatClosedPositionDescriptionPipe());
    const line = { exchange: 'OPRA', symbol: 'ACME1' };
    expect([pipe.transform('OPRA', 'ACME1', line), pipe.transform('OPRA', 'ACME1')]).toEqual([
      'ACME 100 C',
      'Acme call',
    ]);
  });

  // Each row holds the arguments of format and the text expected. The decimals may be named by a
  // field, as where decimalPlaces is 3 and 1.25 becomes 1.250. Below a million the number stays
  // whole in spite of the 2 decimals asked for: 1250 gives 1,250, while 2,500,000 gives 2.5 M.
  it.each<[Parameters<ValueFormatter['format']>, unknown]>([
    [[undefined, 'formatNumberFilter', [2]], '--'],
    [[0, 'formatNumberFilter', [2, '-']], '-'],
    [[0, 'formatNumberFilter', [2]], '0.00'],
    [[1.25, 'formatNumberFilter', ['decimalPlaces'], { decimalPlaces: 3 }], '1.250'],
    [[2_500_000, 'formatNumberInMillions', [1]], '2.5 M'],
    [[1250, 'formatNumberInMillions', [2]], '1,250'],
    [[0, 'formatBidOffer', [undefined, undefined, 'MKT']], 'MKT'],
    [[10, 'formatBidOffer', [], { exchangeCode: 'NSDQ', symbolCode: 'ACME' }], '10.00'],
    [['--', 'formatTime', ['exchangeCode', 'HH:mm']], '--'],
    [['20240229233005', 'formatTime', ['exchangeCode', 'HH:mm'], { exchangeCode: 'NSDQ' }], '23:30'],
    [['20240229', 'formatDate'], '29-02-2024'],
    [['-', 'formatDisplayType', [2]], '--'],
    [['as it is', 'unknown'], 'as it is'],
  ])('formats %j as %s', (parameters, text) => {
    expect(TestBed.inject(ValueFormatter).format(...parameters)).toBe(text);
  });

  it('offers every pipe under its name', async () => {
    @Component({
      imports: [SharedPipesModule],
      template: `{{ '-' | formatDate }} {{ 1234.5 | formatDecimal: 'NSDQ' : 'ACME' }}
        {{ 1234.5 | formatToTicksDecimalsFromExgSym: 'NSDQ' : 'ACME' }} {{ 'EURUSD' | getCountry: 3 }}
        {{ 0 | autoFormatToLongScaleNumber }} {{ '' | validateEmpty }} {{ { b: 1, a: 2 } | ObjNgFor }}
        {{ 30 | getRelativePercentage: 20 }} {{ '6' | localizationKeySuffix }}
        {{ 'a-b-c' | replaceDisplayString: '-' : '$&' }}`,
    })
    class TestComponent {}
    // Rendering a real template checks the names in the decorators, which a direct call of
    // transform would not.
    const fixture = TestBed.createComponent(TestComponent);
    await fixture.whenStable();
    // Runs of white space become one blank, so the line breaks of the template don't matter.
    const shown = (fixture.nativeElement as HTMLElement).textContent.trim().split(/\s+/).join(' ');
    // Position 3 of EURUSD is USD, hence US. The keys b and a keep their order of insertion, and
    // '$&' is put in literally, although String.replace would read it as the matched text.
    expect(shown).toBe('- 1,234.50 1234.50 US -- -- b,a 100 54 a$&b$&c');
  });

  it('asks the trade helper about orders and marked symbols', () => {
    // The pipes call inject in their fields, so they can be created only inside an injection
    // context.
    const texts = TestBed.runInInjectionContext(() => [
      new OrderSubmitButtonTextPipe().transform(OrderSides.Buy, 5, false, OrderTypes.Limit),
      new DisplayOrderExpireDatePipe().transform(TifTypes.DAY_ORDER, 0),
      new CategoryToolTipPipe().transform(1, 'GLF'),
      new CategoryToolTipPipe().transform(1, undefined),
    ]);
    // Enum members show up as their numbers, such as 2 for a limit order. The last pipe has no
    // exchange and gives undefined without asking the helper.
    expect(texts).toEqual(['Buy 1,5,false,2', 'until 0,0', 'GLF marks 1', undefined]);
  });
});
