/*
 * Tests which answer `PortfolioReports` puts into the store when answers come late, are refused or
 * empty, or are already on the device. The back end is replaced by a list of open questions, which
 * each test answers by place and in the order it likes.
 */
import { TestBed } from '@angular/core/testing';
import { TradeRecord } from '@protocol/trade/data';
import { TradeRequests } from '@protocol/trade/requests';
import { LocalizationService } from '@app/core/localization/localization.service';
import { PortfolioDataStore } from '../portfolio/portfolio-data-store';
import { HoldingSurroundings, holdingRecord } from '../portfolio/testing';
import { InquiryAnswer, TradeInquiries } from '../response-handler/trade-inquiries.service';
import { PortfolioReports } from './portfolio-reports.service';

const { AdvancedPortfolioDividends, PnLHistory } = TradeRequests;
const [MARCH, APRIL] = [
  { startDate: '2026-03-01', endDate: '2026-03-31', cashAccounts: 'ALL' },
  { startDate: '2026-04-01', endDate: '2026-04-30', cashAccounts: 'ALL' },
] as const;

describe('PortfolioReports', () => {
  let surroundings: HoldingSurroundings;
  let reports: PortfolioReports;
  let store: PortfolioDataStore;
  let questions: { readonly values: readonly unknown[]; readonly answer: (answer: InquiryAnswer) => void }[];

  beforeEach(() => {
    surroundings = new HoldingSurroundings();
    questions = [];
    const ask = (_: TradeRequests, ...values: unknown[]) =>
      new Promise(answer => {
        questions.push({ values, answer });
      });
    TestBed.configureTestingModule({
      providers: [
        ...surroundings.allProviders,
        { provide: TradeInquiries, useValue: { ask } },
        { provide: LocalizationService, useValue: { language: {}, activeLanguageCode: 'EN' } },
      ],
    });
    reports = TestBed.inject(PortfolioReports);
    store = TestBed.inject(PortfolioDataStore);
    surroundings.logIn();
  });

  // The timer fires after the promise steps already queued, so `load()` has got as far as asking,
  // or as taking the answer, before a test goes on.
  const settled = () => new Promise(resolve => setTimeout(resolve));
  // `chartPoints()` leaves out records without a date, so one is given; only the amount tells the
  // reports apart.
  const earned = (amount: number): TradeRecord => ({ portfolioRealizedPnLList: [{ date: '1970-01-01', amount }] });
  const answer = async (place: number, data: TradeRecord) => {
    questions[place]?.answer({ kind: 'answered', data });
    await settled();
  };
  // The second part of a chart point is its value.
  const shown = () => store.advancedPortfolioPnLHistoryData.realized[0]?.[1];

  it('shows the period that was chosen last, whichever answer comes first', async () => {
    void reports.load(PnLHistory, { ...MARCH, currency: 'KWD' });
    await settled();
    void reports.load(PnLHistory, { ...APRIL, currency: 'KWD' });
    await settled();
    // "ALL" has become the numbers of the cash accounts before the question is sent.
    expect(questions[0]?.values).toEqual([{ ...MARCH, cashAccounts: 'C1,C2', currency: 'KWD' }]);
    await answer(1, earned(4));
    // March was wish 1 and the report now stands at wish 2, so `load()` returns before it touches
    // the store and April's 4 stays.
    await answer(0, earned(3));
    expect([shown(), reports.stateOf(PnLHistory), reports.currencyOf(PnLHistory)]).toEqual([4, 'there', 'KWD']);
  });

  it('tells a refused report and an empty one from one that is awaited', async () => {
    void reports.load(AdvancedPortfolioDividends, MARCH);
    await settled();
    expect(reports.stateOf(AdvancedPortfolioDividends)).toBe('awaited');
    questions[0]?.answer({ kind: 'refused', reason: 'Not now', errorCode: undefined, data: {} });
    await settled();
    expect(reports.stateOf(AdvancedPortfolioDividends)).toMatchObject({ kind: 'refused', reason: 'Not now' });
    void reports.load(AdvancedPortfolioDividends, APRIL);
    await settled();
    // The answer's only list is empty, which makes the state "none" and not "there".
    await answer(1, { dividendDetails: [] });
    expect(reports.stateOf(AdvancedPortfolioDividends)).toBe('none');
  });

  it('takes a period from the device again, but not after a sale', async () => {
    surroundings.holdNow(holdingRecord('S1', 'GLF~1010', { qty: 100 }));
    void reports.load(PnLHistory, { ...MARCH, currency: 'KWD' });
    await settled();
    await answer(0, earned(3));
    void reports.load(PnLHistory, { ...APRIL, currency: 'KWD' });
    await settled();
    await answer(1, earned(4));
    // Can be awaited without an answer: the holdings and the currency are those of the kept
    // report, so nothing is asked and the count stays 2.
    await reports.load(PnLHistory, { ...MARCH, currency: 'KWD' });
    expect([questions.length, shown()]).toEqual([2, 3]);
    // 60 in place of 100 changes `owned()`, so the kept report no longer matches and a third
    // question goes out.
    surroundings.holdNow(holdingRecord('S1', 'GLF~1010', { qty: 60 }));
    void reports.load(PnLHistory, { ...MARCH, currency: 'KWD' });
    await settled();
    // Still "there" with that question open, because the same accounts and period keep their
    // figures until newer ones come.
    expect([questions.length, reports.stateOf(PnLHistory)]).toEqual([3, 'there']);
  });
});
