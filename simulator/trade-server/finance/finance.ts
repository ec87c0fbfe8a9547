import { FinanceRequestTypes as Type } from '@protocol/trade/message-types';
import type { HandlerGroup, HandlerTable } from '../handlers';
import { exchangeRates } from './exchange-rates';

export const financeHandlers: HandlerGroup = ({ market }): HandlerTable => ({
  [Type.ExchangeRate]: () => ({ data: exchangeRates(market) }),
});
