import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { Subject } from 'rxjs';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OptionStrategyType, OptionType } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NotificationTypes } from '@app/core/events/notification-types';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { OptionTerm, groupRows } from '@app/stores/market-data/options/option-chain';
import { OptionDataStore, OptionStoreUpdate } from '@app/stores/market-data/options/option-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { OptionChainRowEntity } from '@app/stores/market-data/quotes/option-chain-row-entity';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { UserState } from '@auth/user-state';
import { OrderTicketWrapperComponent } from './order-ticket-wrapper.component';

@Component({ selector: 'app-fund-ticket', template: '{{ exgStock() }}' })
class FundTicketComponent {
  readonly exgStock = input<SymbolPair>();
}
@Component({ selector: 'app-option-ticket', template: '' })
class OptionTicketComponent {}
@Component({ selector: 'app-share-ticket', template: '{{ exgStock() }}' })
class ShareTicketComponent {
  readonly exgStock = input<SymbolPair>();
}

const EXPIRY = '20270115';

describe('OrderTicketWrapperComponent', () => {
  let desk: TradingDesk;
  let chain: Subject<OptionStoreUpdate>;

  beforeEach(() => {
    const useValue = {
      [WidgetTypes.OrderTicket]: () => Promise.resolve(ShareTicketComponent),
      [WidgetTypes.FundOrderTicket]: () => Promise.resolve(FundTicketComponent),
      [WidgetTypes.OptionOrderTicket]: () => Promise.resolve(OptionTicketComponent),
    };
    TestBed.overrideProvider(VIEW_LOADERS, { useValue });
    desk = new TradingDesk();
    chain = new Subject();
    const store = TestBed.inject(OptionDataStore);
    vi.spyOn(store, 'getOptionStoreUpdate').mockReturnValue(chain);
    vi.spyOn(store, 'requestAdjustedOptionChainMeta').mockReturnValue();
    vi.spyOn(TestBed.inject(OrderTickets), 'findTicket').mockResolvedValue(WidgetTypes.OrderTicket);
    desk.list('1010');
    desk.list('FUND', { assetClass: AssetClassTypes.MutualFund });
  });

  const page = () => document.querySelector('app-order-ticket-wrapper');

  function open(symbolCode: string): void {
    const data = { exchangeCode: 'GLF', symbolCode, orderSide: OrderSides.Sell };
    TestBed.inject(MatDialog).open(OrderTicketWrapperComponent, { data, hasBackdrop: false });
  }

  it('shows the ticket for its own symbol, whatever the application shows', async () => {
    UserState.getInstance().defaultSymbol = { exchangeCode: 'GLF', symbolCode: 'FUND' };
    open('1010');
    await vi.waitFor(() => {
      expect(page()?.querySelector('app-share-ticket')?.textContent).toBe('GLF,1010');
    });
    desk.bus.notify(NotificationTypes.SymbolChange, { exchangeCode: 'GLF', symbolCode: 'FUND' });
    await new Promise(resolve => setTimeout(resolve));
    expect(page()?.querySelector('app-share-ticket')?.textContent).toBe('GLF,1010');
    TestBed.inject(MatDialog).closeAll();
    open('FUND');
    await vi.waitFor(() => {
      expect(document.querySelector('app-fund-ticket')?.textContent).toBe('GLF,FUND');
    });
  });

  it('tells the ticket for options once where its contract stands, or that there is none', async () => {
    const told: unknown[] = [];
    desk.bus.listen(NotificationTypes.OrderTicketDataLoaded, message => told.push(message), true);
    const contract = { assetClass: AssetClassTypes.Options, optionDate: EXPIRY, underlingStock: '1010' };
    for (const code of ['CALL', 'PUT', 'GONE']) desk.list(code, contract);
    const stocks = TestBed.inject(ExchangeDataStore);
    const [call, put, share] = ['CALL', 'PUT', '1010'].map(code => stocks.getOrAddStock(['GLF', code]));
    if (!call || !put || !share) throw new Error('The store has lost a symbol');
    const rows = [{ term: OptionTerm.Monthly, entity: new OptionChainRowEntity(call, put, share) }];
    const update = { basePath: 'GLF~1010', expDatesList: [EXPIRY], optChainExpDatesList: [] };
    const tellChain = () => {
      chain.next({ ...update, dataMap: {} }); // another expiry has come first
      chain.next({ ...update, dataMap: { [EXPIRY]: groupRows(rows) } });
    };
    open('PUT');
    await vi.waitFor(() => {
      expect(page()?.querySelector('app-option-ticket')).not.toBeNull();
    });
    tellChain();
    tellChain();
    const found = { optionType: OptionType.Put, selectedStrategy: OptionStrategyType.LongPut, symbolCode: 'PUT' };
    const place = { selectedTerm: OptionTerm.Monthly, selectedExpDate: EXPIRY, orderSide: OrderSides.Sell };
    await vi.waitFor(() => {
      expect(told).toMatchObject([{ type: AssetClassTypes.Options, data: { ...found, ...place, stockEntity: put } }]);
    });
    TestBed.inject(MatDialog).closeAll();
    open('GONE');
    await vi.waitFor(() => {
      expect(chain.observed).toBe(true);
    });
    tellChain();
    await vi.waitFor(() => {
      expect(document.body.textContent).toContain('CONTRACT_NOT_FOUND');
    });
    expect(told).toHaveLength(1);
  });
});
