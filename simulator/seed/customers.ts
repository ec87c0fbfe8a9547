/*
 * Declares who the customers are and assembles the seed from which the accounts are created. Each
 * customer is written as a short form, which `customer` completes with shared defaults and
 * agreements derived from the feeds. The main customers are written out by hand, while the small
 * ones are made from a list of login names matched to ids by position. Accounts and booking
 * history come from neighbouring modules and are joined at the end.
 */
import { CustomerDeclaration, Entitlements, ExchangeAgreementStatus } from '@protocol/codes/accounts';
import { Level2AuthMode } from '@protocol/codes/passwords';
import type { TradeRecord } from '../accounts/accounts';
import type { CustomerProfile, CustomerSeed } from '../accounts/customer-seed';
import { TOTAL_VIEW } from '../back-office/data-package';
import { cashAccounts, securityAccounts, smallCustomerIds } from './customer-accounts';
import { bookHistory } from './customers-history';

const INSTITUTION = '1';
/**
 * 15 minutes.
 */
const IDLE_TIMEOUT_MS = 900_000;

/**
 * The keys count as much as the levels: `customer` also marks each exchange named here as signed,
 * unless the form brings its own list.
 */
const fullFeeds = {
  GLF: 2,
  SND: 0,
  NSDQ: 2,
  NYSE: 1,
  AMEX: 1,
  USON: 1,
  US: 1,
  OPRA: 1,
  CFSFUNDS: 1,
  BOND: 1,
  BINANCE: 2,
  STCFD: 2,
  STFX: 2,
  ZURAVER: 2,
};

/**
 * Defaults for everybody. A form's own `record` replaces them field by field, and only at the top
 * level: a nested object such as `usPrePostMapping` would be replaced as a whole, not merged.
 */
const sharedRecord: TradeRecord = {
  clientAccountType: 0,
  customerDeclaration: 0,
  kvrSpecialCustomer: 0,
  subscriptionPackageId: '1',
  corvaneStoreRiskCategory: 3,
  agreedToStopLossTakeProfit: 0,
  takeProfitLimit: 0,
  stopLossLimit: 0,
  agreementSignStatus: 1,
  approvalCashTransfer: 0,
  alowPendingSales: 0,
  validateWithdrawCurrency: 0,
  stocksAvailable: 1,
  activationRequired: 0,
  fractionalAgreementStatus: 0,
  disclaimerVisibilityStatus: 0,
  disclaimerSavedStatus: 0,
  prePostSessionEnableStatus: 1,
  usPrePostMapping: { '9': { NSDQ: { enableOvernightSession: 1 }, NYSE: { enableOvernightSession: 1 } } },
  isEmailVerified: 1,
  isMobileVerified: 1,
  enabledOTP: 0,
  languagePreference: 'EN',
  contentDisplayFlag: '2',
  sessionIdleTimeout: IDLE_TIMEOUT_MS,
};

/**
 * Only what tells one customer from another; `customer` supplies the rest.
 */
interface CustomerForm {
  readonly userId: string;
  readonly loginName: string;
  readonly names: readonly [string, string];
  readonly entitlements?: readonly Entitlements[];
  readonly feedLevels: Readonly<Record<string, number>>;
  readonly level2AuthType?: Level2AuthMode;
  /**
   * Has the last word over shared defaults, names and derived agreements.
   */
  readonly record?: TradeRecord;
}

/**
 * Gives each exchange the signed status. A customer with an unsigned exchange needs a list of his
 * own in `record`.
 */
function signedFor(...exchanges: readonly string[]) {
  return exchanges.map(exchange => ({ exchange, status: ExchangeAgreementStatus.Signed }));
}

/**
 * The spreads in `record` go from general to particular: shared defaults, then names and
 * agreements, then the customer's own fields. Omar shows why the order matters: his feeds GLF and
 * NSDQ would both count as signed, but his own list comes last and leaves NSDQ at 0. Nina's list
 * likewise drops `TOTAL_VIEW`, which the default adds.
 */
function customer(form: CustomerForm): CustomerProfile {
  // A form that says nothing gets no entitlements and is asked for level 2 in the mode `ONCE`.
  const { userId, loginName, entitlements = [], feedLevels, level2AuthType = Level2AuthMode.ONCE } = form;
  return {
    userId,
    loginName,
    institutionId: INSTITUTION,
    entitlements,
    feedLevels,
    level2AuthType,
    record: {
      ...sharedRecord,
      firstName: form.names[0],
      lastName: form.names[1],
      exgListWithAgreementSignStatus: signedFor(...Object.keys(feedLevels), TOTAL_VIEW),
      ...form.record,
    },
  };
}

const { BRACKET_ORDERS, CONDITIONAL_ORDERS, DAY_ORDERS, STORE, PORTFOLIO_BUILDER, SAVINGS } = Entitlements;
/**
 * Spread at the beginning of a form, so that fields written after it can still replace these.
 */
const full = { entitlements: [BRACKET_ORDERS, CONDITIONAL_ORDERS, STORE], feedLevels: fullFeeds } as const;
/**
 * Replaces the zeros of the shared record for customers who have agreed to brackets.
 */
const bracketSettings = { agreedToStopLossTakeProfit: 1, takeProfitLimit: 10, stopLossLimit: 5 };

/**
 * The order seed refers to 700123, 700125 and 700128 by id, so a changed id here has to be changed
 * there too.
 */
const mainCustomers: readonly CustomerForm[] = [
  {
    ...full,
    userId: '700123',
    loginName: 'sara',
    names: ['Sara', 'Haddad'],
    // Warned of the fund that she holds
    record: { ...bracketSettings, corvaneStoreRiskCategory: 2, restrictedCurrencyList: { '2': ['KWD'] } },
  },
  {
    userId: '700124',
    loginName: 'omar',
    names: ['Omar', 'Saleh'],
    feedLevels: { GLF: 0, NSDQ: 0 },
    record: {
      agreementSignStatus: 0,
      disclaimerVisibilityStatus: 1,
      exgListWithAgreementSignStatus: [
        { exchange: 'GLF', status: 1 },
        { exchange: 'NSDQ', status: 0 },
      ],
    },
  },
  {
    userId: '700125',
    loginName: 'huda',
    names: ['Huda', 'Nasser'],
    entitlements: [BRACKET_ORDERS, CONDITIONAL_ORDERS, DAY_ORDERS, STORE],
    feedLevels: fullFeeds,
    record: { ...bracketSettings, languagePreference: 'AR', alowPendingSales: 1, validateWithdrawCurrency: 1 },
  },
  {
    userId: '700126',
    loginName: 'nina',
    names: ['Nina', 'Farah'],
    entitlements: [CONDITIONAL_ORDERS, STORE, PORTFOLIO_BUILDER, SAVINGS],
    feedLevels: fullFeeds,
    level2AuthType: Level2AuthMode.ALWAYS,
    // Professionals can't sign for the order books of the US exchanges themselves.
    record: {
      customerDeclaration: CustomerDeclaration.Professional,
      exgListWithAgreementSignStatus: signedFor(...Object.keys(fullFeeds)),
    },
  },
  {
    userId: '700127',
    loginName: 'empty',
    names: ['Amal', 'Karim'],
    entitlements: [PORTFOLIO_BUILDER],
    feedLevels: { GLF: 1, NSDQ: 1 },
    record: {
      isEmailVerified: 0,
      isMobileVerified: 0,
      exgListWithAgreementSignStatus: [
        { exchange: 'GLF', status: 1 },
        { exchange: 'NSDQ', status: 0 },
      ],
    },
  },
  // Has yet to agree to brackets, and to answer the questions about risk.
  { ...full, userId: '700128', loginName: 'rest', names: ['Rami', 'Aziz'], record: { corvaneStoreRiskCategory: 0 } },
];

/** In the order of the users file. */
const smallLoginNames = [
  'locked',
  'full',
  'first',
  'down',
  'otp',
  'twofactor',
  'expired',
  'activate',
  'pwexpired',
  'silent',
  'resetlogin',
  'resettrade',
  'leaving',
  'ended',
  'nocode',
];

/**
 * Names and ids are matched by position: `locked`, at index 0, gets the first id. A new name
 * therefore needs an id at the same place in the other list; without one its user id stays empty.
 * Inserting a name in the middle would give all later names another id.
 */
const smallCustomers: readonly CustomerForm[] = smallLoginNames.map((loginName, index) => ({
  userId: smallCustomerIds[index] ?? '',
  loginName,
  names: ['Test', loginName],
  feedLevels: { GLF: 1 },
}));

/** Every customer with his accounts; each environment starts with the same ones. */
export const customerSeed: CustomerSeed = {
  customers: [...mainCustomers, ...smallCustomers].map(customer),
  cash: cashAccounts,
  securities: securityAccounts,
  history: bookHistory,
};
