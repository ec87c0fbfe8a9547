/*
 * Tests the options bar of an area by drawing it for fake widgets and recording the messages it
 * sends. `bars` says what each fake widget declares, and `loaders` wraps that in classes that load
 * like real views. `open` draws the component and returns helpers that show a widget and choose
 * from its menu. What is chosen arrives through the notification service in `told`, which the
 * tests compare.
 */
import { Type, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatMenuHarness } from '@angular/material/menu/testing';
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { Translations } from '@app/core/localization/translations';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { AreaBar, OptionItem, WidgetOption } from './area-bar';
import { WidgetOptionChange } from './widget-messages';
import { WidgetTabOptionsComponent } from './widget-tab-options.component';

/**
 * Holds just the texts these tests need. Menu items and buttons are found by them, so the names in
 * the tests must match.
 */
const texts = {
  SIDE: 'Side',
  INSTRUMENT_TYPE: 'Instrument type',
  DECIMAL_PLACES: 'Decimal places',
  MAXIMISE: 'Maximise',
  SETTINGS: 'Settings',
  WATCHLIST_PREFERENCES: 'Columns',
};
/**
 * The position becomes the value: `All`, `Buy`, `Sell` get 0, 1 and 2, so choosing `Sell` sends 2.
 */
const itemsOf = (...names: readonly string[]): readonly OptionItem[] =>
  names.map((viewValue, value) => ({ value, viewValue }));

/**
 * A signal outside the bar, so that a test can replace the options while the widget is shown.
 */
const orderOptions = signal<readonly WidgetOption[]>([]);
const bars: Readonly<Record<string, AreaBar | undefined>> = {
  [WidgetTypes.OrderList]: { options: () => orderOptions },
  [WidgetTypes.Portfolio]: {
    options: () => signal([{ name: 'decimals', label: 'DECIMAL_PLACES', items: itemsOf('0', '1', '2'), start: 2 }]),
    enableMaximize: false,
  },
  [WidgetTypes.WatchList]: { functions: [{ name: 'choose', icon: 'plus', label: 'WATCHLIST_PREFERENCES' }] },
  [WidgetTypes.News]: undefined,
};
/**
 * `InitWidget` gets no loader, and its bar is expected to stay empty.
 */
const loaders = Object.fromEntries(
  Object.entries(bars).map(([id, areaBar]) => {
    // The bar is read from the class, not from an instance, so `areaBar` is set as a static
    // member. Each entry gets a class of its own.
    const widget = Object.assign(class {}, { areaBar }) as Type<unknown>;
    return [id, () => Promise.resolve(widget)];
  }),
);

describe('WidgetTabOptionsComponent', () => {
  const told: (WidgetOptionChange | null)[] = [];

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
        { provide: VIEW_LOADERS, useValue: loaders },
      ],
    });
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue(texts as unknown as Translations);
    // The array is shared by all tests and therefore emptied in place.
    told.length = 0;
    const { onWidgetOptionChange } = NotificationTypes;
    // Listens before anything is drawn, so that no message is missed.
    TestBed.inject(NotificationService).listen(onWidgetOptionChange, change => told.push(change), true);
    // Set anew for each test, since tests replace the options. `itemName` makes the message carry
    // the whole chosen item as `typeItem`, next to its value under `type`.
    orderOptions.set([
      { name: 'side', label: 'SIDE', items: itemsOf('All', 'Buy', 'Sell'), start: 0 },
      { name: 'type', itemName: 'typeItem', label: 'INSTRUMENT_TYPE', items: itemsOf('All', 'Funds'), start: 0 },
    ]);
  });

  function open() {
    const fixture = TestBed.createComponent(WidgetTabOptionsComponent);
    // Queries the page at each call, because the buttons change with the widget and with
    // `isMissing`.
    const buttons = () => [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')];
    // Waits until the widget's class has loaded and the bar is drawn, then returns the labels of
    // its buttons in order.
    const show = async (widgetId: WidgetTypes) => {
      fixture.componentRef.setInput('widgetId', widgetId);
      fixture.componentRef.setInput('outletId', 'widget3');
      await fixture.whenStable();
      return buttons().map(({ ariaLabel }) => ariaLabel);
    };
    // Opens the menu and clicks through its levels: first the option, then the item in its
    // submenu. A widget with options must have been shown before.
    const choose = async (first: string, ...others: readonly string[]) => {
      const menu = await TestbedHarnessEnvironment.loader(fixture).getHarness(MatMenuHarness);
      await menu.clickItem({ text: first }, ...others.map(text => ({ text })));
    };
    return { fixture, buttons, show, choose };
  }

  it('tells the widget of its own area everything that is chosen, and starts anew with another widget', async () => {
    const { show, choose } = open();
    await show(WidgetTypes.OrderList);
    await choose('Side', 'Sell');
    // A new array with the same options must not reset the choice: the next message still has
    // `side: 2`.
    orderOptions.update(options => [...options]); // such as for a new portfolio
    await choose('Instrument type', 'Funds');
    await show(WidgetTypes.Portfolio);
    await choose('Decimal places', '1');
    // Coming back to the order list starts it afresh, so the last message has type 0 again and not
    // the 1 chosen earlier.
    await show(WidgetTypes.OrderList);
    await choose('Side', 'Buy');

    const place = { widgetId: WidgetTypes.OrderList, outletId: 'widget3' };
    const [all, funds] = itemsOf('All', 'Funds');
    expect(told).toEqual([
      { ...place, selectedOptionItem: { side: 2, type: 0, typeItem: all } },
      { ...place, selectedOptionItem: { side: 2, type: 1, typeItem: funds } },
      { ...place, widgetId: WidgetTypes.Portfolio, selectedOptionItem: { decimals: 1 } },
      { ...place, selectedOptionItem: { side: 1, type: 0, typeItem: all } },
    ]);
  });

  // `Sell` brings type 1 along, although the type starts at 0. The later choice of decimal places
  // must still send both, which is why the last message alone is compared.
  it('chooses what an item brings along, and keeps it', async () => {
    const [all, sell] = [
      { value: 'all', viewValue: 'All' },
      { value: 'sell', viewValue: 'Sell', brings: { type: 1 } },
    ];
    // The type is built again without `itemName`, so no `typeItem` is expected in the message.
    orderOptions.update(([, type]) => [
      { name: 'side', label: 'SIDE', items: [all, sell], start: 'all' },
      { name: 'type', label: 'INSTRUMENT_TYPE', items: type?.items ?? [], start: 0 },
      { name: 'decimals', label: 'DECIMAL_PLACES', items: itemsOf('0', '1'), start: 0 },
    ]);
    const { show, choose } = open();
    await show(WidgetTypes.OrderList);
    await choose('Side', 'Sell');
    await choose('Decimal places', '1');
    expect(told.at(-1)?.selectedOptionItem).toEqual({ side: 'sell', type: 1, decimals: 1 });
  });

  // Options give the settings button and functions give their own. Maximise is there unless
  // `enableMaximize` is false, even for a widget that declares no bar, such as the news.
  it.each([
    [WidgetTypes.OrderList, ['Settings', 'Maximise']],
    [WidgetTypes.Portfolio, ['Settings']],
    [WidgetTypes.WatchList, ['Columns', 'Maximise']],
    [WidgetTypes.News, ['Maximise']],
    [WidgetTypes.InitWidget, []],
  ])('offers for "%s" what it declares', async (widgetId, labels) => {
    expect(await open().show(widgetId)).toEqual(labels);
  });

  it('offers nothing for a widget that could not be loaded, until it is there', async () => {
    const { fixture, buttons, show } = open();
    // Set before the widget is shown, because the news would otherwise offer its maximise button
    // at once.
    fixture.componentRef.setInput('isMissing', true);
    expect(await show(WidgetTypes.News)).toEqual([]);
    fixture.componentRef.setInput('isMissing', false);
    await fixture.whenStable();
    expect(buttons()).toHaveLength(1);
  });

  it('asks for a function of the widget by its name', async () => {
    const { buttons, show } = open();
    await show(WidgetTypes.WatchList);
    // The function's button comes before maximise. If it were missing, nothing would be clicked
    // and `told` would stay empty, so the test would fail.
    buttons()[0]?.click();
    expect(told).toEqual([{ widgetId: WidgetTypes.WatchList, outletId: 'widget3', invokeWidgetFunction: 'choose' }]);
  });
});
