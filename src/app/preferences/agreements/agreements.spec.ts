/*
 * Checks the rules behind the agreements without rendering anything: which forms are due, who may
 * sign, which customer type fits an account, and which answers a field takes. Most of it is
 * tables, where a row holds the input and the expected result, so a new case is usually a new row.
 */
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { AgreementAnswers, AgreementField } from './agreement-answers';
import { planAgreements } from './agreement-steps';
import { fitsAccount } from './customer-types';
import { isEligible, questionnaire, readQuestionnaire, writeQuestionnaire } from './eligibility-questions';

const { LevelOne, LevelTwo, Subscribe } = PriceSubscriptionLevels;

describe('planAgreements', () => {
  // Each row has a name, the expected plan, the needs, and the exchanges already signed, separated
  // by spaces. A plan reads as form, level and exchanges: a need for AMEX brings the form of NYSE
  // and AMEX, and with NYSE signed 'nyseAmex 1 AMEX' is left.
  it.each([
    ['NSDQ', 'section 1 NSDQ', [{ exchange: 'NSDQ', level: LevelOne }], ''],
    ['NYSE and AMEX at once', 'nyseAmex 1 NYSE,AMEX', [{ exchange: 'AMEX', level: LevelOne }], ''],
    ['the rest of the two', 'nyseAmex 1 AMEX', [{ exchange: 'AMEX', level: LevelOne }], 'NYSE'],
    ['options', 'totalView 1 OPRA', [{ exchange: 'OPRA', level: LevelOne }], ''],
    ['the books of another exchange', 'section 1 GLF; totalView 2 GLF', [{ exchange: 'GLF', level: LevelTwo }], ''],
    [
      'TotalView with all its exchanges',
      'section 1 NSDQ; nyseAmex 1 NYSE,AMEX; levelTwo 2 TOTAL_VIEW',
      [{ exchange: 'TOTAL_VIEW', level: Subscribe }],
      '',
    ],
    ['TotalView alone', 'levelTwo 2 TOTAL_VIEW', [{ exchange: 'TOTAL_VIEW', level: Subscribe }], 'NSDQ NYSE AMEX'],
    [
      'a form for all who share it',
      'section 1 NSDQ,GLF',
      [
        { exchange: 'NSDQ', level: LevelOne },
        { exchange: 'GLF', level: LevelOne },
      ],
      '',
    ],
    ['nothing again', '', [{ exchange: 'NSDQ', level: LevelOne }], 'NSDQ'],
  ])('asks for %s', (_name, expected, needs, signed) => {
    const isUnsigned = (exchange: string) => !signed.split(' ').includes(exchange);
    // Everybody has late prices here, so TotalView also brings the level one forms of its member
    // exchanges, unless these are signed.
    const steps = planAgreements(needs, { isUnsigned, isDelayed: () => true });
    const shown = steps.map(({ exgList, feedLevel, form }) => `${form} ${feedLevel} ${exgList.join()}`);
    expect(shown.join('; ')).toBe(expected);
  });
});

describe('the questions of NYSE and AMEX', () => {
  const sound = Object.fromEntries(questionnaire.map(({ expected, key }) => [key, expected]));

  it('let everybody sign whom no answer keeps out', () => {
    const eligible = (answers: Partial<Record<string, string>>) => isEligible(key => answers[key] ?? '');
    // Unanswered questions keep nobody out, but a single wrong answer does, even when all others
    // are open.
    expect([{}, sound, { ...sound, registeredWithSEC: '1' }, { useMarketDataSolely: '0' }].map(eligible)).toEqual([
      true,
      true,
      false,
      false,
    ]);
  });

  it('come back as they were answered', () => {
    expect(readQuestionnaire(writeQuestionnaire(key => sound[key] ?? ''))).toEqual(sound);
    // Broken JSON, a bare number, entries that are null or have an unknown id, and nothing at all:
    // each gives an empty record instead of an error.
    expect(['{', '7', '[null, {"id": "other", "answer": 1}]', undefined].map(readQuestionnaire)).toEqual([
      {},
      {},
      {},
      {},
    ]);
  });
});

// Account types 0 and 1 go with '0' and '0', 2 and 4 with '4' and '1'. Mixtures fail, such as 0
// with status '1'.
it.each([
  [0, '0', '0', true],
  [1, '0', '0', true],
  [0, '4', '', false],
  [0, '0', '1', false],
  [2, '4', '1', true],
  [4, '4', '1', true],
  [4, '0', '', false],
  [undefined, '', '', true],
])('an account of type %s may say %s, %s: %s', (accountType, type, status, isFit) => {
  expect(fitsAccount(accountType, type, status)).toBe(isFit);
});

it.each<[Partial<AgreementField>, string, boolean]>([
  [{}, 'Main Street 5', true],
  [{}, ' ', false],
  [{ isOptional: true }, '', true],
  [{}, 'شارع', false],
  [{ kind: 'name' }, "Amal O'Hara", true],
  [{ kind: 'name' }, '12', false],
  [{ kind: 'email' }, 'a@b.com', true],
  [{ kind: 'email' }, 'a@b', false],
  [{ kind: 'tick' }, '', false],
])('a field %o takes "%s": %s', (field, value, isTaken) => {
  const answers = new AgreementAnswers();
  // An emptied field must not fall back to this former answer. If it did, the empty tick in the
  // last row would pass.
  answers.recall({ it: 'Former answer' });
  answers.answer('it', value);
  expect(answers.problemOf({ name: 'it', label: '', ...field }) === undefined).toBe(isTaken);
});

it('sends the digits of Arabic keyboards as the exchanges read them, and leaves them in the field', () => {
  const answers = new AgreementAnswers();
  // The escape is the Arabic-Indic digit five.
  answers.answer('phone', '\u0665');
  expect([answers.textOf('phone'), answers.valueOf('phone')]).toEqual(['\u0665', '5']);
});
