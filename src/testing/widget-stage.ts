import { DestroyRef, Type, inject, provideEnvironmentInitializer } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { provideRouter } from '@angular/router';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { FRAMES } from '@app/core/platform/browser';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { UserState } from '@auth/user-state';

/** A widget of one symbol before a price back end that says what the test says. */
export class WidgetStage<Widget extends BaseWidgetComponent> {
  readonly price = new PriceSurroundings();
  private shown: ComponentFixture<Widget> | undefined;

  constructor(private readonly type: Type<Widget>) {
    TestBed.configureTestingModule({
      providers: [
        ...this.price.providers,
        provideRouter([]),
        provideEnvironmentInitializer(forgetCustomerAtEnd),
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
        { provide: FRAMES, useValue: { next: (run: () => void) => this.nextFrame(run) } },
      ],
    });
  }

  get fixture(): ComponentFixture<Widget> {
    if (!this.shown) throw new Error('The widget is not shown');
    return this.shown;
  }

  get text(): string {
    return (this.fixture.nativeElement as HTMLElement).textContent.replace(/\s+/g, ' ').trim();
  }

  stock(pair: SymbolPair, referenceData?: object): StockEntity {
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(pair);
    if (referenceData) stock.setReferenceData(referenceData);
    return stock;
  }

  async show([exchangeCode, symbolCode]: SymbolPair, fields: object = {}): Promise<void> {
    UserState.getInstance().defaultSymbol = { exchangeCode, symbolCode };
    this.shown = TestBed.createComponent(this.type);
    Object.assign(this.shown.componentInstance, fields);
    await this.shown.whenStable();
  }

  async choose(pair: SymbolPair): Promise<void> {
    this.fixture.componentInstance.changeSymbol(pair);
    await this.fixture.whenStable();
  }

  /** The feeds that the widget has taken and not let go, such as "20 GLF~1010". */
  held(): string[] {
    const holders = new Map<string, number>();
    for (const { channel, subscribe, type, parameters } of this.price.requests) {
      if (channel !== Channels.Price) continue;
      const { exgSym, exgSyms = exgSym ? [exgSym] : [] } = parameters;
      for (const pair of exgSyms) {
        const feed = `${PriceMessageTypes[type]} ${symbolKey(...pair)}`;
        holders.set(feed, (holders.get(feed) ?? 0) + (subscribe ? 1 : -1));
      }
    }
    return [...holders].flatMap(([feed, count]) => Array.from({ length: count }, () => feed));
  }

  private nextFrame(run: () => void): () => void {
    const timer = setTimeout(run);
    return () => {
      clearTimeout(timer);
    };
  }
}

/** The state of the session outlives a test, so the next one would begin with its symbol. */
function forgetCustomerAtEnd(): void {
  inject(DestroyRef).onDestroy(() => {
    UserState.getInstance().clearInstance(true);
  });
}
