/*
 * Checks the answers of PriceHelperService against a small set of reference data that runs through
 * the real master-data and exchange stores. The price and login services are empty objects, the
 * clock stands still, and texts are mocked where a test compares them. Tests load the data
 * themselves, since some first ask what comes back without it. UserState is reached by getInstance
 * and not through TestBed, so tests that change it clear it again at their end.
 */
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ExchangeFeature, ImageSize } from '@protocol/codes/market-data';
import { UserState } from '@auth/user-state';
import { ImageType } from '@app/constants/images';
import { StoreMasterDataType } from '@app/constants/investment-store';
import { ConfigService } from '@app/core/configuration/config.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CLOCK, CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { PriceService } from '@app/core/price/price.service';
import { AuthService } from '@app/core/session/auth.service';
import { PriceMasterDataStore } from '../master-data/price-master-data-store';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { StockEntity } from '../quotes/stock-entity';
import { PriceHelperService } from './price-helper.service';

/**
 * KWF has a pair with KWD and a factor of 1000, but USD has neither a pair nor decimals, which
 * leads to the defaults. NYC runs at -300 + 60 = -240 minutes within its two dates.
 */
const SEGMENTS = {
  EXG: [
    { exchangeCode: 'GLF', dispExgCode: 'GULF', countryCode: 'KW', timeZoneId: 'KWT', decimalPlaces: 1 },
    { exchangeCode: 'NSDQ', dispExgCode: 'NSDQ', countryCode: 'US', timeZoneId: 'NYC', decimalPlaces: 0 },
  ],
  EXGFE: [{ exchangeCode: 'GLF', offered: '3,5', enabled: '5' }],
  TZD: [
    { timeZoneId: 'KWT', offsetMin: 180, adjustOffsetMin: 0, startDate: '', endDate: '' },
    { timeZoneId: 'NYC', offsetMin: -300, adjustOffsetMin: 60, startDate: '20250309', endDate: '20251102' },
  ],
  CNT: [
    { countryCode: 'KW', countryName: 'Kuwait' },
    { countryCode: 'US', countryName: 'United States' },
  ],
  CD: [{ currency: 'KWD', decimalPlaces: 3 }],
  CDX: [{ priceCurrency: 'KWF', settlementCurrency: 'KWD', priceFactor: 1000 }],
  TICK: [{ exchangeCode: 'GLF', marketID: '', minPrice: 100, maxPrice: -1, decimalPlaces: 3 }],
  MGR_PRV: [{ id: 'P1', shortDesc: 'Provider', country: 'KW' }],
};

describe('PriceHelperService', () => {
  let helper: PriceHelperService;
  let masterData: PriceMasterDataStore;
  const stock = (exchangeCode: string, symbolCode: string, values: Partial<StockEntity> = {}): StockEntity => {
    const entity = TestBed.inject(ExchangeDataStore).getOrAddStock([exchangeCode, symbolCode]);
    entity.setValues(values);
    return entity;
  };

  beforeEach(() => {
    // Months count from 0, so the clock stands at 14:15 UTC on 4 June 2025, within the summer time
    // of NYC.
    TestBed.configureTestingModule({
      providers: [
        { provide: CLOCK, useValue: { now: () => Date.UTC(2025, 5, 4, 14, 15) } },
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: PriceService, useValue: {} },
        { provide: AuthService, useValue: {} },
      ],
    });
    helper = TestBed.inject(PriceHelperService);
    masterData = TestBed.inject(PriceMasterDataStore);
  });

  function loadMasterData(): void {
    // The token lists the keys of SEGMENTS, so a segment added there is announced too.
    masterData.updateMasterDataStore({ TKN: ['SYS', Object.keys(SEGMENTS).join(',')], ...SEGMENTS }, 'file');
  }

  it('names symbols with their exchange, as far as both are known', () => {
    expect(helper.getDisplayExchangeCode('GLF')).toBe('-');
    expect(helper.getDisplaySymbolExchangeCode('GLF', '1010')).toBe('1010');
    loadMasterData();
    stock('GLF', '1010', { dispCode: 'BANK' });
    expect(helper.getDisplaySymbolExchangeCode('GLF', '1010')).toBe('BANK.GULF');
  });

  // The cases follow the order in which the helper looks: no price, index, tick band, symbol,
  // exchange. 120 falls into the band from 100 and gets its 3 decimals; 50 lies below it and gets
  // the symbol's 4. -10 marks unset decimals, so the 1 of GLF counts.
  it.each([
    { name: 'no price', values: {}, price: 0, decimals: 2 },
    { name: 'an index', values: { assetClass: AssetClassTypes.Index, decimalPlaces: 4 }, price: 120, decimals: 2 },
    { name: 'a price in a tick band', values: { decimalPlaces: 4 }, price: 120, decimals: 3 },
    { name: 'a price outside the bands', values: { decimalPlaces: 4 }, price: 50, decimals: 4 },
    { name: 'a symbol without decimals', values: { decimalPlaces: -10 }, price: 50, decimals: 1 },
  ])('shows $name with $decimals decimals', ({ values, price, decimals }) => {
    loadMasterData();
    expect(helper.getTicksDecimalsFromSymbol(stock('GLF', '1010', values), price)).toBe(decimals);
  });

  it('writes money with the decimals of its currency', () => {
    loadMasterData();
    expect([helper.moneyText(12.3456, 'KWD'), helper.moneyText(1234.5, 'USD')]).toEqual(['12.346 KWD', '1,234.50 USD']);
    expect([helper.moneyText(5, ''), helper.moneyText(NaN, 'KWD')]).toEqual(['5.00', '--']);
  });

  it('writes prices in what they count, and bonds in per cent', () => {
    loadMasterData();
    const texts = { PRICE_UNIT_KWF: 'fils', SHARE: 'share', SHARES: 'shares' };
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue(texts as never);
    const text = (price: number, values: object) => helper.priceText(price, { decimalPlaces: 2, ...values });
    // KWF is settled in KWD, so its price carries the text of the unit instead of the code.
    expect([text(250, { currency: 'KWF' }), text(0, { currency: 'USD' })]).toEqual(['250.00 fils', '--']);
    expect(text(98.25, { currency: 'USD', assetClass: AssetClassTypes.FixedIncome })).toBe('98.25%');
    expect([helper.sizeText(1), helper.sizeText(1500)]).toEqual(['1 share', '1,500 shares']);
  });

  it('leads prices to amounts by the factors of the reference data', () => {
    expect(helper.getPriceFactor('KWF', 'KWD')).toBe(1);
    loadMasterData();
    // For KWD the helper takes the first pair that ends with it, whatever the price currency, so
    // USD gets 1000 as well. Other settlement currencies need the exact pair, hence 1 for KWF to
    // USD.
    expect([helper.getPriceFactor('KWF', 'KWD'), helper.getPriceFactor('USD', 'KWD')]).toEqual([1000, 1000]);
    expect(helper.getPriceFactor('KWF', 'USD')).toBe(1);
    expect([helper.getPriceFactorFromSymbolCurrency('KWF'), helper.getPriceFactorFromSymbolCurrency('USD')]).toEqual([
      1000, 1,
    ]);
    expect(helper.getMajorCurrencyFromSymbolCurrency('KWF')).toBe('KWD');
    expect(helper.getPortfolioDecimalPlaces(stock('GLF', '1010', { currency: 'KWF' }))).toBe(3);
  });

  // Lists of countries are described code by code, and an unknown one stays as it is.
  // storeManagerCountry goes from P1 to KW to Kuwait. An empty result becomes "--", while an
  // unknown kind gives back the code.
  it.each([
    ['KW, US,XX', StoreMasterDataType.countries, 'Kuwait, United States, XX'],
    ['P1', StoreMasterDataType.storeManagers, 'Provider'],
    ['P1', StoreMasterDataType.storeManagerCountry, 'Kuwait'],
    ['P2', StoreMasterDataType.storeManagerCountry, '--'],
    ['9', StoreMasterDataType.gicsL1, '--'],
    ['', StoreMasterDataType.countries, '--'],
    ['code', 99 as StoreMasterDataType, 'code'],
  ])('describes "%s" of kind %d as "%s"', (code, type, text) => {
    loadMasterData();
    expect(helper.getDisplayDescription(code, type)).toBe(text);
  });

  // 14:15 UTC plus 180 minutes is 17:15 in GLF. NSDQ takes -240 in June and -300 in January, and a
  // time without a date gets the June offset here. Eight digits are a date of the exchange itself
  // and are not shifted; without an exchange the offset is 0.
  it.each([
    ['20250604141500', 'GLF', '17:15'],
    ['20250604141500', 'NSDQ', '10:15'],
    ['20250104141500', 'NSDQ', '09:15'],
    ['141500', 'NSDQ', '10:15'],
    ['20250604', 'NSDQ', '00:00'],
    ['20250604141500', undefined, '14:15'],
  ])('shows %s in the time of %s', (time, exchangeCode, text) => {
    loadMasterData();
    expect(helper.formatDateByExchange(time, 'HH:mm', exchangeCode)).toBe(text);
  });

  it('says why a widget has nothing to show', () => {
    loadMasterData();
    const { Chart, MarketDepthByPrice, OptionChain } = ExchangeFeature;
    const message = (feature: ExchangeFeature, assetClass?: number) =>
      helper.getWidgetNoDataMessage('GLF', feature, assetClass);
    const texts = { FEATURE_NOT_SUPPORTED: 'not offered', CONTACT_CUST_SUPP_ACTIVATE: 'not active' };
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue(texts as never);
    // GLF offers two features and has one of them enabled, which tells the three answers apart.
    expect([message(Chart), message(MarketDepthByPrice), message(OptionChain)]).toEqual([
      undefined,
      'not active',
      'not offered',
    ]);
    // The asset class is checked before the feature, so even an enabled one is refused for a fund.
    expect(message(Chart, AssetClassTypes.MutualFund)).toBe('not offered');
    expect(helper.isFeatureEnabledForExchange('GLF', Chart)).toBe(true);
  });

  it('builds the addresses of images', async () => {
    const config = TestBed.inject(ConfigService);
    config.imageUrl = 'https://images.example/image';
    // getImageURL cuts the slash at the end before it adds the path, which begins with one.
    vi.spyOn(config, 'getConnectionUrlString').mockResolvedValue('https://meta.example/meta/');
    UserState.getInstance().metaSession = 'M1';
    expect(helper.getCompanyLogoUrl(ImageSize.Large, 'NSDQ', 'A&B')).toBe(
      'https://images.example/image/companylogo?EXG=NSDQ&SYM=A%26B&TYPE=L',
    );
    expect(await helper.getImageURL(ImageSize.Small, ImageType.NewsImage, 'n1', 'EN')).toBe(
      'https://meta.example/meta/plugin/NewsDBLoader?FILEID=n1&TYPE=S&LANG=EN&22=M1',
    );
    // This type has no path, so undefined comes back before the server is asked for.
    expect(await helper.getImageURL(ImageSize.Small, ImageType.CompanyImageNew, 'n1')).toBeUndefined();
    UserState.getInstance().metaSession = '';
  });

  it('offers the night session for symbols that are traded then, to users who may', () => {
    const userState = UserState.getInstance();
    userState.usExchanges = ['NSDQ', 'USON'];
    // Being in the store of USON is what makes ACME traded at night; BOLT is not there and stays
    // refused.
    stock('USON', 'ACME');
    const isOffered = (symbol: string) => helper.isOverNightTradingEnabled(stock('NSDQ', symbol));
    // The user's permission is checked first, so ACME is refused although it is traded then.
    expect(isOffered('ACME')).toBe(false);
    userState.isOvernightTradingEnabledForUser = true;
    expect([isOffered('ACME'), isOffered('BOLT')]).toEqual([true, false]);
    userState.isOvernightTradingEnabledForUser = false;
    userState.usExchanges = [];
  });
});
