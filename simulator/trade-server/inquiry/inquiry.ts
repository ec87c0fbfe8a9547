import { InquiryRequestTypes as Type } from '@protocol/trade/message-types';
import { HandlerGroup, HandlerTable, WRONG_PARAMETERS } from '../handlers';
import { holdingHandlers } from './holdings';
import { masterData } from './master-data';

export const inquiryHandlers: HandlerGroup = (environment, push): HandlerTable => ({
  ...holdingHandlers(environment, push),
  [Type.TradeMasterData]: (_session, data) => {
    const content = masterData(Number(data['masterDataType']), environment.market);
    return content ? { data: content } : WRONG_PARAMETERS;
  },
});
