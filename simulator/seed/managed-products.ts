import { AssetClassTypes } from '@protocol/codes/instruments';
import type { Text } from '../market/exchange';
import type { Instrument, SymbolKey } from '../market/instrument';
import { Theme, themes, worldBonds, worldShares } from './fund-themes';

/** Parts in per cent that add up to the whole. */
export type AssetMix = Readonly<Partial<Record<'shares' | 'bonds' | 'commodities' | 'cash', number>>>;

/** Codes of `STRG_GOAL`. */
const goals = { growth: '1', income: '2', preservation: '3' } as const;
/** Codes of `STRG_STYLE`. */
const styles = { active: '1', passive: '2', thematic: '3' } as const;

/** A fund, an exchange traded fund or a managed strategy, with what its name promises. */
export interface ManagedProduct {
  readonly key: SymbolKey;
  readonly shortDesc: Text;
  readonly kind: 'etf' | 'strategy' | 'fund';
  readonly theme: Theme;
  readonly tcl2: number;
  readonly tcl3: number;
  readonly mix: AssetMix;
  readonly goal: string;
  readonly style: string;
  readonly isSharia: boolean;
  /** Usual move of a day. */
  readonly volatility: number;
  /** In the currency of the product; what is traded on an exchange is bought by the unit. */
  readonly minInvest?: number;
  /** Part of its price that it pays out in a year. */
  readonly payout?: number;
}

const COUNTRY_THEMES = 5;
const FUNDS = 30;
/** The first purchase of a fund, by its place in the list. */
const fundMinimums = [500, 100, 1000, 250, 2500, 1000, 5000, 10_000, 100, 500];
const strategyMinimums = [1000, 2500, 5000, 1000, 10_000];

type StrategyForm = readonly [letter: string, english: string, arabic: string, level3: number, mix: AssetMix];

const strategyForms: readonly StrategyForm[] = [
  ['G', 'Growth', 'نمو', 521, { shares: 85, bonds: 10, cash: 5 }],
  ['I', 'Income', 'دخل', 522, { bonds: 70, shares: 25, cash: 5 }],
  ['B', 'Balanced', 'توازن', 523, { shares: 55, bonds: 40, cash: 5 }],
];

function isOfBonds({ level3 }: Theme): boolean {
  return level3 === 513;
}

function isOfCommodities({ level3 }: Theme): boolean {
  return level3 === 514;
}

/** Bonds and cash hardly move beside shares. */
function volatilityOf({ volatility }: Theme, { shares = 0, bonds = 0, commodities = 0 }: AssetMix): number {
  return shares > 0 && bonds > 0 ? volatility * ((shares + commodities) / 100 + 0.1) : volatility;
}

/** Sukuk and gold itself pay no interest. */
function isSharia({ code }: Theme): boolean {
  return code === 'SUKK' || code === 'GOLD';
}

function etf(theme: Theme, shortDesc: Text, letter = ''): ManagedProduct {
  const paysDividends = letter === 'D';
  const holdsShares = paysDividends && !isOfBonds(theme);
  const isOfIncome = paysDividends || isOfBonds(theme);
  return {
    theme,
    shortDesc,
    kind: 'etf',
    tcl2: 51,
    tcl3: theme.level3,
    key: `NSDQ~${theme.code}${letter}`,
    mix: holdsShares ? { shares: 100 } : { [mainAssets(theme)]: 100 },
    goal: isOfIncome ? goals.income : isOfCommodities(theme) ? goals.preservation : goals.growth,
    style: styles.passive,
    isSharia: isSharia(theme) && !holdsShares,
    volatility: theme.volatility,
    ...(isOfIncome ? { payout: paysDividends ? 0.04 : 0.03 } : {}),
  };
}

function mainAssets(theme: Theme): 'shares' | 'bonds' | 'commodities' {
  if (isOfBonds(theme)) return 'bonds';
  return isOfCommodities(theme) ? 'commodities' : 'shares';
}

function strategies([letter, english, arabic, tcl3, mix]: StrategyForm): readonly ManagedProduct[] {
  return themes.slice(0, COUNTRY_THEMES).map((theme, index) => ({
    theme,
    mix,
    kind: 'strategy',
    tcl2: 52,
    tcl3,
    key: `CFSFUNDS~S${letter}${theme.code}`,
    shortDesc: { EN: `${theme.name.EN} ${english} Strategy`, AR: `استراتيجية ${arabic} ${theme.name.AR}` },
    goal: tcl3 === 521 ? goals.growth : tcl3 === 522 ? goals.income : goals.preservation,
    style: styles.active,
    isSharia: false,
    volatility: volatilityOf(theme, mix),
    minInvest: strategyMinimums[index] ?? 0,
  }));
}

/** Types of the second level: 31 shares, 32 bonds, 33 both, 34 commodities. */
function fundForm(theme: Theme, index: number): { readonly tcl2: number; readonly mix: AssetMix } {
  if (isOfBonds(theme)) return { tcl2: 32, mix: { bonds: 96, cash: 4 } };
  if (isOfCommodities(theme)) return { tcl2: 34, mix: { commodities: 98, cash: 2 } };
  return index % 4 === 3
    ? { tcl2: 33, mix: { shares: 55, bonds: 40, cash: 5 } }
    : { tcl2: 31, mix: { shares: 97, cash: 3 } };
}

function fund(theme: Theme, index: number): ManagedProduct {
  const series = index < themes.length ? 'A' : 'B';
  const { tcl2, mix } = fundForm(theme, index);
  const isCareful = isOfCommodities(theme) || tcl2 === 33;
  return {
    theme,
    tcl2,
    mix,
    kind: 'fund',
    tcl3: 0,
    key: `CFSFUNDS~F${theme.code}${series}`,
    shortDesc: { EN: `${theme.name.EN} Fund ${series}`, AR: `صندوق ${theme.name.AR} ${series}` },
    goal: isOfBonds(theme) ? goals.income : isCareful ? goals.preservation : goals.growth,
    style: theme.level3 === 512 ? styles.thematic : styles.active,
    isSharia: isSharia(theme),
    volatility: volatilityOf(theme, mix),
    minInvest: fundMinimums[index % fundMinimums.length] ?? 0,
  };
}

/** By kind, in the order in which they are listed. */
export const managedProducts: readonly ManagedProduct[] = [
  etf(worldShares, { EN: 'World ETF', AR: 'صندوق العالم' }),
  etf(worldBonds, { EN: 'Bond ETF', AR: 'صندوق السندات' }),
  ...themes.map(theme => etf(theme, { EN: `${theme.name.EN} ETF`, AR: `صندوق متداول ${theme.name.AR}` })),
  ...themes.map(theme =>
    etf(theme, { EN: `${theme.name.EN} Dividend ETF`, AR: `صندوق توزيعات ${theme.name.AR}` }, 'D'),
  ),
  ...strategyForms.flatMap(strategies),
  ...Array.from({ length: FUNDS }, (_, index) => themes[index % themes.length]).flatMap((theme, index) =>
    theme ? [fund(theme, index)] : [],
  ),
];

const byKey: ReadonlyMap<SymbolKey, ManagedProduct> = new Map(managedProducts.map(product => [product.key, product]));

export function managedProductOf({ key }: Pick<Instrument, 'key'>): ManagedProduct | undefined {
  return byKey.get(key);
}

/** Classes by the numbers of the wire. */
export const assetClassOfKind = {
  etf: AssetClassTypes.ETF,
  strategy: AssetClassTypes.InvestmentStrategy,
  fund: AssetClassTypes.MutualFund,
} as const;
