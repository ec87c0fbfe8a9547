/*
 * Checks what a click on a profile card leads to, from the agreement to the result of the
 * creation. The helper add() builds the component around fake inquiries and agreements, clicks the
 * card's button and reports what was sent, the button itself and the fake windows.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { CustomerProfileCreateResult } from '@protocol/codes/accounts';
import { TradeRequests } from '@protocol/trade/requests';
import { FakeWindows } from '@app/core/dialogs/testing';
import { InquiryAnswer, TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { speakEnglish } from '../../../testing/speak-english';
import { ExchangeAgreements } from '../agreements/exchange-agreements.service';
import { AddExchangesComponent } from './add-exchanges.component';

const { AlreadyExisting, Failed, Success } = CustomerProfileCreateResult;

describe('AddExchangesComponent', () => {
  async function add(isSigned: boolean, status = Success) {
    const windows = new FakeWindows();
    const sent: TradeRequests[] = [];
    // Records each request and answers them all with the same status, the inquiry for the data
    // package included.
    const ask = (request: TradeRequests) => {
      sent.push(request);
      return Promise.resolve({ kind: 'answered', data: { status } } satisfies InquiryAnswer);
    };
    // Stands for the customer's decision: agreed is what the component looks at before it sends
    // anything.
    const sign = () => Promise.resolve({ agreed: isSigned, signed: ['NSDQ'], hasFailed: false });
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        windows.provider,
        { provide: TradeInquiries, useValue: { ask } },
        { provide: ExchangeAgreements, useValue: { isSigned: () => false, sign } },
      ],
    });
    speakEnglish();
    const store = TestBed.inject(TradeUserDataStore);
    // The store is filled before the component is created. NSDQ requires an agreement and
    // isSigned() says false, so the click has something to sign; the profile below keeps load()
    // from asking for the list.
    store.subscriptionExchangeList = [{ exchange: 'NSDQ', agreementRequiredRealTime: 1 }];
    const exchanges = [{ exgCode: 'NSDQ', exchange: 'NSDQ', feedLevel: 1 }];
    store.customerProfileList = [{ profileId: '1', profileName: 'US', tradeExchanges: ['NSDQ'], exchanges }];
    const fixture = TestBed.createComponent(AddExchangesComponent);
    // The card has to be rendered before its button can be found.
    await fixture.whenStable();
    const button = (fixture.nativeElement as HTMLElement).querySelector<HTMLButtonElement>('.profile-card button');
    button?.click();
    await fixture.whenStable();
    return { isCreated: sent.includes(TradeRequests.CustomerProfileCreate), button, windows };
  }

  it('creates nothing when an agreement was declined', async () => {
    const { button, isCreated } = await add(false);
    // The button must be usable again after a refusal to sign. Had no button been found, disabled
    // would be undefined and the comparison would fail.
    expect([isCreated, button?.disabled]).toEqual([false, false]);
  });

  // Each row gives the status, whether the button ends up disabled, and how many windows opened.
  // Only a real success asks about a new login; an existing profile disables the button without a
  // question.
  it.each([
    [Success, true, 1],
    [AlreadyExisting, true, 0],
    [Failed, false, 0],
  ])('ends with result %s', async (status, isAvailable, questions) => {
    const { button, isCreated, windows } = await add(true, status);
    expect([isCreated, button?.disabled, windows.opened.length]).toEqual([true, isAvailable, questions]);
  });
});
