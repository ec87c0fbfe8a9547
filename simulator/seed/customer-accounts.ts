import { AccountCategory } from '@protocol/codes/accounts';
import type { CashAccount, SecurityAccount } from '../accounts/state';

type CashForm = Pick<CashAccount, 'number' | 'userId' | 'currency'>;
type Options = Partial<Pick<SecurityAccount, 'dayMargin' | 'overnightMargin' | 'treasury'>>;

const US = ['NSDQ', 'NYSE', 'AMEX', 'USON', 'OPRA', 'BINANCE', 'ZURAVER'];
const { EQUITY, FOREX, CFD, INVESTMENT, FIXED_INCOME, PORTFOLIO_BUILDER } = AccountCategory;

function account(
  [number, userId, cashAccount]: readonly [string, string, string],
  name: string,
  category: AccountCategory,
  exchanges: readonly string[],
  options: Options = {},
): SecurityAccount {
  const { dayMargin = false, overnightMargin = false, treasury = false } = options;
  return { number, userId, name, category, cashAccount, exchanges, dayMargin, overnightMargin, treasury };
}

/** The accounts of a customer who uses every screen, numbered on from these beginnings. */
function fullAccounts(userId: string, cash: string, security: string): readonly SecurityAccount[] {
  const [kwd, usd] = [`${cash}1`, `${cash}2`];
  const number = (index: number): string => `${security}${index}`;
  return [
    account([number(1), userId, kwd], 'Main', EQUITY, ['GLF', 'SND', 'NSDQ'], { overnightMargin: true }),
    account([number(2), userId, usd], 'US shares and options', EQUITY, US, { overnightMargin: true }),
    account([number(3), userId, usd], 'Funds', INVESTMENT, ['CFSFUNDS']),
    account([number(4), userId, usd], 'Bonds', FIXED_INCOME, ['BOND']),
  ];
}

/** Login names that only show an outcome of the login have one small account each. */
export const smallCustomerIds = Array.from({ length: 15 }, (_, index) => String(700_201 + index));

const small = smallCustomerIds.map((userId, index) => ({
  cash: { number: `C${601 + index}`, userId, currency: 'KWD' },
  security: account([`S${1601 + index}`, userId, `C${601 + index}`], 'Main', EQUITY, ['GLF']),
}));

export const cashAccounts: readonly CashForm[] = [
  { number: 'C501', userId: '700123', currency: 'KWD' },
  { number: 'C502', userId: '700123', currency: 'USD' },
  { number: 'C511', userId: '700124', currency: 'KWD' },
  { number: 'C521', userId: '700125', currency: 'KWD' },
  { number: 'C522', userId: '700125', currency: 'USD' },
  { number: 'C523', userId: '700125', currency: 'USD' },
  { number: 'C524', userId: '700125', currency: 'SAR' },
  { number: 'C531', userId: '700126', currency: 'KWD' },
  { number: 'C532', userId: '700126', currency: 'USD' },
  { number: 'C541', userId: '700127', currency: 'KWD' },
  { number: 'C551', userId: '700128', currency: 'KWD' },
  { number: 'C552', userId: '700128', currency: 'USD' },
  ...small.map(({ cash }) => cash),
];

export const securityAccounts: readonly SecurityAccount[] = [
  ...fullAccounts('700123', 'C50', 'S100'),
  account(['S1101', '700124', 'C511'], 'Main', EQUITY, ['GLF']),
  account(['S1201', '700125', 'C521'], 'الحساب الرئيسي', EQUITY, ['GLF', 'SND']),
  account(['S1202', '700125', 'C522'], 'أسهم أمريكية', EQUITY, ['NSDQ', 'NYSE', 'AMEX', 'OPRA'], { dayMargin: true }),
  account(['S1203', '700125', 'C522'], 'الاستثمارات', INVESTMENT, ['CFSFUNDS']),
  account(['S1204', '700125', 'C522'], 'الصكوك', FIXED_INCOME, ['BOND']),
  account(['S1205', '700125', 'C523'], 'عقود الفروقات', CFD, ['STCFD']),
  account(['S1206', '700125', 'C523'], 'العملات', FOREX, ['STFX']),
  account(['S1207', '700125', 'C524'], 'أسهم بالريال', EQUITY, ['SND']),
  account(['S1208', '700125', 'C521'], 'استثمارات بالدينار', INVESTMENT, ['CFSFUNDS']),
  account(['S1301', '700126', 'C531'], 'Main', EQUITY, ['GLF']),
  account(['S1302', '700126', 'C532'], 'US shares', EQUITY, ['NSDQ', 'NYSE', 'AMEX'], { treasury: true }),
  account(['S1303', '700126', 'C532'], 'Built portfolios', PORTFOLIO_BUILDER, ['ROVO']),
  account(['S1401', '700127', 'C541'], 'Main', EQUITY, ['GLF']),
  ...fullAccounts('700128', 'C55', 'S150'),
  ...small.map(({ security }) => security),
];
