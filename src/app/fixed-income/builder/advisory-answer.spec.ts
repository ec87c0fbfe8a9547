import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ResponseStatus } from '@protocol/codes/connections';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { RovoService } from '@app/core/advisory/rovo.service';
import { CustomerProfile } from '@app/stores/trading/user/customer-profile.service';
import { UserState } from '@auth/user-state';
import { advisoryAnswer } from './advisory-answer';

const { CustomerCreation, PortfolioDetails } = RovoRequestTypes;

describe('advisoryAnswer', () => {
  const userState = UserState.getInstance();
  const header = { responseStatus: ResponseStatus.Success };
  let answers: Partial<Record<RovoRequestTypes, object>>;
  let requests: unknown[];

  beforeEach(() => {
    requests = [];
    answers = {
      [CustomerCreation]: { header, data: { customerNumber: '4711' } },
      [PortfolioDetails]: { header, data: { tickerBreakdowns: [] } },
    };
    userState.username = 'nina';
    const sendToRovo = (type: RovoRequestTypes, data: unknown) => {
      requests.push(type === CustomerCreation ? type : data);
      return Promise.resolve(answers[type]);
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: CustomerProfile, useValue: { load: () => Promise.resolve({ customerRecord: {}, banks: [] }) } },
        { provide: RovoService, useValue: { sendToRovo } },
      ],
    });
  });

  afterEach(() => userState.clearInstance(true));

  it('waits for the registration, and asks anew for another question', async () => {
    const amount = signal<number | undefined>(undefined);
    const details = TestBed.runInInjectionContext(() =>
      advisoryAnswer(PortfolioDetails, customer => (amount() ? { customer, amount: amount() } : undefined)),
    );
    await vi.waitFor(() => {
      expect([details.state(), requests]).toEqual(['awaited', [CustomerCreation]]);
    });
    for (const value of [1000, 2000]) {
      amount.set(value);
      expect(details.data()).toBeUndefined();
      await vi.waitFor(() => {
        TestBed.tick();
        expect(details.data()).toEqual({ tickerBreakdowns: [] });
      });
      expect(requests.at(-1)).toEqual({ customer: '4711', amount: value });
    }
  });

  it.each([
    ['the registration', CustomerCreation, undefined],
    ['the question', PortfolioDetails, undefined],
    ['a refused question', PortfolioDetails, { header: { responseStatus: ResponseStatus.Fail }, data: {} }],
  ])('tells that %s has failed, and tries it again', async (_, type, failure) => {
    const good = answers[type];
    answers[type] = failure;
    const details = TestBed.runInInjectionContext(() => advisoryAnswer(PortfolioDetails, () => ({})));
    const becomes = (state: string) =>
      vi.waitFor(() => {
        TestBed.tick();
        expect(details.state()).toBe(state);
      });
    await becomes('failed');
    answers[type] = good;
    details.ask();
    await becomes('there');
  });
});
