import { TestBed } from '@angular/core/testing';
import { SessionEndService } from '@app/core/events/session-end.service';
import { InquiryOutcome, TradeInquiries } from '../response-handler/trade-inquiries.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { AccountInquiries } from './account-inquiries.service';
import { AccountSummaryDataStore } from './account-summary-data-store';

it('knows nothing of the accounts of the next customer until they have been asked for', async () => {
  let outcome: InquiryOutcome = { kind: 'answered', data: {} };
  const getList = () => [];
  const userStore = {
    getSecurityAccountList: () => ['S1'],
    getInvestmentSecurityAccountList: getList,
    getFixedIncomeSecurityAccountList: getList,
    userEntity: { treasuryEnabledportfolioList: [], currencyList: ['KWD', 'USD'] },
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: TradeInquiries, useValue: { ask: () => Promise.resolve(outcome) } },
      { provide: TradeUserDataStore, useValue: userStore },
      { provide: AccountSummaryDataStore, useValue: { canConvertAll: () => true } },
    ],
  });
  const inquiries = TestBed.inject(AccountInquiries);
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
  outcome = refused;
  expect(await load()).toEqual(refused);
  await TestBed.inject(SessionEndService).endSession();
  expect(inquiries.state()).toBe('awaited');
});
