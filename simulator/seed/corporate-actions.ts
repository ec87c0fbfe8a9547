import { CorporateActionType as Type } from '@protocol/codes/corporate-actions';
import type { SymbolKey } from '../market/instrument';
import type { CorporateAction, ElectionOption } from '../market/market';

const DAY_MS = 86_400_000;

interface Plan extends Omit<CorporateAction, 'announced' | 'effective' | 'paid' | 'election'> {
  readonly key: SymbolKey;
  /** Days from the start of the market until it is announced, takes effect and is paid; past ones are below 0. */
  readonly days: readonly [announced: number, effective: number, paid: number];
  /** Days until the holders must have chosen. */
  readonly deadline?: number;
  readonly options?: readonly ElectionOption[];
}

const cashOrShares: readonly ElectionOption[] = [
  { id: '1', code: 'CASH', name: 'Cash', isDefault: true, rate: 1 },
  { id: '2', code: 'SECU', name: 'New shares', isDefault: false, rate: 0.02 },
];
const newShares: readonly ElectionOption[] = [
  { id: '1', code: 'LAPS', name: 'Take no shares', isDefault: true, rate: 1 },
  { id: '2', code: 'EXER', name: 'New shares', isDefault: false, rate: 0.1, price: 80 },
];

/** Companies whose dates are fixed, so that customers always have something behind and before them. */
const plans: readonly Plan[] = [
  { key: 'GLF~1010', type: Type.CashDividend, dividendAmount: 5, days: [-45, -23, -9] },
  {
    key: 'GLF~1010',
    type: Type.StockDividend,
    dividendAmount: 5,
    days: [-6, 5, 12],
    deadline: 4,
    options: cashOrShares,
  },
  { key: 'NSDQ~ACME', type: Type.CashDividend, dividendAmount: 0.24, days: [-58, -44, -30] },
  { key: 'NSDQ~ACME', type: Type.RightIssues, days: [-3, 6, 9], deadline: 5, options: newShares },
  { key: 'NSDQ~WRLD', type: Type.CashDividend, dividendAmount: 0.31, days: [-40, -26, -12] },
  { key: 'NSDQ~WRLD', type: Type.CashDividend, dividendAmount: 0.33, days: [-10, 1, 8] },
  { key: 'GLF~1011', type: Type.StockSplit, splitFactor: 2, days: [-8, 6, 6] },
];

/** By symbol, newest first. */
export function plannedActions(start: number): ReadonlyMap<SymbolKey, readonly CorporateAction[]> {
  const today = Math.floor(start / DAY_MS) * DAY_MS;
  const after = (days: number): number => today + days * DAY_MS;
  const byKey = new Map<SymbolKey, CorporateAction[]>();
  for (const { key, days, deadline, options, ...plan } of plans) {
    const [announced, effective, paid] = days;
    const action: CorporateAction = {
      ...plan,
      announced: after(announced),
      effective: after(effective),
      paid: after(paid),
      ...(options && deadline !== undefined ? { election: { deadline: after(deadline), options } } : {}),
    };
    byKey.set(key, [action, ...(byKey.get(key) ?? [])]);
  }
  return byKey;
}
