/*
 * Runs the one-stop trading page against a stub block that prints its widget id, symbol code and
 * order side. The text of the page therefore tells which blocks stand there, in which order, and
 * what reached them. Exchange and stock data go into the shared store, from which the component
 * works out its asset class and whether there is an order book. The blocks arrive through
 * promises, so the tests poll for the text instead of reading it once.
 */
import { Component, Input } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { SymbolPair } from '@protocol/price/symbol-key';
import { SymbolChange } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';
import { BaseWidgetComponent } from '../../widget/base-widget.component';
import { OneStopTradingComponent } from './one-stop-trading.component';

/**
 * The semicolon closes the output of a block, so neighbouring blocks stay apart once their text is
 * joined.
 */
@Component({ selector: 'app-block', template: '{{ widgetId }} {{ exgStock?.[1] }} {{ side }};' })
class BlockComponent extends BaseWidgetComponent {
  @Input() isOneStopTrade = false;
  protected side = '';

  /**
   * A change that brings no event empties the side again, so a printed side came with the latest
   * change.
   */
  protected override onSymbolChange(
    _previous: SymbolPair | undefined,
    _current: SymbolPair,
    event?: SymbolChange,
  ): void {
    this.side = event?.orderSide ?? '';
  }
}

const block = () => Promise.resolve(BlockComponent);

describe('OneStopTradingComponent', () => {
  let fixture: ComponentFixture<OneStopTradingComponent>;
  // Runs of white space shrink to one space; an empty side therefore still leaves a space, as in
  // "AVRB ;".
  const text = () => (fixture.nativeElement as HTMLElement).textContent.replace(/\s+/g, ' ').trim();

  beforeEach(() => {
    // Without the face lift the component swaps the workstation ticket for the classic one, hence
    // a loader for orderTicket. The lack of optionProfileOverview matters to the option test.
    const loaders = { detailQuote: block, marketDepth: block, orderTicket: block, fixedIncomePricing: block };
    TestBed.configureTestingModule({ providers: [provideRouter([]), { provide: VIEW_LOADERS, useValue: loaders }] });
    UserState.getInstance().defaultSymbol = { exchangeCode: 'KAD', symbolCode: 'AVRB' };
    fixture = TestBed.createComponent(OneStopTradingComponent);
  });

  it('places the order book between the quote and the ticket, and all of them follow the symbol', async () => {
    const exchange = TestBed.inject(ExchangeDataStore).getOrAddExchange('KAD');
    // One kind of market depth is enough to bring in the order book; the next test sets none and
    // gets two blocks.
    exchange.setValues({ offered: String(ExchangeFeature.MarketDepthByPrice) });
    await expect.poll(text).toBe('detailQuote AVRB ;marketDepth AVRB ;orderTicket AVRB ;');
    const event = { exchangeCode: 'KAD', symbolCode: 'TLMR', orderSide: '2' };
    TestBed.inject(NotificationService).notify(NotificationTypes.SymbolChange, event);
    // The side shows in the quote and the ticket, while the order book takes the new symbol
    // without it.
    await expect.poll(text).toBe('detailQuote TLMR 2;marketDepth TLMR ;orderTicket TLMR 2;');
  });

  it('leaves the order book out where there is none', async () => {
    await expect.poll(text).toBe('detailQuote AVRB ;orderTicket AVRB ;');
  });

  it('shows an option in an area like a share, as long as options have no profile', async () => {
    TestBed.inject(ExchangeDataStore).getOrAddStock(['KAD', 'AVRB']).setReferenceData({
      assetClass: AssetClassTypes.Options,
    });
    // The outlet makes it an area. The option profile would also need its view among the loaders,
    // so the quote and the ticket remain.
    fixture.componentRef.setInput('outletId', 'widget4');
    await expect.poll(() => (fixture.nativeElement as HTMLElement).querySelectorAll('app-block').length).toBe(2);
  });

  it('shows the blocks of a bond', async () => {
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['KAD', 'AVRB']);
    stock.setReferenceData({ assetClass: AssetClassTypes.FixedIncome });
    // Anchored at the end only, so the text before the quote is left open.
    await expect.poll(text).toMatch(/detailQuote AVRB ;$/);
    // The two blocks are the pricing and the quote: chart and bond ticket have no loader here.
    expect((fixture.nativeElement as HTMLElement).querySelectorAll('app-bond-summary app-block')).toHaveLength(2);
  });
});
