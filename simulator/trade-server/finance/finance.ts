import { FinanceRequestTypes as Type } from '@protocol/trade/message-types';
import { Fields } from '../../orders/fields';
import type { HandlerGroup, HandlerTable } from '../handlers';
import { cashRequestHandlers } from './cash-requests';
import { exchangeRates } from './exchange-rates';

export const financeHandlers: HandlerGroup = (environment, push): HandlerTable => ({
  ...cashRequestHandlers(environment, push),
  [Type.ExchangeRate]: () => ({ data: exchangeRates(environment.market) }),
  [Type.CorporateActionElectionTicketSave]: ({ userId }, data) => {
    const fields = new Fields(data);
    const outcome = environment.backOffice.corporateActions.elect(userId, {
      reference: fields.text('corporateActionEventReference'),
      account: fields.text('securityAccountNumber'),
      optionId: fields.text('corporateActionOptionEventID'),
      amount: fields.number('electedAmount'),
    });
    environment.state.changed();
    if (!outcome.refused) return { data: outcome.value };
    const { errorCode, reason } = outcome;
    return { responseStatus: 0, errorCode, rejectReason: reason, data: { status: 0, response: reason } };
  },
});
