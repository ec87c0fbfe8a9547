import { TestBed } from '@angular/core/testing';
import { MatMenuHarness } from '@angular/material/menu/testing';
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { Translations } from '@app/core/localization/translations';
import { WidgetOptionChange } from './widget-messages';
import { WidgetTabOptionsComponent } from './widget-tab-options.component';

const texts = {
  ...{ ALL: 'All', SIDE: 'Side', ORD_SIDE_49: 'Buy', ORD_SIDE_50: 'Sell' },
  ...{
    INSTRUMENT_TYPE: 'Instrument type',
    TYPE_EQUITY: 'Equity',
    TYPE_FUNDS: 'Funds',
    DECIMAL_PLACES: 'Decimal places',
  },
};

describe('WidgetTabOptionsComponent', () => {
  it('tells the widget of its own area everything that is chosen, and starts anew with another widget', async () => {
    TestBed.configureTestingModule({
      providers: [{ provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } }],
    });
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue(texts as unknown as Translations);
    const told: (WidgetOptionChange | null)[] = [];
    TestBed.inject(NotificationService).listen(
      NotificationTypes.onWidgetOptionChange,
      change => told.push(change),
      true,
    );
    const fixture = TestBed.createComponent(WidgetTabOptionsComponent);
    const show = (widgetId: WidgetTypes) => {
      fixture.componentRef.setInput('widgetId', widgetId);
      fixture.componentRef.setInput('outletId', 'widget3');
    };
    const choose = async (...path: readonly string[]) => {
      const menu = await TestbedHarnessEnvironment.loader(fixture).getHarness(MatMenuHarness);
      const [first = '', ...others] = path;
      await menu.clickItem({ text: first }, ...others.map(text => ({ text })));
    };

    show(WidgetTypes.OrderList);
    await choose('Side', 'Sell');
    await choose('Instrument type', 'Funds');
    show(WidgetTypes.Portfolio);
    await choose('Decimal places', '3');
    show(WidgetTypes.OrderList);
    await choose('Side', 'Buy');

    const place = { widgetId: WidgetTypes.OrderList, outletId: 'widget3' };
    const shares = { selectedOrderType: 1, orderTypeList: { value: 1 } };
    const orders = { selectedPortfolio: '*', selectedOrderSide: '*', ...shares };
    expect(told).toMatchObject([
      { ...place, selectedOptionItem: { ...orders, selectedOrderSide: '2' } },
      { ...place, selectedOptionItem: { selectedOrderSide: '2', selectedOrderType: 32, orderTypeList: { value: 32 } } },
      { widgetId: 'portfolio', selectedOptionItem: { selectedPortfolio: 'ALL', selectedDecimalPlaces: 3 } },
      { ...place, selectedOptionItem: { ...orders, selectedOrderSide: '1' } },
    ]);
  });
});
