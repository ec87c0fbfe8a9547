import { TradeRecord } from '@protocol/trade/data';

/** Risk and return of a product or of the whole portfolio (exchange "PORT"), as fractions. */
export interface RiskReturnRecord {
  readonly exchangeCode: string;
  readonly symbolCode: string;
  readonly description?: string;
  readonly risk: number;
  readonly return: number;
  readonly tcl2?: number;
  readonly tcl3?: number;
}

export interface SharpeRatioRecord extends Omit<RiskReturnRecord, 'risk' | 'return'> {
  readonly sharpRatio: number;
}

/** How the customer's wealth has come about; amounts in its currency. */
function wealthFigures() {
  return {
    startingDate: '',
    initialCashBal: 0,
    capitalGain: 0,
    cashDividends: 0,
    totalGain: 0,
    currentWealth: 0,
    annualGrowth: 0,
    currency: '',
    deposits: null as number | null,
    withdrawals: null as number | null,
  };
}

export function wealthFields() {
  return {
    ...wealthFigures(),
    allRiskReturnData: [] as readonly RiskReturnRecord[],
    /** Of the shares alone, as the last list. */
    equityRiskReturnData: [] as readonly RiskReturnRecord[],
    allSharpRatioData: [] as readonly SharpeRatioRecord[],
    equitySharpRatioData: [] as readonly SharpeRatioRecord[],
  };
}

/** The figures that the record tells; those that it doesn't are as at the start. */
export function readWealthFigures(record: TradeRecord): ReturnType<typeof wealthFigures> {
  const start = wealthFigures();
  const entries = Object.entries(start).map(([name, value]) => [name, record[name] ?? value]);
  return Object.fromEntries(entries) as ReturnType<typeof wealthFigures>;
}
