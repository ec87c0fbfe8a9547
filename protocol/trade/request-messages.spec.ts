import { TradeMetaGroups } from './groups';
import { answerTypeOf, tradeMessages } from './request-messages';
import { TradeRequests } from './requests';

describe('requests of the trade back end', () => {
  it.each([
    [TradeMetaGroups.Authentication, 1, 101],
    [TradeMetaGroups.TradingInquiry, 12, 112],
    [TradeMetaGroups.TradingInquiry, 17, 112],
    [TradeMetaGroups.TradingInquiry, 60, 125],
    [TradeMetaGroups.TradingInquiry, 61, 129],
    [TradeMetaGroups.Inquiry, 60, 160],
  ])('of type %i/%i are answered by %i', (group, type, answer) => {
    expect(answerTypeOf(group, type)).toBe(answer);
  });

  it('have a message, unless they are orders or travel over REST', () => {
    const names = Object.keys(TradeRequests).filter(name => Number.isNaN(Number(name)));
    const without = names.filter(name => !tradeMessages[TradeRequests[name as keyof typeof TradeRequests]]);
    expect(without.filter(name => !/^(Rest|Order|Option).*(Info|Token|Portfolios|Submit)$/.test(name))).toEqual([]);
  });
});
