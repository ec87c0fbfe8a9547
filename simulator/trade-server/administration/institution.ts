import type { TradeRecord } from '../../accounts/accounts';
import { treasurySymbols } from '../../orders/off-market-symbols';
import { fixedBlockLimits } from '../../orders/rules';

/** What the institution decides for all of its customers. */
export const institutionalData: TradeRecord = {
  currency: 'KWD',
  assetClassList: [
    { tcl1: 3, visibility: 2 },
    { tcl1: 4, visibility: 2 },
    { tcl1: 5, visibility: 2 },
    { tcl1: 8, tcl2: 51, visibility: 2 },
    { tcl1: 8, tcl2: 52, visibility: 2 },
  ],
  storeDisableError:
    'This product carries more risk than a deposit: you may get back less than you invest. Do you want to continue?',
  DDPhoneNo: '+965 2200 0100',
  disclaimerEnable: 1,
  enableShortSell: 1,
  // Milliseconds until another code may be asked for.
  emailVerifyTimeout: 60_000,
  mobileVerifyTimeout: 60_000,
  shariaIconTooltip: 'Complies with Islamic law',
  corporateActionsDisclaimerText: 'An election can’t be changed after the deadline.',
  treasuryTermsCondition: 'Treasury bills are held until they mature.',
  restrictCurrConventionOvernightMargin: 0,
  restrictCurrConventionDayMargin: 0,
  knetMobileValidation: 1,
  exchangeFixedBlockDisclaimer: 'A fixed amount is held back on top of purchases on this exchange.',
  exchangeFixedBlockLimits: fixedBlockLimits,
  fractionalConfirmationMessage: 'Parts of shares are held in the name of the house and can’t be transferred.',
  isTreasurySymbolsAvailable: 1,
  usTreasurySymbolList: treasurySymbols,
};

/** The client asks for the customer's consent; 1 would only have him take note. */
const LONG_NOTICE = 0;

const depthMarkup =
  '<p>It shows the orders that stand behind each price.</p>' +
  '<p>By agreeing you let our dealing room call you about it. You can take this back at any time.</p>';
const bondMarkup =
  '<p>A bond pays interest on fixed days, and its face value on the last one. A sukuk shares the earnings of what it owns.</p>' +
  '<p>You can sell both at any time, at the price of the day.</p>';

/** Kinds of notices that are about new products. */
const PRODUCT_NOTICES: readonly number[] = [1, 2];

export function isOfProducts(requestType: number): boolean {
  return PRODUCT_NOTICES.includes(requestType);
}

/** A notice about something new, which the client shows after the login. */
export function campaignRecord(text: string, requestType = 3): TradeRecord {
  return {
    requestType,
    serviceCampaignId: 'C1',
    serviceCampaignTitle: 'New in the workstation',
    serviceCampaignMessage: text,
    serviceCampaignAgreement: isOfProducts(requestType) ? bondMarkup : depthMarkup,
    notificationMessage: LONG_NOTICE,
  };
}
