/*
 * Plays price answers into a page with one exchange and two stocks, and checks which rankings,
 * stocks and messages come of them. The page is shown before each test; receive then hands over an
 * answer and waits until the page has settled, so that each expectation sees the finished text.
 */
import { TestBed } from '@angular/core/testing';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { UserState } from '@auth/user-state';
import { WidgetStage } from '../../../testing/widget-stage';
import { TopStocksComponent } from './top-stocks.component';

describe('TopStocksComponent', () => {
  let stage: WidgetStage<TopStocksComponent>;

  beforeEach(async () => {
    stage = new WidgetStage(TopStocksComponent);
    const exchange = TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF');
    exchange.setValues({ dispExgCode: 'GULF', enabled: '50', currency: 'KWD' });
    stage.stock(['GLF', '1010'], { dispCode: 'BANK' });
    stage.stock(['GLF', '1011'], { dispCode: 'WALL' });
    // Has to be set before the page is shown. With a single exchange the choice has no entry for
    // all of them.
    UserState.getInstance().exchangeList = ['GLF'];
    await stage.show(['GLF', '1010']);
  });

  async function receive(answer: object): Promise<void> {
    // The answer is spread last, so an STC of -119 in it takes the place of the 200 here.
    stage.price.receive({ MT: 99, TKN: 'GLF', STC: 200, ...answer });
    await stage.fixture.whenStable();
  }
  const symbols = () =>
    [...(stage.fixture.nativeElement as HTMLElement).querySelectorAll('li .sym')].map(({ textContent }) => textContent);

  it('shows the rankings that have somebody in them, and leads to the stock', async () => {
    const items = [
      { exchangeCode: 'GLF', symbolCode: '1010', value: 12 },
      { exchangeCode: 'GLF', symbolCode: '1011', value: 9 },
    ];
    await receive({ TYP: 1, TOPSTOCKS: { topPERatio: items } });
    expect(stage.text).toContain('FUNDAMENTALTOP_PE');
    expect(stage.text).not.toContain('PERFORMANCE');
    // This ranking is ascending, so 1011 with 9 comes before 1010 with 12, though it was sent
    // second.
    expect(symbols()).toEqual(['WALL', 'BANK']);
    const openView = vi.spyOn(TestBed.inject(SymbolPopups), 'openView').mockReturnValue();
    (stage.fixture.nativeElement as HTMLElement).querySelector<HTMLButtonElement>('li button')?.click();
    expect(openView.mock.lastCall?.[1]).toMatchObject({ exchangeCode: 'GLF', symbolCode: '1011' });
  });

  it('says that there is nothing only when both answers say so', async () => {
    await receive({ TYP: 1, STC: -119 });
    // The lists of TYP 2 are still awaited, and that outweighs an answer with nothing in it.
    expect(stage.text).not.toContain('NO_DATA_AVAILABLE');
    await receive({ TYP: 2, STC: -1 });
    // A failure of one answer outweighs the emptiness of the other.
    expect(stage.text).toContain('DATA_NOT_LOADED');
    await receive({ TYP: 2, STC: -119 });
    expect(stage.text).toContain('NO_DATA_AVAILABLE');
  });
});
