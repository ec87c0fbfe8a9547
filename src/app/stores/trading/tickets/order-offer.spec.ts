import { Component } from '@angular/core';
import { TifTypes } from '@protocol/codes/orders';
import { TradingDesk } from '../submission/testing';
import { OrderDraft } from './order-draft';
import { OrderOffer } from './order-offer';

describe('OrderOffer', () => {
  it('leaves an order to amend its last day, as it was placed and as the customer has changed it', async () => {
    @Component({ template: '' })
    class TicketComponent {
      readonly draft = new OrderDraft();
      readonly offer = new OrderOffer(this.draft);
    }
    const desk = new TradingDesk();
    desk.list('1010');
    const { draft, offer } = (await desk.open(TicketComponent)).componentInstance;
    const place = { exchangeCode: 'GLF', symbolCode: '1010', isAmendOrder: true };
    Object.assign(draft.order, place, { tifType: TifTypes.GOOD_TILL_DATE, expireTime: '20260630130000' });
    offer.setTradingRuleProperties();
    expect(draft.order.goodTillDateExpDate).toEqual(new Date(2026, 5, 30, 13));
    const chosenDay = new Date(2026, 6, 1);
    draft.order.goodTillDateExpDate = chosenDay;
    offer.setTradingRuleProperties();
    expect(draft.order.goodTillDateExpDate).toEqual(chosenDay);
  });
});
