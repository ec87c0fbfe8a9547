import { TestBed } from '@angular/core/testing';
import { TradeRequests } from '@protocol/trade/requests';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { MobileVerification } from './mobile-verification';

const { VerifyContactDetails } = TradeRequests;

it('calls a code wrong that was refused, but none that could not leave', async () => {
  const desk = new TradingDesk();
  const mobile = TestBed.runInInjectionContext(() => new MobileVerification());
  const answer = (header: object) => {
    desk.answer(desk.requests(VerifyContactDetails).at(-1), {}, header);
  };
  mobile.take({ primaryMobile: '+96550001000' });
  const sending = mobile.verify();
  answer({ responseStatus: 1 });
  await sending;
  mobile.pin.set('١٢٣٤٥٦');
  const check = async (header: object) => {
    const checking = mobile.confirm();
    answer(header);
    await checking;
    return [mobile.task(), desk.messages.at(-1)];
  };
  const refusal = { responseStatus: 0, rejectReason: 'No line' };
  expect(await check({ ...refusal, isUnsent: true })).toEqual(['ENTER_VERIFICATION_CODE', 'No line']);
  expect(await check(refusal)).toEqual(['INVALID_CODE', 'No line']);
  expect(desk.requests(VerifyContactDetails).at(-1)?.value).toMatchObject({ pinNumber: '123456' });
});
