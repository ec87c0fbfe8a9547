import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { WidgetTypes } from '@app/config/views/widget-types';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OrderEntityRegistry } from '@app/stores/trading/tickets/order-entity-registry';
import { dateProviders } from '@app/widget-framework/shared-controls/page-date-adapter';
import { UserState } from '@auth/user-state';
import { AdvOrderTicketComponent } from './adv-order-ticket.component';

describe('AdvOrderTicketComponent', () => {
  it.each([
    ['the preferred symbol', '1010', '1010'],
    ['nothing without one', undefined, ''],
    ['nothing when it can’t take that one either', 'INDEX2', ''],
  ])('turns from an index to %s', async (_, preferred, expected) => {
    OrderEntityRegistry.clear();
    TestBed.configureTestingModule({ providers: dateProviders });
    const desk = new TradingDesk();
    desk.list('1010');
    for (const index of ['INDEX1', 'INDEX2']) desk.list(index, { assetClass: AssetClassTypes.Index });
    UserState.getInstance().preferredSymbol = preferred ? { exchangeCode: 'GLF', symbolCode: preferred } : null;
    const place = { widgetId: WidgetTypes.AdvOrderTicket, outletId: 'area1', exgStock: ['GLF', 'INDEX1'] };
    const { componentInstance } = await desk.open(AdvOrderTicketComponent, place);
    expect(componentInstance.orderEntity.symbolCode).toBe(expected);
  });
});
