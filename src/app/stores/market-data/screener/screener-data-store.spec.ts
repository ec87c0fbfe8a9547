import { TestBed } from '@angular/core/testing';
import { UserState } from '@auth/user-state';
import { UserSettings } from '@app/config/user-settings';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { FETCH } from '@app/core/platform/browser';
import { FakeFiles } from '@app/core/platform/testing';
import { PriceSurroundings } from '../testing';
import { chooseColumns } from './result-columns';
import { rulesText } from './rules-text';
import { ScreenerDataStore } from './screener-data-store';

const FILE = 'shared-remote-resources/screener_conf_velta_en.json';
const ARABIC_FILE = FILE.replace('en.json', 'ar.json');

const criterion = (ID: string, field: string, PRIORITY: number, texts: object = {}) => ({
  ID,
  LABEL: ID,
  SORT_NM: `${ID} title`,
  PRIORITY,
  SORT_ORDER: 'ASC',
  COLOR_CELLS: 'true',
  SUBCAT: [{ ID: '1', TAG: 'low', FORMULA: `${ID} < 10`, SORT_OPT: field }],
  ...texts,
});
const groups = [
  { ID: 'DESC', LABEL: 'Description', CAT: [] },
  {
    ID: 'G',
    LABEL: 'Group',
    CAT: [
      criterion('P', '_price', 2, { SORT_ORDER: 'DES' }),
      criterion('E', '_pe', 2),
      criterion('N', '', 1),
      criterion('B', '_pb', 3),
    ],
  },
];

describe('ScreenerDataStore', () => {
  const userState = UserState.getInstance();
  const device = { isMobileDevice: false };
  let surroundings: PriceSurroundings;
  let files: FakeFiles;
  let store: ScreenerDataStore;

  beforeEach(async () => {
    surroundings = new PriceSurroundings();
    files = new FakeFiles({ [FILE]: groups, [ARABIC_FILE]: [{ ID: 'DESC', LABEL: 'وصف', CAT: [] }] });
    TestBed.configureTestingModule({
      providers: [
        ...surroundings.providers,
        { provide: FETCH, useValue: files.fetch },
        { provide: DeviceInformationService, useValue: device },
      ],
    });
    device.isMobileDevice = false;
    userState.nonVirtualExchangeList = ['GLF', 'NSDQ'];
    store = TestBed.inject(ScreenerDataStore);
    await store.loadScreenerConfigData();
  });

  const rules = (...ids: string[]) => new Map(ids.map(id => [id, '1']));

  it('loads the criteria once a language', async () => {
    await store.loadScreenerConfigData();
    surroundings.localization.activeLanguageCode = 'AR';
    await store.loadScreenerConfigData();
    expect(files.requested).toEqual([FILE, ARABIC_FILE]);
    expect(store.screenerCriteriaArray.map(({ LABEL }) => LABEL)).toEqual(['وصف']);
  });

  it('goes on without criteria when the file is missing', async () => {
    surroundings.localization.activeLanguageCode = 'FR';
    await expect(store.loadScreenerConfigData()).resolves.toBe(true);
    expect(surroundings.console.lines).toHaveLength(1);
  });

  it.each([
    { chosen: ['B', 'P', 'E'], sort: ['_price', 'DES'], ruled: ['_pe', '_pb'] },
    { chosen: ['E', 'P'], sort: ['_pe', 'ASC'], ruled: ['_pe'] },
    { chosen: ['N', 'B'], sort: ['_pb', 'ASC'], ruled: ['_pb'] },
    { chosen: ['N'], sort: ['_marketCapUSD', 'DES'], ruled: [] },
  ])('sorts the rules $chosen by $sort', ({ chosen, sort, ruled }) => {
    const columns = store.getOutColumns(rules(...chosen));
    expect([store.sortColumn, store.sortOrder]).toEqual(sort);
    const { fixedColumns, maxWebColumns } = UserSettings.WEB.screener;
    expect(store.resultColumns.slice(0, fixedColumns.length + ruled.length)).toEqual([...fixedColumns, ...ruled]);
    expect(store.resultColumns).toHaveLength(maxWebColumns);
    expect(columns).toEqual([
      ...store.resultColumns.map(field => (field === '_companyDesc' ? '_companyDescEN' : field)),
      '_decimals',
    ]);
  });

  it('keeps the sort that the user has chosen until the rules change', () => {
    store.getOutColumns(rules('P'));
    Object.assign(store, { sortColumn: '_volume', sortOrder: 'ASC' });
    store.getOutColumns(rules('P'));
    expect(store.sortColumn).toBe('_volume');
    store.getOutColumns(rules('E'));
    expect(store.sortColumn).toBe('_pe');
  });

  it('names the columns on phones, by their rules or else by the table', () => {
    device.isMobileDevice = true;
    store.getOutColumns(rules('E'));
    const names = store.mobileSortOptions.map(({ name }) => name);
    expect(names).toEqual(['SYMBOL', 'EXCHANGE', 'COMPANY', 'P title', 'CHG_PER', 'E title', 'MARKET_CAP']);
  });

  it('asks for a page of results and hands them on', () => {
    const results: unknown[] = [];
    store.getScreenerResultNotification().subscribe(result => results.push(result));
    const request = { COUNTRIES: ['KW'], SECTOR_GICS_SELECTOR: '*', PAGE_INDEX: 2 };
    store.getScreenerResults({ ...request, RULES: rules('P', 'E') });
    const { apm, ...page } = surroundings.requests[0]?.parameters ?? {};
    expect(page).toEqual({ token: '1', pgi: 2, pgs: UserSettings.WEB.screener.screenerPageSize });
    expect(apm).toMatchObject({
      FNC: '(P < 10) && (E < 10)',
      EXG: ['GLF', 'NSDQ'],
      SCL: '_price',
      CNT: ['KW'],
      ORD: '0',
    });
    expect(Object.keys(apm ?? {})).toEqual(['FNC', 'EXG', 'OUT', 'SCL', 'CNT', 'ORD']);
    surroundings.receive({ MT: 45, TKN: '1', PGI: 2, NOR: 101, SCREENER: [{ _symbol: 'A' }] });
    store.getScreenerResults({ ...request, RULES: rules('P') });
    surroundings.receive({ MT: 45, TKN: '1', PGI: 2, NOR: 101, SCREENER: [{ _symbol: 'late' }] });
    expect(results).toMatchObject([{ SCREENER: [{ _symbol: 'A' }], NOR: 101 }]);
  });

  it('lists each country once in its region and once in the world, and searches those that are chosen', () => {
    const exchange = (exchangeCode: string, countryCode: string) => ({ exchangeCode, countryCode });
    surroundings.loadSegments({
      EXG: [exchange('A', 'KW'), exchange('B', 'US'), exchange('C', 'US'), exchange('D', 'AE')],
      CNT: [{ countryCode: 'US', countryName: 'United States' }],
      RD: [
        { id: '0', description: 'Nowhere' },
        { id: '1', description: 'America', countryList: 'US,CA' },
        { id: '2', description: 'Gulf', countryList: 'KW, AE' },
      ],
    });
    userState.nonVirtualExchangeList = ['A', 'B', 'C', 'D'];
    const shown = store
      .getRegionCountryMap()
      .map(({ id, desc, countries }) => [id, desc, countries.map(each => each.id)]);
    expect(shown).toEqual([
      ['*', 'ALL', ['*', 'kw', 'us', 'ae']],
      ['2', 'Gulf', ['*', 'kw', 'ae']],
      ['1', 'America', ['us']],
    ]);
    expect(store.selectedCountries).toEqual(['KW', 'US', 'AE']);
    Object.assign(store, { selectedRegion: '2', excludedCountries: ['ae', 'us'] });
    expect(store.selectedCountries).toEqual(['KW']);
    store.resetScreenerConfigData();
    expect(store.selectedCountries).toHaveLength(3);
  });
});

describe('chooseColumns', () => {
  const choice = { fixed: ['a'], ruled: ['b', 'a'], selectable: ['c', 'b', 'd'], maximum: 4, withSector: false };

  it.each([
    { change: {}, columns: ['a', 'b', 'c', 'd'] },
    { change: { maximum: 1 }, columns: ['a', 'b'] },
    { change: { withSector: true }, columns: ['a', 'b', '_sector', 'c'] },
    { change: { withSector: true, maximum: 9 }, columns: ['a', 'b', 'c', 'd', '_sector'] },
  ])('gives $columns', ({ change, columns }) => {
    expect(chooseColumns({ ...choice, ...change })).toEqual(columns);
  });
});

it.each([
  {
    formulas: ['(a < 1) || (b > 2)', '(c == 3)'],
    industry: '40',
    text: '((a < 1) || (b > 2)) && (c == 3) && (_gics == "40")',
  },
  { formulas: [], industry: '*', text: '' },
])('writes the rules as $text', ({ formulas, industry, text }) => {
  expect(rulesText(formulas, industry)).toBe(text);
});
