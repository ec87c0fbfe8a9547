/*
 * Opens the wrapper in a real dialog and checks which ticket it shows and what it hands over.
 * Three stub tickets take the place of the real ones through the view loaders, and a trading desk
 * supplies symbols and records price requests. The option tests play the price server: they wait
 * until the chain has been asked for, then pass an answer to the registered handlers. Most
 * expectations wait, since views and answers arrive asynchronously.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OptionStrategyType, OptionType } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NotificationTypes } from '@app/core/events/notification-types';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { FoundContract } from '@app/stores/market-data/options/find-contract';
import { OptionTerm } from '@app/stores/market-data/options/option-chain';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { OptionTicketOrder } from '@app/stores/trading/options/option-ticket-data';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { UserState } from '@auth/user-state';
import { OrderTicketWrapperComponent } from './order-ticket-wrapper.component';

@Component({ selector: 'app-fund-ticket', template: '{{ exgStock() }}' })
class FundTicketComponent {
  readonly exgStock = input<SymbolPair>();
}
/**
 * Each option ticket adds itself on creation, so the length tells how many were made, not just
 * whether one is visible now.
 */
const shown: OptionTicketComponent[] = [];
@Component({ selector: 'app-option-ticket', template: '' })
class OptionTicketComponent {
  readonly contract = input<FoundContract>();
  readonly optionOrder = input<OptionTicketOrder>();

  constructor() {
    shown.push(this);
  }
}
@Component({ selector: 'app-share-ticket', template: '{{ exgStock() }}' })
class ShareTicketComponent {
  readonly exgStock = input<SymbolPair>();
}

/**
 * Contracts, chain and answer share this date; the wrapper looks up the chain's data by the
 * contract's own date.
 */
const EXPIRY = '20270115';

describe('OrderTicketWrapperComponent', () => {
  let desk: TradingDesk;

  beforeEach(() => {
    const useValue = {
      [WidgetTypes.OrderTicket]: () => Promise.resolve(ShareTicketComponent),
      [WidgetTypes.FundOrderTicket]: () => Promise.resolve(FundTicketComponent),
      [WidgetTypes.OptionOrderTicket]: () => Promise.resolve(OptionTicketComponent),
    };
    // Providers can be overridden only until the test injector is first used, so this comes before
    // the inject call below.
    TestBed.overrideProvider(VIEW_LOADERS, { useValue });
    desk = new TradingDesk();
    // Answers with the share ticket for whatever symbol is asked. When a fund or an option shows
    // another ticket, the wrapper itself must have chosen it by asset class.
    vi.spyOn(TestBed.inject(OrderTickets), 'findTicket').mockResolvedValue(WidgetTypes.OrderTicket);
    desk.list('1010');
    desk.list('FUND', { assetClass: AssetClassTypes.MutualFund });
  });

  // The dialog is rendered in an overlay on the document, not in a fixture, hence the search from
  // the document.
  const page = () => document.querySelector('app-order-ticket-wrapper');

  function open(symbolCode: string): void {
    const optionOrder: OptionTicketOrder = { orderSide: OrderSides.Sell };
    const data = { exchangeCode: 'GLF', symbolCode, orderSide: OrderSides.Sell, optionOrder };
    TestBed.inject(MatDialog).open(OrderTicketWrapperComponent, { data, hasBackdrop: false });
  }

  it('shows the ticket for its own symbol, whatever the application shows', async () => {
    // The application's symbol is deliberately another one, with another ticket: taking the wrong
    // source would show the fund ticket.
    UserState.getInstance().defaultSymbol = { exchangeCode: 'GLF', symbolCode: 'FUND' };
    open('1010');
    await vi.waitFor(() => {
      expect(page()?.querySelector('app-share-ticket')?.textContent).toBe('GLF,1010');
    });
    desk.bus.notify(NotificationTypes.SymbolChange, { exchangeCode: 'GLF', symbolCode: 'FUND' });
    // Gives a wrong reaction time to show. Without the pause the old text would still be there and
    // the test would pass regardless.
    await new Promise(resolve => setTimeout(resolve));
    expect(page()?.querySelector('app-share-ticket')?.textContent).toBe('GLF,1010');
    TestBed.inject(MatDialog).closeAll();
    open('FUND');
    await vi.waitFor(() => {
      expect(document.querySelector('app-fund-ticket')?.textContent).toBe('GLF,FUND');
    });
  });

  describe('for an option', () => {
    const contract = { assetClass: AssetClassTypes.Options, optionDate: EXPIRY, underlingStock: '1010' };
    const [call, put] = ['CALL', 'PUT'].map(code => {
      return { ...contract, exchangeCode: 'GLF', symbolCode: code, dispCode: code };
    });
    const dates = { optionDate: EXPIRY, term: 'M' };
    // One row with call and put at the same strike of 250. GONE is listed as a contract below but
    // has no place here.
    const chain = { DATES: [dates], ROWS: [{ ...dates, rootSymbol: '1010', strikePrice: 250, call, put }] };

    beforeEach(() => {
      // Emptied in place, because the stub's constructor pushes into this very array and it
      // outlives each test.
      shown.length = 0;
      for (const code of ['CALL', 'PUT', 'GONE']) desk.list(code, contract);
    });

    const asked = () => desk.surroundings.priceRequests.filter(({ prm }) => prm === EXPIRY).length;

    async function openAndAnswer(symbolCode: string, values: object): Promise<void> {
      // Counted against the number before, so that earlier requests don't matter: with 2 so far,
      // the answer is held back until there are 3.
      const before = asked();
      open(symbolCode);
      await vi.waitFor(() => {
        expect(asked()).toBe(before + 1);
      });
      answer(values);
    }

    function answer(values: object): void {
      // The values come last and can add to the message or replace parts of it: a chain for
      // success, a status for failure.
      const parsed = { MT: PriceMessageTypes.OptionChain, TKN: ['GLF~1010', EXPIRY], ...values };
      for (const handle of TestBed.inject(PriceAnswerHandlers).find(parsed)) handle(parsed);
    }

    it('hands its ticket the contract with its place in the chain, and what was known of the order', async () => {
      await openAndAnswer('PUT', chain);
      const stockEntity = TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', 'PUT']);
      const found = { optionType: OptionType.Put, selectedStrategy: OptionStrategyType.LongPut };
      await vi.waitFor(() => {
        expect(shown).toHaveLength(1);
      });
      expect(shown[0]?.contract()).toMatchObject({ ...found, selectedTerm: OptionTerm.Monthly, stockEntity });
      expect(shown[0]?.optionOrder()).toEqual({ orderSide: OrderSides.Sell });
      // The same chain once more must only refresh the inputs. A second entry in shown would mean
      // that the ticket was rebuilt and what had been typed was lost.
      answer(chain);
      await new Promise(resolve => setTimeout(resolve));
      expect(shown).toHaveLength(1);
    });

    it('says that there is no such contract', async () => {
      await openAndAnswer('GONE', chain);
      await vi.waitFor(() => {
        expect(page()?.textContent).toContain('CONTRACT_NOT_FOUND');
      });
      // The message alone isn't enough: no option ticket may have been created behind it either.
      expect(shown).toEqual([]);
    });

    it('says that the contracts could not be had, and asks again', async () => {
      await openAndAnswer('CALL', { STC: -1 });
      await vi.waitFor(() => {
        expect(page()?.textContent).toContain('DATA_NOT_LOADED');
      });
      // The click asks again synchronously, so the answer can follow at once. It now holds the
      // chain, and the ticket that was held back appears.
      page()?.querySelector<HTMLElement>('app-data-state button')?.click();
      answer(chain);
      await vi.waitFor(() => {
        expect(shown).toHaveLength(1);
      });
    });
  });
});
