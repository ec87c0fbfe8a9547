import { AssetClassTypes } from '@protocol/codes/instruments';
import { ExchangeFeature } from '@protocol/codes/market-data';

/** What decides on the tabs of a symbol. */
export interface SymbolTabFacts {
  readonly isMobileDevice: boolean;
  readonly assetClass: number;
  readonly isStoreSymbol: boolean;
  /** Listed in the United States, where companies have a profile of their own. */
  readonly isUsShare: boolean;
  /** The edition of the group, or one of its special products. */
  readonly isGroupEdition: boolean;
  readonly hasFeature: (feature: ExchangeFeature) => boolean;
}

/** Of a bond it is the only one. */
export const BOND_TAB = 'bond';

type Rule = (facts: SymbolTabFacts) => boolean;

const isEquity: Rule = ({ assetClass }) => assetClass === Number(AssetClassTypes.Equity);

const isUsShare: Rule = facts => facts.isUsShare && isEquity(facts);

/** Elsewhere these stand beside the others, and say themselves what is missing. */
const onPhones =
  (rule: Rule): Rule =>
  facts =>
    !facts.isMobileDevice || rule(facts);

/** By the path of the tab; a path without a rule is always offered. */
const rules: Readonly<Record<string, Rule>> = {
  [BOND_TAB]: () => false,
  depth: onPhones(
    ({ hasFeature }) =>
      hasFeature(ExchangeFeature.MarketDepthByPrice) || hasFeature(ExchangeFeature.MarketDepthByOrder),
  ),
  'time-sales': onPhones(({ hasFeature }) => hasFeature(ExchangeFeature.TimeAndSales)),
  'option-chain': ({ hasFeature }) => hasFeature(ExchangeFeature.OptionChain),
  'corporate-actions': onPhones(facts => isEquity(facts) || facts.isStoreSymbol),
  technical: isEquity,
  analysts: isUsShare,
  ratios: isUsShare,
  peers: isUsShare,
  sentiment: isUsShare,
  company: isUsShare,
  'fd-pages': isEquity,
  fundamental: onPhones(isEquity),
  news: onPhones(isEquity),
  research: facts => isEquity(facts) && !facts.isGroupEdition,
};

export function isTabOffered(url: string, facts: SymbolTabFacts): boolean {
  return rules[url]?.(facts) ?? true;
}
