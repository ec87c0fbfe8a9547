/*
 * Tests the widget library with a fake reader of JSON files and real services around it. Before
 * each test the table `files` is emptied; a test fills it to decide which layout addresses answer.
 * `UserState` is a singleton that outlives the test bed, so the exchanges a test sets there are
 * taken back afterwards. The cases go from layout files and accepted symbols to link colours,
 * saving, and the cleaning of saved data.
 */
import { TestBed } from '@angular/core/testing';
import { AssetCategory, AssetClassTypes } from '@protocol/codes/instruments';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LayoutId, LinkColour } from '@app/constants/layouts';
import { ConfigService } from '@app/core/configuration/config.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { JsonFiles } from '@app/core/platform/json-files';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';
import { WidgetLibraryService } from './widget-library.service';
import { WorkspaceConfig } from './workspace-config';

/**
 * The keys of `files` must start with this folder to match the addresses that the service asks
 * for.
 */
const FOLDER = 'shared-remote-resources/velta-layout-config';
const { OptionChain, WatchList, InitWidget } = WidgetTypes;

/**
 * Makes new `widgets` and `linkedWidgets` objects at each call, so that workspaces do not share
 * them; `more` overrides the defaults.
 */
function workspace(id: string, more: Partial<WorkspaceConfig> = {}): WorkspaceConfig {
  return { id, config: {}, widgets: {}, linkedWidgets: {}, ...more };
}

describe('WidgetLibraryService', () => {
  let library: WidgetLibraryService;
  let files: Record<string, unknown>;

  beforeEach(() => {
    files = {};
    // Looks into `files` when it is called, so a file added in the middle of a test is found by
    // the next read. An address that is not listed rejects, as a failed request would.
    const read = (address: string) =>
      address in files ? Promise.resolve(files[address]) : Promise.reject(new Error(address));
    TestBed.configureTestingModule({ providers: [{ provide: JsonFiles, useValue: { read } }] });
    // The tests below expect the file of this customisation under the name
    // `qvd-layout-config.json`.
    vi.spyOn(TestBed.inject(ConfigService), 'getConfigVal').mockResolvedValue('web.retail.QVD');
    library = TestBed.inject(WidgetLibraryService);
  });

  // Without this, the exchanges of one test would reach the next, and the cleaning test relies on
  // starting with none.
  afterEach(() => {
    UserState.getInstance().tradableExchangeList = [];
  });

  it('reads the layout of the institution, else the default one, and asks again after a failure', async () => {
    const logError = vi.spyOn(TestBed.inject(LoggerService), 'logError');
    expect(await library.loadLayoutConfigForCustomization()).toEqual({});
    // The error is logged after the loop over the addresses, so one load logs once, however many
    // of them failed.
    expect(logError).toHaveBeenCalledOnce();
    files[`${FOLDER}/default-layout-config.json`] = { workSpaces: {} };
    expect(await library.loadLayoutConfigForCustomization()).toEqual({ workSpaces: {} });
    // The default file is still there, so this also shows that the institution's file goes first
    // and that no earlier result is kept.
    files[`${FOLDER}/qvd-layout-config.json`] = { componentsInEachWidget: {} };
    expect(await library.loadLayoutConfigForCustomization()).toEqual({ componentsInEachWidget: {} });
  });

  // The advanced ticket wins over the lite one even when it is listed second. Without either of
  // them, or without any components, the plain order ticket is the answer.
  it.each([
    [['liteOrderTicket', 'advOrderTicket'], 'advOrderTicket'],
    [['watchList', 'liteOrderTicket'], 'liteOrderTicket'],
    [['watchList'], 'orderTicket'],
    [undefined, 'orderTicket'],
  ])('finds the order ticket of workspaces with %j: %s', async (widgets, expected) => {
    // Turns `['watchList']` into `{ 0: { widgetId: 'watchList' } }`. For undefined the whole
    // member stays undefined, and the service then takes an empty object.
    const entries = widgets?.map((widgetId, index) => [index, { widgetId }]);
    const componentsInEachWidget = entries && { 'workspaceDefault|widget1': Object.fromEntries(entries) };
    files[`${FOLDER}/qvd-layout-config.json`] = { componentsInEachWidget };
    expect(await library.getInstEnabledOrderTicketType()).toBe(expected);
  });

  it('accepts a symbol unless its kind or its asset class is refused', () => {
    const symbol = { exchangeCode: 'KAD', symbolCode: 'AVRB' };
    // The service looks up the same stock object, so changes made to it here decide the answers
    // below.
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['KAD', 'AVRB']);
    // The answers come in the order of the ids. An unknown id has no configuration and so nothing
    // that could refuse the symbol.
    const accepts = () =>
      [WatchList, 'unknown', WidgetTypes.AdvOrderTicket, WidgetTypes.LiteOrderTicket].map(id =>
        library.isAssetClassCompatibleforWidget(id, symbol),
      );
    stock.assetClass = AssetClassTypes.Index;
    expect(accepts()).toEqual([true, true, false, false]);
    Object.assign(stock, { assetClass: AssetClassTypes.Equity, level1Type: AssetCategory.Equities });
    expect(accepts()).toEqual([true, true, true, true]);
  });

  it('gives a widget one colour, or none', () => {
    // Links live in the active workspace; without one, `updateLinkedWidgets` returns without
    // effect.
    library.setActiveWorkspaceConfig = workspace('workspaceDefault');
    library.updateLinkedWidgets(LinkColour.Yellow, WatchList, 'widget1');
    library.updateLinkedWidgets(LinkColour.Yellow, WatchList, 'widget2');
    // Yellow holds widget1 and widget2 until now. Giving widget1 cyan takes it out of yellow,
    // which keeps widget2.
    library.updateLinkedWidgets(LinkColour.Cyan, WatchList, 'widget1');
    expect(library.getLinkedWidgets).toEqual({ yellow: ['watchList~widget2'], cyan: ['watchList~widget1'] });
    expect(library.getWidgetLinkedClourID(WatchList, 'widget1')).toBe(LinkColour.Cyan);
    library.updateLinkedWidgets(LinkColour.Off, WatchList, 'widget1');
    expect(library.widgetLinkExist(WatchList, 'widget1')).toBe(false);
    // `Off` removes a link and must not become a group of its own.
    expect(library.getLinkedWidgets).not.toHaveProperty('off');
  });

  it('keeps what is opened: predefined workspaces by identifier, the others by name', () => {
    const own = workspace('layout-2~1', { layout: LayoutId.LayoutTwo, config: { name: 'Mine' } });
    const closed = workspace('layout-1~2', { config: { name: 'Closed' } });
    for (const opened of [workspace('workspaceDefault', { isPredefinedWS: true }), own, closed]) {
      library.updateOpenedCustomWorkspaces(opened.id, opened, true);
    }
    // Closing only takes the workspace out of the map. The preference is written by
    // `updateCustomWSConfigs` below, and by then `Closed` is gone.
    library.updateOpenedCustomWorkspaces(closed.id, closed, false);
    own.widgets = { widget1: { openedTabs: [WatchList], activeTab: WatchList } };
    library.updateCustomWSConfigs(own);
    // `workspaceDefault` has no layout, and JSON drops undefined members, so the key is missing
    // here. The name `Mine` becomes the key, and `config` is not stored.
    expect(JSON.parse(TestBed.inject(PreferenceService).getPrefAsString(Preferences.Workspaces))).toEqual({
      workspaceDefault: { widgets: {}, linkedWidgets: {} },
      Mine: { layout: 'layout-2', widgets: own.widgets, linkedWidgets: {} },
    });
  });

  describe('cleans what was saved', () => {
    const area = (openedTabs: readonly string[], activeTab = openedTabs[0]) => ({ openedTabs, activeTab });
    // One area can fall back on its second tab, the other has nothing but the option chain. The
    // second link has an id that merely resembles the removed one.
    const saved = JSON.stringify({
      workspaceDefault: {
        widgets: { widget1: area([OptionChain, WatchList]), widget2: area([OptionChain]) },
        linkedWidgets: { yellow: ['optionChain~widget1', 'mobileOptionChain~widget2'] },
      },
    });
    const tabs = (predefinedTabs: readonly string[], names: readonly string[]) =>
      JSON.stringify({
        predefinedTabs,
        customWSs: names.map(name => ({ layout: 'layout-1', name, id: name })),
        activeTab: OptionChain,
        currentWorkspaceId: 1,
      });

    // An empty list of exchanges means not known yet, so nothing is removed. With `NSDQ` alone the
    // option chain goes: widget1 shows its watch list, widget2 the chooser, and the link of
    // `mobileOptionChain` stays because ids are compared whole. With `OPRA` nothing is lost.
    it('only once the exchanges of the user are known', () => {
      const clean = () => library.removeWidgetsFromWorkspaceOpenedTabs(saved, [OptionChain])['workspaceDefault'];
      expect(clean()?.widgets['widget2']).toEqual(area([OptionChain]));
      UserState.getInstance().tradableExchangeList = ['NSDQ'];
      expect(clean()).toEqual({
        widgets: { widget1: area([WatchList]), widget2: area([InitWidget]) },
        linkedWidgets: { yellow: ['mobileOptionChain~widget2'] },
      });
      UserState.getInstance().tradableExchangeList = ['OPRA'];
      expect(clean()?.widgets['widget1']).toEqual(area([OptionChain, WatchList]));
      expect(() => library.removeWidgetsFromWorkspaceOpenedTabs('', [OptionChain])).toThrow();
    });

    // The active option chain is lost in all three rows. A remaining predefined tab replaces it
    // first, then a workspace of the user, and the default workspace when no tab is left.
    it.each([
      [tabs([OptionChain, WatchList], ['Mine']), WatchList],
      [tabs([OptionChain], ['Mine']), 'Mine'],
      [tabs([OptionChain], []), WidgetTypes.WorkspaceDefault],
    ])('and shows another tab in place of one that is lost', (text, expected) => {
      UserState.getInstance().tradableExchangeList = ['NSDQ'];
      expect(library.removeWorkspaceOpenedTabs(text, [OptionChain]).activeTab).toBe(expected);
    });
  });
});
