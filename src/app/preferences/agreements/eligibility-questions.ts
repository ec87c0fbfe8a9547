/*
 * Keeps one list of yes/no questions and derives from it the form fields, the check of who may
 * sign, and the text that travels in a record. The key of a question ties these together: it is
 * the name of the field, the argument of valueOf and the id in the saved text. Writing and reading
 * mirror each other, so a change of key makes answers saved under the old one unreadable.
 */
import { AgreementField, AnswerRecord } from './agreement-answers';

export const YES = '1';
export const NO = '0';

interface EligibilityQuestion {
  readonly key: string;
  readonly value: string;
  /** The answer of who may sign. */
  readonly expected: typeof YES | typeof NO;
}

/** In the order in which the exchanges want the answers. */
export const questionnaire: readonly EligibilityQuestion[] = [
  {
    key: 'useMarketDataSolely',
    value: 'Do you use market data solely for your personal, non-business investments?',
    expected: YES,
  },
  { key: 'receiveMarketDataForBusiness', value: 'Do you receive market data for a business?', expected: NO },
  {
    key: 'registeredWithSEC',
    value: 'Are you registered or qualified with the SEC or the CFTC of the United States?',
    expected: NO,
  },
  {
    key: 'registeredWittSecurities',
    value: 'Are you registered or qualified with a securities agency, exchange or association of any country?',
    expected: NO,
  },
  { key: 'locatedWithinUnitedStates', value: 'Are you located within the United States?', expected: NO },
  {
    key: 'engagedToProvideInvestmentAdvice',
    value: 'Are you engaged to give investment advice to anybody?',
    expected: NO,
  },
  { key: 'engagedAsAnAssetManager', value: 'Are you engaged as an asset manager?', expected: NO },
  {
    key: 'usecapitalIndividualEntityForRrading',
    value: 'Do you trade with the capital of another person or organisation?',
    expected: NO,
  },
  {
    key: 'conductTradingForCorporation',
    value: 'Do you trade for a corporation, partnership or other organisation?',
    expected: NO,
  },
  {
    key: 'enteredAgreementToShareProfit',
    value: 'Have you agreed to share the profit of your trading, or to be paid for it?',
    expected: NO,
  },
  {
    key: 'receivingOfficeSpace',
    value: 'Do you receive office space, equipment or other benefits in return for your trading?',
    expected: NO,
  },
];

const answers = [
  { value: YES, viewValue: 'Yes' },
  { value: NO, viewValue: 'No' },
];

export const questionFields: readonly AgreementField[] = questionnaire.map(({ key, value }) => ({
  name: key,
  label: value,
  options: answers,
}));

/** What isn't answered yet keeps nobody out. */
export function isEligible(valueOf: (key: string) => string): boolean {
  // An answer passes when it is the expected one or still empty. For locatedWithinUnitedStates,
  // '0' and '' pass, while '1' alone makes the whole result false.
  return questionnaire.every(({ expected, key }) => [expected, ''].includes(valueOf(key)));
}

export function writeQuestionnaire(valueOf: (key: string) => string): string {
  // Answers travel as numbers, so '1' is written as 1. An empty answer would become 0, the same as
  // NO, which is why the fields have to be filled in before this is called.
  return JSON.stringify(
    questionnaire.map(({ key, value }) => ({ question: value, answer: Number(valueOf(key)), id: key })),
  );
}

/** A saved questionnaire may be of an earlier edition, or none. */
export function readQuestionnaire(text: unknown): AnswerRecord {
  const saved = typeof text === 'string' ? parse(text) : undefined;
  // Covers text that can't be parsed, a value that isn't text, and JSON of another shape; the form
  // then starts without these answers.
  if (!Array.isArray(saved)) return {};
  const known = saved.flatMap((entry: { id?: unknown; answer?: unknown } | null) => {
    const question = questionnaire.find(({ key }) => key === entry?.id);
    // Accepts 1 as well as '1'. A missing answer becomes 'undefined', which the check below drops.
    const answer = String(entry?.answer);
    return question && [YES, NO].includes(answer) ? [[question.key, answer]] : [];
  });
  // Should an id occur twice, its last valid answer wins.
  return Object.fromEntries(known) as AnswerRecord;
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined; // nothing that could be shown
  }
}
