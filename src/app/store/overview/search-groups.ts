import { InvestmentKind } from '@app/constants/investment-store';
import { InstrumentTypeKey } from '@app/constants/instruments';

/** One kind of investment that the customer can look for: on which markets, and as what. */
export interface SearchGroup {
  readonly kind: InvestmentKind;
  readonly type: InstrumentTypeKey;
  readonly exchanges: readonly string[];
}

/** The market of funds; bonds have several, which the login names. */
const fundExchanges: readonly string[] = ['CFSFUNDS'];

/** A kind without a market of the customer isn't offered. */
export function searchGroups(exchanges: readonly string[], bondExchanges: readonly string[]): readonly SearchGroup[] {
  const isFund = (code: string) => fundExchanges.includes(code);
  const isBond = (code: string) => bondExchanges.includes(code);
  const funds = exchanges.filter(isFund);
  const traded = exchanges.filter(code => !isFund(code) && !isBond(code));
  const groups: readonly SearchGroup[] = [
    {
      kind: InvestmentKind.ETF,
      type: InstrumentTypeKey.TradedProducts,
      exchanges: traded.length ? [...traded, ...funds] : [], // strategies stand beside the funds
    },
    { kind: InvestmentKind.FUNDS, type: InstrumentTypeKey.Funds, exchanges: funds },
    { kind: InvestmentKind.FIXED_INCOME, type: InstrumentTypeKey.FixedIncome, exchanges: exchanges.filter(isBond) },
  ];
  return groups.filter(group => group.exchanges.length);
}

export interface SearchCriteria {
  readonly kind: InvestmentKind | '';
  readonly currency: string;
  /** "1" to "5". */
  readonly risk: string;
  readonly isShariaOnly: boolean;
}

export const noCriteria: SearchCriteria = { kind: '', currency: '', risk: '', isShariaOnly: false };

/** What the search of the application is told. A class of risk is a range from itself to itself. */
export function searchFilters(groups: readonly SearchGroup[], { kind, currency, risk, isShariaOnly }: SearchCriteria) {
  const chosen = groups.filter(group => !kind || group.kind === kind);
  return {
    exchangeList: [...new Set(chosen.flatMap(({ exchanges }) => exchanges))],
    relevantTCL: chosen.map(({ type }) => type),
    sharia: isShariaOnly ? '1' : '',
    currency: currency.toUpperCase(),
    risk: risk && `${risk},${risk}`,
    invokeFromStore: true,
  };
}
