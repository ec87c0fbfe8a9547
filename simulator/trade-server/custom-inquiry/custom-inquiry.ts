/*
 * Answers inquiries about the customer's contact data and banks, exchange agreements, restricted
 * currencies and transfer settings. Customer data is looked up by the user id of the session, not
 * by one in the request.
 */
import { CustomInquiryRequestTypes as Type } from '@protocol/trade/message-types';
import { TOTAL_VIEW, totalViewExchanges } from '../../back-office/data-package';
import { customerBanks } from '../../seed/customer-banks';
import { HandlerGroup, HandlerTable, WRONG_PARAMETERS } from '../handlers';
import { restrictedCurrencies, transferConfiguration } from '../finance/transfer-rules';
import { contactFlags } from '../contact-flags';

export const customInquiryHandlers: HandlerGroup = (environment): HandlerTable => {
  const { backOffice, market } = environment;
  return {
    // The flags are spread after the contact, so the verification state worked out from confirmed
    // codes has the last word.
    [Type.CustomerInquiry]: ({ userId }) => ({
      data: {
        customerRecord: { ...backOffice.files.of(userId).contact, ...contactFlags(environment, userId) },
        customerBankList: customerBanks(userId),
      },
    }),
    // An exchange without a form on file is echoed back alone, so the client still gets an answer
    // that is not an error.
    [Type.ExchangeSubscription]: ({ userId }, { exchange }) => ({
      data: backOffice.files.of(userId).agreementForms[String(exchange)] ?? { exchange },
    }),
    [Type.LevelTwoAgreementDownload]: (_session, { exchangeCode }) => {
      // TOTAL_VIEW covers several exchanges but is none itself, so the first of them lends its
      // document.
      const exchange = exchangeCode === TOTAL_VIEW ? totalViewExchanges[0] : String(exchangeCode);
      // Only codes that the market knows get into the address; others, a missing code included,
      // count as wrong parameters.
      return exchange !== undefined && market.exchangeCodes.includes(exchange)
        ? { data: { agreeUrl: `${environment.httpAddress}/agreements/${exchange}.pdf` } }
        : WRONG_PARAMETERS;
    },
    [Type.RestrictedCurrencyList]: () => ({ data: { restrictedCurrencyList: restrictedCurrencies } }),
    [Type.InstitutionConfigurations]: () => ({ data: transferConfiguration(environment.httpAddress) }),
  };
};
