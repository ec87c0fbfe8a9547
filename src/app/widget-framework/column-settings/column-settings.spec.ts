import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { provideRouter } from '@angular/router';
import { WidgetTypes } from '@app/config/views/widget-types';
import { WatchlistColumn, WatchlistKind } from '@app/constants/watchlists';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { columnsForType, shownColumns } from './column-rules';
import { ColumnSettingsComponent } from './column-settings.component';
import {
  ChoosableColumns,
  ColumnSettingsData,
  GridColumnDefinitions,
  InstrumentColumns,
} from '@app/widget-framework/grid/column-settings-data';

const { Checkbox, Symbol, Last, Volume } = WatchlistColumn;
const watchlist: ColumnSettingsData = {
  widget: WidgetTypes.WatchList,
  allColumns: [],
  defaultColumns: [],
  selectedWatchlist: '2',
  preferencesData: {
    fullMarketWatchlists: { watchlists: { 2: { columns: [] } } },
    definedWatchlists: { watchlists: { 2: {} } },
    sharedWatchlists: [{ id: 2, columns: [Volume, Checkbox, Symbol, Last].map(id => ({ id })) }],
  },
};

describe('shown columns', () => {
  const tables: GridColumnDefinitions = {
    classic: { defaultColumns: [Symbol, Last], definedWLdefaultColumns: [Checkbox, Symbol, Last, Volume] },
    fixedIncome: { defaultColumns: [Symbol, Volume] },
  };

  it.each([
    ['as saved, without the fixed ones', {}, [Volume, Last]],
    ['of a full market', { isFullMarketWL: true }, [Last, Volume]],
    ['of a defined list', { isDefinedWatchlist: true }, [Last, Volume]],
    ['of fixed income', { isFullMarketWL: true, selectedWatchlistType: WatchlistKind.FixedIncome }, [Volume]],
    ['of an unknown list', { selectedWatchlist: 9, selectedColumns: ['5', '6'] }, ['5', '6']],
    ['of another owner', { widget: WidgetTypes.Portfolio as const, selectedColumns: [7] }, ['7']],
  ])('%s', (_name, data, expected) => {
    expect(shownColumns({ ...watchlist, ...data }, tables)).toEqual(expected);
  });
});

describe('columns for a type of instrument', () => {
  const all: ChoosableColumns = [
    { id: 4, label: 'plain' },
    { id: 5, label: 'margin', isEnableForZyvMargin: true },
    { id: 6, label: 'covered', isCoveredCall: true },
    { id: 7, label: 'options', enableOnlyForOptions: true },
    { id: 8, label: 'leveraged', isCFDOrFx: true },
  ];
  const withMargin = Object.assign([...all], { marginEnabledPortfolioList: ['p'] });
  const entry = (assetClass: string, covered = 0): InstrumentColumns => ({
    assetClass,
    colDef: [],
    getTotalCoveredCallHoldingQty: () => covered,
  });
  const holding = (isCFD: boolean, covered: number): InstrumentColumns => {
    const position = { stockObject: { isCFD }, getTotalCoveredCallHoldingQty: () => covered };
    return { assetClass: 'Shares', colDef: [], data: [position as unknown as HoldingEntity] };
  };

  it.each([
    ['shares', WidgetTypes.Portfolio as const, all, entry('Shares'), 'plain leveraged'],
    [
      'covered shares on margin',
      WidgetTypes.Portfolio as const,
      withMargin,
      entry('Shares', 2),
      'plain margin covered leveraged',
    ],
    ['options', WidgetTypes.Portfolio as const, all, entry('Options'), 'plain options leveraged'],
    ['analysed shares', WidgetTypes.AdvancedPortfolio as const, all, holding(false, 1), 'plain margin covered'],
    ['analysed CFDs', WidgetTypes.AdvancedPortfolio as const, all, holding(true, 0), 'plain margin leveraged'],
  ])('%s', (_name, widget, columns, type, expected) => {
    const left = columnsForType(columns, type, widget, 'Options');
    expect(left.map(({ label }) => label).join(' ')).toBe(expected);
  });
});

describe('ColumnSettingsComponent', () => {
  const columns = ['Last', 'Change', 'Volume', 'Bid'].map((label, index) => ({ id: index + 4, label }));
  const find = (selector: string, text = '') =>
    [...document.querySelectorAll<HTMLElement>(`app-column-settings ${selector}`)].find(element =>
      element.textContent.includes(text),
    );

  it('gives the chosen columns in the order on screen', async () => {
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    const data: ColumnSettingsData = {
      widget: WidgetTypes.Portfolio,
      allColumns: columns,
      defaultColumns: ['4'],
      selectedColumns: [4, 5],
    };
    const dialog = TestBed.inject(MatDialog).open(ColumnSettingsComponent, { data });
    const results: unknown[] = [];
    dialog.afterClosed().subscribe(result => results.push(result));
    const press = async (selector: string, text?: string) => {
      await vi.waitFor(() => {
        expect(find(selector, text)).toBeDefined();
      });
      find(selector, text)?.focus();
      find(selector, text)?.click();
      TestBed.tick();
    };

    await press('.available-cols button', 'Bid');
    expect(document.activeElement?.textContent).toContain('Volume'); // the one that is left there
    await press('.tools button:nth-child(1)');
    await press('.selected-cols button', 'Last');
    await press('.tools button:nth-child(3)');
    await press('.btn--primary');
    await vi.waitFor(() => {
      expect(results).toEqual([{ columns: [{ id: 7 }, { id: 5 }], loadDefault: false }]);
    });
  });
});
