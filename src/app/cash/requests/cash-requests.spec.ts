/*
 * Checks the list of cash requests and the dialog that cancels one of them. The desk stands in for
 * the brokerage: the tests open a component on it, answer the requests it has recorded, and read
 * the labels, the messages and the calls of close. Answers are worked through asynchronously,
 * hence the polling before anything is expected of the rows.
 */
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TradeRequestStatus } from '@protocol/codes/cash';
import { FinanceRequestTypes } from '@protocol/trade/message-types';
import { TradeRequests } from '@protocol/trade/requests';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { TradeResponse } from '@app/core/trade/trade-response';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { CancelRequestDialogComponent } from './cancel-request-dialog.component';
import { CashRequestsComponent } from './cash-requests.component';

const request = { requestId: 'R7', type: FinanceRequestTypes.Deposit, amount: 1500, currency: 'KWD' };

describe('CashRequestsComponent', () => {
  it('offers to cancel what nobody has decided', async () => {
    const desk = new TradingDesk();
    const fixture = await desk.open(CashRequestsComponent);
    const { APPROVED, LEVEL_1_APPROVED, PENDING } = TradeRequestStatus;
    // Three copies that differ in status alone; the first two count as undecided and get the
    // button, the approved one gets an empty label.
    const requestList = [PENDING, LEVEL_1_APPROVED, APPROVED].map(status => ({ ...request, status }));
    desk.answer(desk.requests(TradeRequests.RequestHistory)[0], { requestList });
    const labels = () => fixture.componentInstance.requests().map(({ label }) => label);
    await expect.poll(labels).toEqual(['CANCEL_REQUEST', 'CANCEL_REQUEST', '']);
  });

  it('tells on phones, where there is no room for it, why a request was refused', async () => {
    const desk = new TradingDesk();
    // Has to be in place before the component is opened, because it picks its columns as it is
    // created.
    vi.spyOn(TestBed.inject(DeviceInformationService), 'isMobileDevice', 'get').mockReturnValue(true);
    const list = (await desk.open(CashRequestsComponent)).componentInstance;
    const rejected = { ...request, status: TradeRequestStatus.REJECTED, rejectReason: 'Unknown account' };
    desk.answer(desk.requests(TradeRequests.RequestHistory)[0], { requestList: [rejected] });
    await expect.poll(() => list.requests()[0]?.label).toBe('REASON');
    for (const row of list.requests()) list.buttonClicked(row);
    expect(desk.messages).toEqual(['Unknown account']);
  });
});

describe('CancelRequestDialogComponent', () => {
  // An empty header stands for success, and responseStatus 0 with a reason for a refusal. The
  // reason is expected at the end of the message.
  it.each([
    ['its success', {}, 'REQUEST_CANCELLED'],
    ['a refusal', { responseStatus: 0, rejectReason: 'Already decided' }, 'REQUEST_NOT_CANCELLED Already decided'],
  ])('sends one cancellation, tells %s and closes', async (_case, header, message) => {
    const close = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        { provide: MatDialogRef, useValue: { close } },
        { provide: MAT_DIALOG_DATA, useValue: request },
      ],
    });
    const desk = new TradingDesk();
    const dialog = (await desk.open(CancelRequestDialogComponent)).componentInstance;
    // Both calls start before either can finish, like a double click. The second finds isSending
    // already set and returns at once.
    const done = Promise.all([dialog.onClickCancelRequest(), dialog.onClickCancelRequest()]);
    await vi.waitFor(() => {
      expect(desk.requests(TradeRequests.CancelTradeRequest)).toHaveLength(1);
    });
    // The defaults leave both names undefined if nothing was sent, so the test fails at the
    // expectation below and not while destructuring.
    const [{ clientRequestId, value } = {}] = desk.requests(TradeRequests.CancelTradeRequest);
    // The amount and the currency of the request are not sent along.
    expect(value).toEqual({ requestId: 'R7', type: FinanceRequestTypes.Deposit });
    // The answer carries the clientRequestId of the recorded request, by which it is matched to
    // what was sent.
    desk.responses.next(new TradeResponse({ header: { clientRequestId, ...header }, data: {} }));
    await done;
    // Looks for "500" and not "1500", so the test holds whether the amount is written 1500 or
    // 1,500. The 1 at the end is the single close, expected after a refusal as well.
    expect([desk.messages, close.mock.calls.length]).toEqual([[expect.stringMatching(`500.*: ${message}$`)], 1]);
  });
});
