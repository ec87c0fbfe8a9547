import { AdminServiceRequestTypes as Type } from '@protocol/trade/message-types';
import { HandlerGroup, HandlerTable, WRONG_PARAMETERS } from '../handlers';
import { institutionalData } from './institution';

const LANGUAGES: readonly unknown[] = ['EN', 'AR'];

export const administrationHandlers: HandlerGroup = ({ accounts, state }): HandlerTable => ({
  [Type.CustomerPreferredLanUpdate]: (session, { languagePreference, contentDisplayFlag }) => {
    if (!LANGUAGES.includes(languagePreference)) return WRONG_PARAMETERS;
    accounts.changeSettings(session.userId, { languagePreference, contentDisplayFlag });
    state.changed();
    return { data: { status: 1 } };
  },
  [Type.InstitutionalData]: () => ({ data: institutionalData }),
  [Type.GetRecurringPaymentExists]: () => ({ data: { recurringPaymentList: [] } }),
});
