import { AccountCategory } from '@protocol/codes/accounts';
import { BaseTradeEntity } from '../base-trade-entity';
import { toNumber } from '../money/amounts';

function summaryFields() {
  return {
    securityAccountNumber: '',
    cashAccountNumber: '',
    /** Of the cash account, and so of all amounts. */
    currency: '',
    accountCategory: undefined as AccountCategory | undefined,
    isDefault: 0 as number | boolean,
    dayMarginBuyingPower: 0,
    overNightMarginBuyingPower: 0,
    ...cashFields(),
    ...burdenFields(),
  };
}

/** What belongs to the cash account: all portfolios that settle through it have the same figures. */
export function cashFields() {
  return {
    balance: 0,
    /** Not a number as long as nobody has told: the brokerage alone knows then how much may leave. */
    cashForWithdraw: NaN,
    cashForTransfer: NaN,
    buyingPower: 0,
    blockAmount: 0,
    optionShortPendBlock: 0,
  };
}

/** What lies on an account. A record that leaves one of them out says that there is none (any longer). */
export function burdenFields() {
  return {
    unrealizedSales: 0,
    blockAmount: 0,
    optionShortPendBlock: 0,
    cfdBlock: 0,
    forexBlock: 0,
    futureBlock: 0,
    marginLimit: 0,
    marginUtilized: 0,
    /** In per cent. */
    marginLevel: 0,
    initialMargin: 0,
    maintenanceMargin: 0,
    marginCallAmount: 0,
  };
}

/** An account without any money, credit or burden is worth as little in every currency. */
export function isEmptyAccount(summary: AccountSummaryEntity): boolean {
  const { marginLevel: _percentage, ...burdens } = burdenFields();
  const amounts = { ...cashFields(), ...burdens, dayMarginBuyingPower: 0, overNightMarginBuyingPower: 0 };
  return Object.keys(amounts).every(name => toNumber(summary[name as keyof typeof amounts]) === 0);
}

/** One number may stand for several accounts, each in its own currency. */
export function isSameCashAccount(one: AccountSummaryEntity, other: AccountSummaryEntity): boolean {
  if (!one.cashAccountNumber) return one.securityAccountNumber === other.securityAccountNumber;
  const isOther = one.currency && other.currency && one.currency !== other.currency;
  return one.cashAccountNumber === other.cashAccountNumber && !isOther;
}

const SummaryBase = BaseTradeEntity as new () => BaseTradeEntity & ReturnType<typeof summaryFields>;

/** The cash and the margin of one portfolio. */
export class AccountSummaryEntity extends SummaryBase {
  constructor(values?: object) {
    super();
    Object.assign(this, summaryFields(), values);
  }
}
