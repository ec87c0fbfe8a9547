import { Peer, scorePeer } from '@app/stores/market-data/profiles/peer-scores';
import { UsStockProfileEntity } from '@app/stores/market-data/profiles/us-stock-profile-entity';
import { companyRatios } from '../ratios/company-ratios';
import { consensusOf } from './analyst-levels';

/**
 * The company as one of its peers, so that it has the same score wherever it stands. Undefined without peers, since then
 * nothing says whether its ratios are good.
 */
export function scoreCompany(profile: UsStockProfileEntity): Peer | undefined {
  const [peer] = profile.peers; // each carries the averages and quartiles of all
  const ratios = new Map(companyRatios(profile, 'FR_VAL').map(({ ratio, value }) => [ratio, value]));
  if (!peer || ratios.size === 0) return undefined;
  const { exchangeCode, symbolCode } = profile;
  return scorePeer({
    ...peer,
    exchangeCode,
    symbolCode,
    name: '',
    consensus: consensusOf(profile) ?? '',
    score: profile.technicalIndicatorData?.score[0]?.score ?? '',
    PERatio: ratios.get('PER') ?? 0,
    PBRatio: ratios.get('PBR') ?? 0,
    DY: ratios.get('DY') ?? 0,
  });
}
