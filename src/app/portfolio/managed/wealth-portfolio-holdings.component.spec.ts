/*
 * Runs the grid of managed holdings against a prepared portfolio page, with the sending of
 * requests replaced by a function that notes them and returns a set outcome. One test follows
 * amounts from a holding to the rows and the total, then changes the portfolio; the other looks at
 * the requests and at a refusal. Outcome and holdings have to be set before show(), because the
 * component asks as soon as it is in view.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { AssetClassTypes, StoreProfileType } from '@protocol/codes/instruments';
import { TradeRequests } from '@protocol/trade/requests';
import { AccountInquiries } from '@app/stores/trading/accounts/account-inquiries.service';
import { HoldingSurroundings, holdingRecord } from '@app/stores/trading/portfolio/testing';
import { TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { TutorialGuideService } from '@app/widget-framework/tour/tutorial-guide.service';
import { openPortfolioPage } from '../../../testing/portfolio-page';
import { english } from '../../../testing/speak-english';
import { WealthPortfolioHoldingsComponent } from './wealth-portfolio-holdings.component';

const fund = { assetClass: AssetClassTypes.MutualFund, tcl1: StoreProfileType.mutualFunds, currency: 'USD' };

describe('WealthPortfolioHoldingsComponent', () => {
  let surroundings: HoldingSurroundings;
  let outcome: object;
  let fixture: ComponentFixture<WealthPortfolioHoldingsComponent>;
  const asked: [TradeRequests, readonly string[]][] = [];

  const text = () => (fixture.nativeElement as HTMLElement).textContent;

  beforeEach(() => {
    outcome = { kind: 'answered', data: {} };
    // The list is shared by the tests and emptied in place, or requests of an earlier test would
    // be counted again.
    asked.length = 0;
    const ask = (...request: [TradeRequests, readonly string[]]) => {
      asked.push(request);
      // The outcome is read at the moment of asking, so a test can replace it after this setup.
      return Promise.resolve(outcome);
    };
    surroundings = openPortfolioPage('KWD', [
      AccountInquiries,
      { provide: TradeInquiries, useValue: { ask } },
      { provide: TutorialGuideService, useValue: { startTutorial: () => undefined, close: () => undefined } },
    ]);
  });

  async function show(): Promise<void> {
    fixture = TestBed.createComponent(WealthPortfolioHoldingsComponent);
    await fixture.whenStable();
  }

  it('writes each product in its own currency, and the sum in that of the page', async () => {
    surroundings.define('CFSFUNDS', 'F1', fund);
    const values = { qty: 10, wealthQuantity: 10, mktPrice: 1200, investmentAmount: 1000, investmentID: 'I1' };
    surroundings.holdNow(holdingRecord('F1', 'CFSFUNDS~F1', values));
    await show();
    // A worth of 1200 against 1000 invested is a gain of 200, or 20 per cent, all in dollars.
    const row = { marketValue: 1200, gainLoss: 200, wealthTotalReturn: 20, currency: 'USD' };
    expect(fixture.componentInstance.wealthPortfolioObjectList()).toMatchObject([row]);
    expect(text()).toContain('360.000'); // one dollar is 0.3 dinars
    // This also leaves F2 in the portfolio store, from which the second show() below starts;
    // otherwise it would begin with F1 and its holding.
    fixture.componentInstance.onSelectedPortfolioChange('F2');
    await fixture.whenStable();
    await expect.poll(text).toContain(english.NO_HOLDINGS);
    // The character before the zero must not be a digit, or the old 360.000 would match as well.
    expect(text()).toMatch(/\D0\.000/);
    await show(); // a phone has opened a ticket meanwhile
    await expect.poll(text).toContain(english.NO_HOLDINGS);
  });

  it('asks for what each kind of portfolio holds, and says when that is refused', async () => {
    outcome = { kind: 'refused', reason: 'The books are being closed' };
    await show();
    expect(asked).toEqual([
      [TradeRequests.FundPortfolio, ['F1', 'F2']],
      [TradeRequests.InvestmentStrategiesPortfolio, ['F1', 'F2']],
      [TradeRequests.FixedIncomePortfolio, ['B1', 'B2']],
    ]);
    await expect.poll(text).toContain('The books are being closed');
    expect(text()).not.toContain('0.000'); // nobody knows what is held
  });
});
