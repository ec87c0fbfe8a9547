import { InquiryRequestTypes as Type } from '@protocol/trade/message-types';
import { kindOf } from '../../accounts/instrument-kind';
import { Fields } from '../../orders/fields';
import { BOND_CUT_OFFS, reasonAgainstNationality } from '../../orders/rules';
import { HandlerGroup, HandlerTable, WRONG_PARAMETERS } from '../handlers';
import { reportHandlers } from '../report-handlers';
import { corporateActionHandlers } from './corporate-actions';
import { holdingHandlers } from './holdings';
import { masterData } from './master-data';

export const inquiryHandlers: HandlerGroup = (environment, push): HandlerTable => {
  const { accounts, market } = environment;
  return {
    ...holdingHandlers(environment, push),
    ...corporateActionHandlers(environment, push),
    ...reportHandlers(accounts.reports.inquiry),
    [Type.TradeMasterData]: (_session, data) => {
      const content = masterData(Number(data['masterDataType']), market);
      return content ? { data: content } : WRONG_PARAMETERS;
    },
    [Type.CashTransferRate]: (_session, data) => {
      const conversionRate = market.rate(String(data['fromCurrency']), String(data['toCurrency']));
      return conversionRate > 0 ? { data: { conversionRate } } : WRONG_PARAMETERS;
    },
    [Type.NationalityValidation]: (_session, data) => {
      const fields = new Fields(data);
      const instrument = market.instruments.get(`${fields.text('exchangeCode')}~${fields.text('symbolCode')}`);
      if (!instrument) return WRONG_PARAMETERS;
      const rejectReason = reasonAgainstNationality(instrument);
      return { data: rejectReason ? { status: 0, rejectReason } : { status: 1 } };
    },
    [Type.FixedIncomeCutoffValue]: (_session, { exchangeCode, isin }) => {
      const bonds = market.symbolsOf(String(exchangeCode)).filter(instrument => kindOf(instrument) === 'bond');
      return bonds.some(bond => bond.isin === isin) ? { data: BOND_CUT_OFFS } : WRONG_PARAMETERS;
    },
  };
};
