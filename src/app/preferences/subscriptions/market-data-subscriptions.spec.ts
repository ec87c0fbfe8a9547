/*
 * Follows the subscriptions component as a signing dialog at the final attempt, then once as an
 * ordinary view without a package. The helper fills the stores, builds the component and hands
 * back what the tests steer it with. They sign, lower a level, open links or let a request fail,
 * then read whether the dialog was closed and whether disableClose still holds the customer. Three
 * exchanges are held but only two are listed for signing, so GLF reveals any place where the list
 * is ignored.
 */
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { provideRouter } from '@angular/router';
import { CustomerDeclaration } from '@protocol/codes/accounts';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { FakeWindows } from '@app/core/dialogs/testing';
import { InquiryOutcome, TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { RequestedLevels } from '@app/stores/trading/user/requested-levels.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { MarketDataSubscriptionsComponent } from './market-data-subscriptions.component';
import { SubscriptionRequests } from './subscription-requests.service';

const { Delayed, LevelOne } = PriceSubscriptionLevels;

describe('MarketDataSubscriptionsComponent, at the last attempt to have agreements signed', () => {
  let outcome: InquiryOutcome;
  let closed: unknown[];

  // With a link, the agreements are signed on another site; without one they are signed here.
  async function show(agreementLink?: string) {
    outcome = { kind: 'answered', data: {} };
    closed = [];
    // A plain object, so that the tests can read what the component writes to disableClose.
    const dialogRef = { close: (result: unknown) => closed.push(result), disableClose: false };
    const data = { exgList: ['NSDQ', 'OPRA'], isFinalAttempt: true };
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        new FakeWindows().provider,
        { provide: TradeInquiries, useValue: { ask: () => Promise.resolve(outcome) } },
        { provide: MAT_DIALOG_DATA, useValue: data },
        { provide: MatDialogRef, useValue: dialogRef },
      ],
    });
    // The stores are filled before the component is created, because it reads the customer's
    // declaration while it is being built.
    const store = TestBed.inject(TradeUserDataStore);
    store.subscriptionExchangeList = ['NSDQ', 'OPRA', 'GLF'].map(exchange => ({
      exchange,
      levelOfFeedSupported: 1,
      agreementRequiredRealTime: 1,
      realTimeLevelOneFee: 7,
      agreementLink,
    }));
    store.userEntity.customerDeclaration = CustomerDeclaration.NonProfessional;
    const levels = TestBed.inject(RequestedLevels);
    // Level one is a real-time level, so all three markets start unsettled and cost 7 each.
    levels.accept(['NSDQ', 'OPRA', 'GLF'].map(exchange => [exchange, LevelOne]));
    const fixture = TestBed.createComponent(MarketDataSubscriptionsComponent);
    await fixture.whenStable();
    return { dialogRef, fixture, levels, store };
  }

  it('tells what the listed exchanges cost, not all that he has', async () => {
    const { fixture } = await show();
    const sum = (fixture.nativeElement as HTMLElement).querySelector('.preference-item-current-package dd');
    // Two listed exchanges at 7 make 14. Counting GLF as well would give 21.
    expect(sum?.textContent).toContain('14');
  });

  it('closes when each market is signed for or has late prices, not before', async () => {
    const { fixture, levels, store } = await show();
    // NSDQ is now signed for, but OPRA still has real-time prices without a signature, so the
    // dialog stays.
    store.updateAgreements({ data: { exchange: 'NSDQ' } });
    await fixture.whenStable();
    expect(closed).toEqual([]);
    // Delayed prices settle OPRA without any signature. GLF is still unsigned, which doesn't
    // matter as it isn't listed.
    levels.accept([['OPRA', Delayed]]);
    await fixture.whenStable();
    expect(closed).toEqual([true]);
  });

  it('lets the customer leave who has opened each agreement where it is signed, which is seen with his next login', async () => {
    const { dialogRef, fixture } = await show('https://market.example/terms');
    const links = (fixture.nativeElement as HTMLElement).querySelectorAll<HTMLAnchorElement>('a[target]');
    const stays: boolean[] = [];
    for (const link of links) {
      link.addEventListener('click', event => {
        // Keeps the click from leaving the test page, while the component's own handler still
        // runs.
        event.preventDefault();
      });
      link.click();
      await fixture.whenStable();
      stays.push(dialogRef.disableClose);
    }
    // After the first link one market is still unopened and holds him; after the second none is
    // left.
    expect(stays).toEqual([true, false]);
  });

  it.each<InquiryOutcome>([
    { kind: 'refused', reason: 'No', errorCode: undefined, data: {} },
    { kind: 'silent', reason: '', late: Promise.resolve(undefined) },
  ])('lets the customer leave once the brokerage was $kind', async failure => {
    const { dialogRef, fixture } = await show();
    expect(dialogRef.disableClose).toBe(true);
    outcome = failure;
    const [change] = fixture.componentInstance.plan().rows;
    const offer = { packageID: '1', packageDescription: '' };
    // Sent through the shared service rather than the component's buttons: a failure counts
    // wherever the request came from, as long as it happens after the dialog was opened.
    await TestBed.inject(SubscriptionRequests).send(change ? [change] : [], offer);
    await fixture.whenStable();
    expect(dialogRef.disableClose).toBe(false);
  });
});

// No dialog data and no exchanges in the store: the view has to show its empty state instead of an
// empty table.
it('says that a customer has no package', async () => {
  const ask = () => Promise.resolve({ kind: 'answered', data: {} } satisfies InquiryOutcome);
  TestBed.configureTestingModule({
    providers: [provideRouter([]), new FakeWindows().provider, { provide: TradeInquiries, useValue: { ask } }],
  });
  const fixture = TestBed.createComponent(MarketDataSubscriptionsComponent);
  await fixture.whenStable();
  expect((fixture.nativeElement as HTMLElement).querySelector('app-no-data-available')).not.toBeNull();
});
