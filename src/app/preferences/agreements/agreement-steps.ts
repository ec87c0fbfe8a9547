import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { TOTAL_VIEW, isTotalViewEnabledExg, totalViewEnabledExgList } from '@app/config/total-view';

const { LevelOne, LevelTwo } = PriceSubscriptionLevels;
const OPTIONS_EXCHANGE = 'OPRA';
/** They share one agreement. */
const amexL1EnabledExgList: readonly string[] = ['NYSE', 'AMEX'];

export interface AgreementNeed {
  readonly exchange: string;
  readonly level: PriceSubscriptionLevels;
}

/** One form, signed for all of its exchanges. */
export interface AgreementStep {
  readonly form: 'section' | 'nyseAmex' | 'totalView' | 'levelTwo';
  readonly feedLevel: PriceSubscriptionLevels;
  readonly exgList: readonly string[];
}

export interface AgreementFacts {
  readonly isUnsigned: (exchange: string) => boolean;
  readonly isDelayed: (exchange: string) => boolean;
}

/** The forms that are still to be signed, each once. */
export function planAgreements(needs: readonly AgreementNeed[], facts: AgreementFacts): readonly AgreementStep[] {
  const steps = new Map<string, AgreementStep>();
  for (const step of needs.flatMap(need => agreementForm(need, facts))) {
    const exgList = step.exgList.filter(facts.isUnsigned);
    const key = `${step.form} ${step.feedLevel}`;
    const others = steps.get(key)?.exgList ?? [];
    if (exgList.length) steps.set(key, { ...step, exgList: [...new Set([...others, ...exgList])] });
  }
  return [...steps.values()];
}

/** What an exchange asks for, in the order in which it is signed. */
function agreementForm({ exchange, level }: AgreementNeed, facts: AgreementFacts): readonly AgreementStep[] {
  const isPackage = exchange === TOTAL_VIEW || (isTotalViewEnabledExg(exchange) && level === LevelTwo);
  if (isPackage) return totalViewForms(exchange, facts);
  if (amexL1EnabledExgList.includes(exchange)) {
    return [{ form: 'nyseAmex', feedLevel: LevelOne, exgList: amexL1EnabledExgList }];
  }
  const exgList = [exchange];
  if (exchange === OPTIONS_EXCHANGE) return [{ form: 'totalView', feedLevel: LevelOne, exgList }];
  const levelOne = { form: 'section', feedLevel: LevelOne, exgList } as const;
  return level === LevelTwo ? [levelOne, { form: 'totalView', feedLevel: LevelTwo, exgList }] : [levelOne];
}

/** Their books come on top of level one, which those who have late prices haven't signed for yet. */
function totalViewForms(asked: string, facts: AgreementFacts): readonly AgreementStep[] {
  const members = totalViewEnabledExgList.filter(exchange => exchange === asked || facts.isDelayed(exchange));
  return [
    ...members.flatMap(exchange => agreementForm({ exchange, level: LevelOne }, facts)),
    { form: 'levelTwo', feedLevel: LevelTwo, exgList: [TOTAL_VIEW] },
  ];
}
