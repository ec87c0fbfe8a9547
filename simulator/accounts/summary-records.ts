import type { TradeRecord } from './accounts';
import { major, type Minor } from './money';
import type { CashAccount, SecurityAccount } from './state';
import type { CashFigures } from './valuation';

/** Writes the money behind a securities account as an account summary. */
export function summaryRecord(account: SecurityAccount, cash: CashAccount, figures: CashFigures): TradeRecord {
  const amount = (minor: Minor): number => major(minor, cash.currency);
  const isLeveraged = account.overnightMargin || account.dayMargin || figures.initialMargin > 0;
  return {
    securityAccountNumber: account.number,
    cashAccountNumber: cash.number,
    currency: cash.currency,
    accountCategory: account.category,
    isDefault: 0,
    balance: amount(figures.balance),
    cashForWithdraw: amount(Math.max(0, figures.balance - figures.blocked - figures.unrealizedSales)),
    cashForTransfer: amount(Math.max(0, figures.balance - figures.blocked)),
    unrealizedSales: amount(figures.unrealizedSales),
    buyingPower: amount(figures.buyingPower),
    blockAmount: amount(figures.blocked),
    optionShortPendBlock: amount(figures.shortOptions),
    cfdBlock: amount(figures.cfds),
    forexBlock: amount(figures.currencies),
    futureBlock: amount(figures.futures),
    ...(isLeveraged ? marginFields(account, figures, amount) : {}),
  };
}

function marginFields(account: SecurityAccount, figures: CashFigures, amount: (minor: Minor) => number): TradeRecord {
  const { maintenanceMargin, netValue, balance } = figures;
  return {
    dayMarginBuyingPower: account.dayMargin ? amount(figures.dayPower) : undefined,
    overNightMarginBuyingPower: account.overnightMargin ? amount(figures.overnightPower) : undefined,
    marginLimit: amount(Math.max(0, netValue)),
    marginUtilized: amount(Math.max(0, -balance)),
    marginLevel: maintenanceMargin > 0 ? Number(((netValue / maintenanceMargin) * 100).toFixed(2)) : 0,
    initialMargin: amount(figures.initialMargin),
    maintenanceMargin: amount(maintenanceMargin),
    marginCallAmount: amount(Math.max(0, maintenanceMargin - netValue)),
  };
}
