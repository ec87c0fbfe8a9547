/*
 * Drives the election ticket with a simulated trading desk and looks at the requests, the messages
 * and the way the ticket closes. The dialog is replaced by an object whose `close` collects its
 * argument in `ends`. `open` brings the ticket to the point where both options are drawn; the test
 * without options takes these steps itself, as it needs other answers. A save waits for its
 * answer, so the tests start it, answer the request and only then await it.
 */
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { ElectionStatus } from '@protocol/codes/corporate-actions';
import { TradeRequests } from '@protocol/trade/requests';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { CorporateActionElectionTicketComponent, ElectionEnd } from './corporate-action-election-ticket.component';

const { CorporateActionElectionTicketSave, CorporateActionsElectionTicketOptions } = TradeRequests;
const row = {
  corporateActionEventReference: 'E1',
  corporateActionEventMessage: 'M1',
  securityAccountNumber: 'S1',
  eligibleHoldings: 1000,
  status: ElectionStatus.NOT_ELECTED,
};
/**
 * Half a share for each of the 1000 eligible holdings makes an entitlement of 500, the bound that
 * the amounts below are tried against.
 */
const shares = { corporateActionOptionEventID: '2', corporateActionOptionEventCode: 'SECU', optionRate: 0.5 };
/**
 * The first option is the default and takes no amount; the second takes one and names what is
 * received, so each kind of option is present.
 */
const corporateActionOptionsList = [
  { corporateActionOptionEventID: '1', isDefault: 1, optionRate: 1 },
  { ...shares, underlyingSymbol: '1010', underlyingExchange: 'GLF' },
];

Object.assign(Element.prototype, { getClientRects: () => [{}] }); // nothing is laid out here

describe('CorporateActionElectionTicketComponent', () => {
  let desk: TradingDesk;
  let ends: ElectionEnd[];

  beforeEach(() => {
    ends = [];
    TestBed.configureTestingModule({
      providers: [
        { provide: MatDialogRef, useValue: { close: (end: ElectionEnd) => ends.push(end) } },
        { provide: MAT_DIALOG_DATA, useValue: row },
      ],
    });
    desk = new TradingDesk();
    // The note on payment needs an account with a cash account for the portfolio of the row;
    // without this entry it would never appear.
    const buyingPowerList = [{ securityAccountNumber: 'S1', cashAccountNumber: 'C1', currency: 'USD', buyingPower: 9 }];
    TestBed.inject(AccountSummaryDataStore).updateAccountSummaryList(buyingPowerList);
  });

  afterEach(() => {
    // Restored here rather than at the end of the test that fakes them, so that a failure there
    // does not leave the next test with a clock that stands still.
    vi.useRealTimers();
  });

  async function open() {
    const fixture = await desk.open(CorporateActionElectionTicketComponent);
    desk.answer(desk.requests(CorporateActionsElectionTicketOptions)[0], { corporateActionOptionsList });
    const page = fixture.nativeElement as HTMLElement;
    // The answer reaches the page through promises and a redraw, so the buttons are waited for
    // rather than expected at once.
    await expect.poll(() => page.querySelectorAll('mat-radio-button').length).toBe(2);
    const type = async (amount: string) => {
      const field = page.querySelector<HTMLInputElement>('app-field input');
      // Setting the value by script fires no event, so the ticket learns of the amount from the
      // event dispatched next.
      if (field) field.value = amount;
      field?.dispatchEvent(new Event('input'));
      await fixture.whenStable();
    };
    return { ticket: fixture.componentInstance, page, type };
  }

  it('sends one choice within the entitlement, and says why it does not send another', async () => {
    const { ticket, page, type } = await open();
    expect(page.querySelectorAll('app-field')).toHaveLength(1); // what comes by itself has no amount
    expect(page.textContent).not.toContain('CHOICE_PAID_FROM'); // and costs nothing
    // One amount below what can be chosen and one just above 500: each has its own message, and
    // neither leads to a request.
    for (const amount of ['0', '501']) {
      await type(amount);
      await ticket.saveElection();
    }
    expect(desk.messages).toEqual(['ELC_QTY_GREATER_THAN_ZERO', 'ELC_QTY_LESS_THAN_MAX_ENT']);
    // Typing has selected the second option, which is not the usual one, so the note that was
    // absent before now stands there.
    expect(page.textContent).toContain('CHOICE_PAID_FROM');
    await type('500');
    // Both calls start before any answer, and the second has to end at the check for a running
    // request; awaiting them here would block, as the answer is given further down.
    const done = Promise.all([ticket.saveElection(), ticket.saveElection()]);
    const sent = desk.requests(CorporateActionElectionTicketSave);
    expect(sent.map(({ value }) => value)).toEqual([
      {
        corporateActionEventReference: 'E1',
        corporateActionEventMessage: 'M1',
        securityAccountNumber: 'S1',
        corporateActionOptionEventID: '2',
        corporateActionOptionEventCode: 'SECU',
        underlyingSymbol: '1010',
        underlyingExchange: 'GLF',
        electedAmount: 500,
        validatedStatus: 1,
      },
    ]);
    desk.answer(sent[0], { status: 1 });
    await done;
    // The first two messages are those of the refused amounts.
    expect(desk.messages.slice(2)).toEqual(['CHOICE_SAVED']);
    // `toEqual` passes over undefined properties, so the `lateAnswer` without a value does not
    // count as a difference.
    expect(ends).toEqual([{ saveElection: true }]);
  });

  it('is led by Enter to the button, and sends nothing yet, also when the key is hit twice', async () => {
    const { page, type } = await open();
    await type('500');
    // Without `cancelable` the event would ignore `preventDefault`, and `defaultPrevented` would
    // stay false.
    const enter = () => new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true });
    const [first, second] = [enter(), enter()];
    page.querySelector('app-field input')?.dispatchEvent(first);
    // Handlers run during `dispatchEvent`, so the focus has already moved when this is read.
    const button = document.activeElement;
    // The second stroke lands on the button that has just received the focus and is expected to be
    // stopped there, or a double hit on Enter would send the choice unread.
    button?.dispatchEvent(second);
    expect([button?.tagName, first.defaultPrevented, second.defaultPrevented]).toEqual(['BUTTON', true, true]);
    expect(desk.requests(CorporateActionElectionTicketSave)).toEqual([]);
  });

  it('says why there is nothing to choose, and asks again', async () => {
    const fixture = await desk.open(CorporateActionElectionTicketComponent);
    const page = fixture.nativeElement as HTMLElement;
    const questions = () => desk.requests(CorporateActionsElectionTicketOptions);
    desk.answer(questions()[0], {}, { responseStatus: 0, rejectReason: 'Not now' });
    await expect.poll(() => page.querySelector('app-data-state')?.textContent).toContain('Not now');
    // The button asks a second time, which is why the next answer goes to the question at index 1.
    page.querySelector<HTMLElement>('app-data-state button')?.click();
    desk.answer(questions()[1], { corporateActionOptionsList: [] });
    await expect.poll(() => page.querySelector('app-data-state')?.textContent).toContain('NO_DATA_AVAILABLE');
  });

  it('tells a refusal, and closes', async () => {
    const { ticket } = await open();
    // Nothing is typed, so this sends the option that the ticket selected beforehand.
    const done = ticket.saveElection();
    const header = { responseStatus: 0, rejectReason: 'Too late' };
    desk.answer(desk.requests(CorporateActionElectionTicketSave)[0], { status: 0, response: 'Too late' }, header);
    await done;
    // One end is expected in spite of the refusal: the ticket closes, and the message carries the
    // reason.
    expect([desk.messages, ends.length]).toEqual([['CHOICE_NOT_SAVED Too late'], 1]);
  });

  it('never tells silence as success, but what is said after all', async () => {
    const { ticket } = await open();
    // The clock is faked after `open`, which polls in real time, and before the save, whose
    // waiting has to run on the faked clock.
    vi.useFakeTimers();
    const done = ticket.saveElection();
    // The asynchronous variant lets promise callbacks run between the timers, which the ticket
    // needs to get from silence to its message.
    await vi.advanceTimersByTimeAsync(10_000);
    await done;
    expect(desk.messages).toEqual(['CHOICE_NOT_CONFIRMED']);
    desk.answer(desk.requests(CorporateActionElectionTicketSave)[0], { status: 1 });
    // The promise handed over at closing settles with the late answer, so the second message is
    // there once it is awaited.
    await ends[0]?.lateAnswer;
    expect(desk.messages.slice(1)).toEqual(['CHOICE_SAVED']);
  });
});
