/*
 * Renders the whole research tab, feeds it one recommendation and checks the word and the CSS
 * class that the panel gives to each action.
 */
import { WidgetStage } from '../../../testing/widget-stage';
import { CompanyResearchComponent } from './company-research.component';

const SHARE = { exchangeCode: 'GLF', symbolCode: '1010' };

describe('OpenRtaPanelComponent', () => {
  it.each([
    ['BUY', 'BUY', 'green-text'],
    ['buy', 'BUY', 'green-text'],
    ['Sell', 'SELL', 'red-text'],
    ['Hold', 'Hold', ''],
    [1, '1', ''],
  ])('tells nobody to sell unless the advice says so: %s', async (action, text, colour) => {
    const stage = new WidgetStage(CompanyResearchComponent);
    await stage.show(['GLF', '1010']);
    const advice = { ...SHARE, action, title: 'Results', entryPrice: 200, startDate: '20250603080000' };
    // The token names the same exchange and symbol as the stage shows, GLF and 1010.
    stage.price.receive({ MT: 42, TKN: 'fd|GLF~1010|SEGMENTS|0', RTA: [advice] });
    // The answer must have been rendered before the element is looked up.
    await stage.fixture.whenStable();
    const word = (stage.fixture.nativeElement as HTMLElement).querySelector('app-open-rta-panel p b');
    expect([word?.textContent, word?.className]).toEqual([text, colour]);
  });
});
