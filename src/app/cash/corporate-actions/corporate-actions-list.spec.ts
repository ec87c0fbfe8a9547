/*
 * Opens the list with a clock set by the test and answers its requests by hand through the
 * `TradingDesk`. The cases follow the paging and the terms that are sent, then the label each kind
 * of event gets, then the end of a deadline on two calendars, and last a customer without
 * portfolios. Answers arrive asynchronously, so what follows from them is polled.
 */
import { TestBed } from '@angular/core/testing';
import { CorporateActionParticipation, ElectionStatus } from '@protocol/codes/corporate-actions';
import { TradeRequests } from '@protocol/trade/requests';
import { CLOCK } from '@app/core/platform/browser';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { dateProviders } from '@app/widget-framework/shared-controls/page-date-adapter';
import { firstChoice, termsOf } from './corporate-action-terms';
import { CorporateActionsListComponent } from './corporate-actions-list.component';

/**
 * Months count from 0, so 4 is May. Noon in local time makes it 21 May wherever the tests run.
 */
const NOW = new Date(2026, 4, 21, 12).getTime();
const { Mandatory, Voluntary } = CorporateActionParticipation;
const { APPROVED, NO_ELECTION, NOT_ELECTED, PENDING, REJECTED } = ElectionStatus;

describe('CorporateActionsListComponent', () => {
  let desk: TradingDesk;
  let now: number;

  beforeEach(() => {
    now = NOW;
    // Reads `now` at each call, so a test can move the time after this setup.
    const clock = { now: () => now };
    // Has to come before anything is injected, as `TestBed` takes no further providers after that.
    TestBed.configureTestingModule({ providers: [dateProviders, { provide: CLOCK, useValue: clock }] });
    desk = new TradingDesk();
  });

  // Asks the desk anew each time, so that later requests are found by their index.
  const upcoming = () => desk.requests(TradeRequests.UpcomingCorporateActions);
  // Distinct references, because the grid makes its row ids from them.
  const records = (count: number) =>
    Array.from({ length: count }, (_, index) => ({ corporateActionEventReference: `E${index}` }));

  it('leafs through the events of the coming week, and begins anew with each search', async () => {
    const fixture = await desk.open(CorporateActionsListComponent);
    const list = fixture.componentInstance;
    // 45 events at 20 to a page make 3 pages, the last with 5.
    desk.answer(upcoming()[0], { corporateActionsRecordList: records(20), totalRecords: 45 });
    await expect.poll(() => list.paginationData()).toMatchObject({ currentPage: 1, noOfPages: 3 });
    list.loadNextPage();
    desk.answer(upcoming()[1], { corporateActionsRecordList: records(20), totalRecords: 45 });
    await expect.poll(() => list.paginationData().currentPage).toBe(2);
    // Searched from page 2, yet the request must begin at record 1 again.
    list.filterCorporateActions({ ...termsOf(firstChoice(false, NOW)), selectedCAType: Voluntary });
    // "Upcoming" is already chosen, so pressing it must ask nothing: a fourth request would fail
    // the comparison below.
    (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('[aria-pressed=true]')?.click(); // "Upcoming"
    // What the first request carries; the others differ from it in one field each. The week runs
    // from 21 May to seven days later, 28 May.
    const question = {
      securityAccountList: expect.arrayContaining(['S1', 'S2']) as unknown,
      corporateActionType: '',
      corporateActionEvent: '*',
      exchangeCode: '*',
      symbolCode: '*',
      fromDate: '20260521',
      toDate: '20260528',
      sortField: 'CA_KVR_ELEC_DTE',
      sortOrder: 'DSC',
      firstRecord: 1,
      pageSize: 20,
    };
    expect(upcoming().map(({ value }) => value)).toEqual([
      question,
      { ...question, firstRecord: 21 },
      { ...question, corporateActionType: Voluntary },
    ]);
  });

  // Each row gives the fields that differ from an open voluntary event due on 1 June 2026, and the
  // label expected for it. The clock stands at 21 May, so a deadline of that day still counts and
  // one of 20 May does not.
  it.each([
    ['a choice that is open', { status: NOT_ELECTED }, 'ELECT'],
    ['one that can be changed', { status: PENDING }, 'CHANGE_ELECTION'],
    ['one that was rejected', { status: REJECTED }, 'ELECT'],
    ['one that holds', { status: APPROVED }, ''],
    ['one on the last day', { status: NOT_ELECTED, corporateActionKVRElectionDeadline: '2026-05-21' }, 'ELECT'],
    [
      'one until a day that is written otherwise',
      { status: NOT_ELECTED, corporateActionKVRElectionDeadline: '10-06-2026' },
      'ELECT',
    ],
    ['one after it', { status: NOT_ELECTED, corporateActionKVRElectionDeadline: '20-05-2026' }, ''],
    ['one without a last day', { status: NOT_ELECTED, corporateActionKVRElectionDeadline: undefined }, 'ELECT'],
    ['the form of what comes anyway', { status: NOT_ELECTED, corporateActionType: Mandatory }, 'ELECT'],
    ['an event without a choice', { status: NO_ELECTION, corporateActionType: Mandatory }, ''],
    [
      'one that nobody is asked about',
      { status: NOT_ELECTED, corporateActionType: Mandatory, corporateActionKVRElectionDeadline: undefined },
      '',
    ],
  ])('offers for %s: %s', async (_case, event, label) => {
    const list = (await desk.open(CorporateActionsListComponent)).componentInstance;
    const voluntary = { corporateActionType: Voluntary, corporateActionKVRElectionDeadline: '2026-06-01' };
    // The fields of the case come last and win. A deadline given as undefined thus removes the
    // usual one instead of leaving it.
    const corporateActionsRecordList = [{ corporateActionEventReference: 'E1', ...voluntary, ...event }];
    desk.answer(upcoming()[0], { corporateActionsRecordList, totalRecords: 1 });
    await expect.poll(() => list.corporateActionsList().map(row => row.label)).toEqual([label]);
  });

  // 02:00 UTC on 22 May less 240 minutes is 22:00 on 21 May for the customer in America. 20:00 UTC
  // on 21 May plus 330 minutes is 01:30 on 22 May in India, where only the market's calendar keeps
  // the day open.
  it.each([
    ['of the customer in America', '2026-05-22T02:00:00Z', 240],
    ['of the market, for a customer in India', '2026-05-21T20:00:00Z', -330],
  ])('offers a choice until its last day ends on the calendar %s', async (_whose, moment, offset) => {
    // Set before the list is opened, which reads the clock as it is created.
    now = Date.parse(moment);
    // The offset is the minutes from local time to UTC: positive west of it, negative east.
    const minutesToUtc = vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(offset);
    const list = (await desk.open(CorporateActionsListComponent)).componentInstance;
    const corporateActionsRecordList = ['2026-05-20', '2026-05-21'].map(corporateActionKVRElectionDeadline => ({
      corporateActionEventReference: corporateActionKVRElectionDeadline,
      corporateActionType: Voluntary,
      status: NOT_ELECTED,
      corporateActionKVRElectionDeadline,
    }));
    desk.answer(upcoming()[0], { corporateActionsRecordList, totalRecords: 2 });
    // 20 May has ended on both calendars; 21 May has not ended on one of them, which is enough.
    await expect.poll(() => list.corporateActionsList().map(row => row.label)).toEqual(['', 'ELECT']);
    // The spy sits on the prototype that all dates share, so it would reach into later tests.
    minutesToUtc.mockRestore();
  });

  it('asks for nothing, and says so, without a portfolio', async () => {
    // Emptied before opening, because the list asks as soon as it appears.
    TestBed.inject(TradeUserDataStore).userEntity.portfolioList = [];
    const fixture = await desk.open(CorporateActionsListComponent);
    expect(upcoming()).toEqual([]);
    await expect.poll(() => (fixture.nativeElement as HTMLElement).textContent).toContain('NO_EVENTS');
  });
});
