/*
 * Checks the header on its own, without a router: which prices it subscribes to, how it marks a
 * delayed price and which order buttons it offers. Subscriptions are caught at the price service
 * and kept as a list of symbol codes, so a case can compare what is followed at a given moment.
 */
import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { Channels } from '@protocol/codes/connections';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { LocalizationService } from '@app/core/localization/localization.service';
import { PriceService } from '@app/core/price/price.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { OrderTickets } from '../order-tickets/order-tickets.service';
import { UsStockHeaderPageComponent } from './us-stock-header-page.component';

describe('UsStockHeaderPageComponent', () => {
  let followed: string[];

  beforeEach(() => {
    followed = [];
    // Each text is its own key, so a case can look for DELAYED whatever the language.
    const language = new Proxy({}, { get: (_target, key) => String(key) });
    TestBed.configureTestingModule({
      providers: [
        { provide: LocalizationService, useValue: { language, activeLanguageCode: 'EN' } },
        { provide: MatDialog, useValue: {} },
      ],
    });
    // Plays the part of the price server. A wanted ['GLF', 'B'] adds B to the list and an unwanted
    // one removes it; requests on other channels are ignored.
    vi.spyOn(TestBed.inject(PriceService), 'sendToPrice').mockImplementation((isWanted, channel, { exgSyms }) => {
      const code = exgSyms?.[0]?.[1] ?? '';
      if (channel === Channels.Price) followed = isWanted ? [...followed, code] : followed.filter(one => one !== code);
    });
  });

  afterEach(() => {
    vi.restoreAllMocks();
  });

  // The asset class has to be known before the component is created, since it decides which
  // buttons appear.
  async function create(assetClass = AssetClassTypes.Equity) {
    TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', 'A']).setReferenceData({ assetClass });
    const fixture = TestBed.createComponent(UsStockHeaderPageComponent);
    fixture.componentRef.setInput('exgStock', ['GLF', 'A']);
    await fixture.whenStable();
    const buttons = () => [
      ...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLButtonElement>('.actions .btn'),
    ];
    return { fixture, buttons };
  }

  it('follows the prices of the symbol that it shows, and of no other', async () => {
    const { fixture } = await create();
    for (const code of ['B', 'C']) {
      fixture.componentRef.setInput('exgStock', ['GLF', code]);
      await fixture.whenStable();
      // After the step from B to C the list holds C alone, so B was given up and C was requested
      // once.
      expect(followed).toEqual([code]);
    }
    fixture.destroy();
    expect(followed).toEqual([]);
  });

  it('marks a price that arrives late', async () => {
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', 'A']);
    stock.setValues({ lastTradePrice: 250.5, isDelayed: true });
    const { fixture } = await create();
    expect((fixture.nativeElement as HTMLElement).querySelector('app-delayed-chip')?.textContent).toContain('DELAYED');
  });

  // In the last row trading is off and yet the single button for options stays enabled.
  it.each([
    [AssetClassTypes.Equity, true, ['btn btn-buy', 'btn btn-sell'], false],
    [AssetClassTypes.Equity, false, ['btn btn-buy', 'btn btn-sell'], true],
    [AssetClassTypes.Options, false, ['btn'], false],
  ])('offers for a symbol of class %s, trading: %s, the orders %j', async (assetClass, isTraded, looks, disabled) => {
    vi.spyOn(TestBed.inject(TradeHelperService), 'isTradeEnabledExchange').mockReturnValue(isTraded);
    vi.spyOn(TestBed.inject(OrderTickets), 'canOpen').mockReturnValue(true);
    const { buttons } = await create(assetClass);
    expect(buttons().map(({ className }) => className)).toEqual(looks);
    // On an empty list every() is true, so the comparison of the classes above also proves that
    // there are buttons.
    expect(buttons().every(button => button.disabled)).toBe(disabled);
  });
});
