import { TestBed } from '@angular/core/testing';
import { AccountCategory } from '@protocol/codes/accounts';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradeRequests } from '@protocol/trade/requests';
import { SessionEndService } from '@app/core/events/session-end.service';
import { InquiryOutcome, TradeInquiries } from '../response-handler/trade-inquiries.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { AccountInquiries } from './account-inquiries.service';
import { AccountSummaryDataStore } from './account-summary-data-store';

type Answers = Partial<Record<TradeRequests, InquiryOutcome>>;

const portfolioMap = new Map([
  ['S1', { accountCategory: AccountCategory.EQUITY }],
  ['F1', { accountCategory: AccountCategory.INVESTMENT }],
]);

/** A customer with one portfolio for investments. */
function inquiriesOf(answers: () => Answers, investments: readonly string[] = []): AccountInquiries {
  const userStore = {
    getSecurityAccountList: () => ['S1'],
    getInvestmentSecurityAccountList: () => investments,
    getFixedIncomeSecurityAccountList: () => [],
    userEntity: { treasuryEnabledportfolioList: [], currencyList: ['KWD', 'USD'], portfolioMap },
  };
  const ask = (request: TradeRequests) => Promise.resolve(answers()[request] ?? { kind: 'answered', data: {} });
  TestBed.configureTestingModule({
    providers: [
      { provide: TradeInquiries, useValue: { ask } },
      { provide: TradeUserDataStore, useValue: userStore },
      { provide: AccountSummaryDataStore, useValue: { canConvertAll: () => true, canConvertHeld: () => true } },
    ],
  });
  return TestBed.inject(AccountInquiries);
}

it.each([
  ['is unknown with a list that was refused', TradeErrorCodes.SystemError, false],
  ['is known without products that the back end does not have', TradeErrorCodes.MessageTypeNotSupported, true],
])('what managed portfolios hold %s, and what others hold is known anyway', async (_, errorCode, isKnown) => {
  const refused = { kind: 'refused', reason: 'No', errorCode, data: {} } as const;
  const inquiries = inquiriesOf(() => ({ [TradeRequests.InvestmentStrategiesPortfolio]: refused }), ['F1']);
  inquiries.load();
  await new Promise(resolve => setTimeout(resolve));
  expect(inquiries.isHeldKnown('regular', 'ALL', 'KWD')).toBe(true);
  expect(inquiries.isHeldKnown('managed', 'ALL', 'KWD')).toBe(isKnown);
  expect(inquiries.isWorthKnown('ALL', 'KWD')).toBe(isKnown);
  inquiries.load();
  expect(inquiries.isWorthKnown('ALL', 'KWD')).toBe(isKnown); // also while it is asked for once more
});

it('knows that a portfolio holds nothing of the other kind', async () => {
  const refused = { kind: 'refused', reason: 'No', errorCode: undefined, data: {} } as const;
  const inquiries = inquiriesOf(() => ({ [TradeRequests.Portfolio]: refused }));
  inquiries.load();
  await new Promise(resolve => setTimeout(resolve));
  const isKnown = (portfolio: string) => [
    inquiries.isHeldKnown('regular', portfolio, 'KWD'),
    inquiries.isHeldKnown('managed', portfolio, 'KWD'),
  ];
  expect([isKnown('S1'), isKnown('F1')]).toEqual([
    [false, true],
    [true, false],
  ]);
});

it('knows nothing of the accounts of the next customer until they have been asked for', async () => {
  let answers: Answers = {};
  const inquiries = inquiriesOf(() => answers);
  const refused = { kind: 'refused', reason: 'Locked', errorCode: undefined, data: {} } as const;
  const load = async () => {
    inquiries.load();
    expect(inquiries.state()).toBe('awaited');
    await new Promise(resolve => setTimeout(resolve));
    return inquiries.state();
  };
  expect(await load()).toBe('there');
  await TestBed.inject(SessionEndService).endSession();
  expect(inquiries.state()).toBe('awaited');
  answers = { [TradeRequests.AccountSummary]: refused };
  expect(await load()).toEqual(refused);
  await TestBed.inject(SessionEndService).endSession();
  expect(inquiries.state()).toBe('awaited');
});
