import { textOf } from '@protocol/json';
import { isShare } from '../content/shares';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';
import { BENCHMARK, Mix, busiestOf, modelPortfolios, spread } from './models';

/** By class of risk: who takes less of it keeps more cash. */
const CASH: Readonly<Record<string, number>> = { 1: 5, 2: 3, 3: 2 };
const USUAL_CASH = 3;
const MEMBERS = 12;

type Fields = Readonly<Record<string, unknown>>;

/** What the customer asks for: a model as it stands, shares that he has chosen, or markets and sectors. */
export function compose(market: Market, request: Fields): Mix | undefined {
  const modelId = textOf(request['modelPortfolioId']);
  if (modelId) return modelPortfolios(market).find(({ id }) => id === modelId);
  const members =
    textOf(request['isSharia']) === '1' ? chosenShares(market, request) : sharesOfUniverse(market, request);
  const cash = CASH[textOf(request['riskClassId'])] ?? USUAL_CASH;
  return members.length > 0 ? { benchmark: BENCHMARK, weights: spread(members, 100 - cash) } : undefined;
}

export function shariaShares(market: Market): readonly Instrument[] {
  return busiestOf(market)
    .filter(share => isShare(share) && share.isSharia)
    .slice(0, 60);
}

function chosenShares(market: Market, request: Fields): readonly Instrument[] {
  const wanted = listOf(request['shariaSymbolList']);
  return shariaShares(market).filter(({ key }) => wanted.includes(key));
}

/** All shares come from American exchanges: other markets are played by other shares among them. */
function sharesOfUniverse(market: Market, request: Fields): readonly Instrument[] {
  const sectors = listOf(request['investmentSectors']);
  const universe = listOf(request['geoInvestmentUniverse']);
  const fitting = busiestOf(market).filter(
    share => isShare(share) && (sectors.length === 0 || sectors.includes(share.sectorCode)),
  );
  const start = universe.length === 0 || universe.includes('US') ? 0 : universe.length;
  return fitting.slice(start, start + MEMBERS);
}

function listOf(value: unknown): readonly string[] {
  return textOf(value).split(',').filter(Boolean);
}
