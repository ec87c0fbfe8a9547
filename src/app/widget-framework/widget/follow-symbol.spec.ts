import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { BaseWidgetComponent } from './base-widget.component';
import { followSymbol } from './follow-symbol';

const { SnapshotSymbol, DepthByPriceAllRecords } = PriceMessageTypes;

@Component({ template: '{{ stock()?.live()?.symbolCode }} {{ stock.isKnown() }}' })
class BookComponent extends BaseWidgetComponent {
  readonly hasBook = signal(false);
  readonly stock = followSymbol({
    // Reads a signal, so setting `hasBook` makes the list of feeds be worked out again at the next
    // tick.
    feeds: () => (this.hasBook() ? [SnapshotSymbol, DepthByPriceAllRecords] : [SnapshotSymbol]),
  });
}

describe('followSymbol', () => {
  const price = new PriceSurroundings();

  function sent(): string[] {
    // `splice(0)` empties the record, so each call returns only what was requested since the one
    // before. Requests of other channels are dropped with it.
    const requests = price.requests.splice(0).filter(({ channel }) => channel === Channels.Price);
    return requests.map(({ subscribe, type, parameters }) => {
      // A subscription to the quote of `['GLF', 'A']` becomes `+SnapshotSymbol A`, its release
      // `-SnapshotSymbol A`.
      return `${subscribe ? '+' : '-'}${PriceMessageTypes[type]} ${parameters.exgSyms?.[0]?.[1] ?? ''}`;
    });
  }

  async function show(symbol: SymbolPair) {
    TestBed.configureTestingModule({ providers: [...price.providers, provideRouter([])] });
    const fixture = TestBed.createComponent(BookComponent);
    fixture.componentRef.setInput('exgStock', symbol);
    await fixture.whenStable();
    return fixture;
  }

  it('holds the feeds of the symbol that its widget shows, as long as the widget is in view', async () => {
    const fixture = await show(['GLF', 'A']);
    expect(sent()).toEqual(['+SnapshotSymbol A']);
    fixture.componentInstance.hasBook.set(true);
    TestBed.tick();
    // The quote is missing here because a feed that is already held must not be requested again.
    expect(sent()).toEqual(['+DepthByPriceAllRecords A']);

    fixture.changeDetectorRef.detach(); // as the page of a route that is kept
    fixture.componentInstance.disappear();
    TestBed.tick();
    expect(sent()).toEqual(['-SnapshotSymbol A', '-DepthByPriceAllRecords A']);
    fixture.componentInstance.appear();
    TestBed.tick();
    expect(sent()).toHaveLength(2);
    fixture.destroy();
    expect(sent()).toHaveLength(2);
  });

  it('tells when it is known what kind of symbol it is', async () => {
    const fixture = await show(['GLF', 'A']);
    const element = fixture.nativeElement as HTMLElement;
    expect(element.textContent).toBe('A false');
    expect(price.requests.map(({ type }) => type)).toContain(PriceMessageTypes.SymbolMeta);
    // The store hands out the entity that the widget follows, so even empty reference data turn
    // its flag to true.
    TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', 'A']).setReferenceData({});
    await vi.waitFor(() => {
      expect(element.textContent).toBe('A true');
    });
  });
});
