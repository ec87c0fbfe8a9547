import { TestBed } from '@angular/core/testing';
import { OrderStatus } from '@protocol/codes/orders';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { InquiryResponseTypes, OrderResponseTypes } from '@protocol/trade/response-types';
import { AccountInquiries } from '../accounts/account-inquiries.service';
import { TradingSurroundings } from '../testing';
import { UntoldHoldings } from './untold-holdings.service';

it('asks for the holdings after a fill of which no news comes', () => {
  vi.useFakeTimers();
  const load = vi.fn();
  const { answers, providers } = new TradingSurroundings();
  TestBed.configureTestingModule({ providers: [...providers, { provide: AccountInquiries, useValue: { load } }] });
  TestBed.inject(UntoldHoldings);
  const report = (orderStatus: OrderStatus) => {
    const orderDetail = { clientOrderId: '1', exchange: 'GLF', symbol: '1010', orderStatus };
    answers.receive(TradeMetaGroups.Trading, OrderResponseTypes.NormalOrder, { orderDetail });
  };
  report(OrderStatus.QUEUED);
  vi.advanceTimersByTime(10_000);
  report(OrderStatus.PARTIALLY_FILLED);
  answers.receive(TradeMetaGroups.Inquiry, InquiryResponseTypes.Portfolio, { holdingList: [] });
  vi.advanceTimersByTime(10_000);
  expect(load).not.toHaveBeenCalled();
  report(OrderStatus.FILLED);
  const ofAnotherPage = { clientRequestId: 'r1' };
  answers.receive(TradeMetaGroups.Inquiry, InquiryResponseTypes.FundPortfolio, { holdingList: [] }, ofAnotherPage);
  vi.advanceTimersByTime(10_000);
  expect(load).toHaveBeenCalledOnce();
  vi.useRealTimers();
});
