/*
 * Holds the questionnaire on risk and turns its answers into a score and then a class. Ids are
 * given by position, so scoring must use the same paper that was handed out.
 */
import type { QuestionSectionRecord, RiskClassRecord } from '@protocol/services/advisory-records';
import { isRecord, listOf } from '@protocol/json';

export const PAPER_ID = 'Q-9';

/**
 * Must stay in rising order, as riskClassOf takes the first class whose maxScore is not exceeded.
 */
export const riskStructure: readonly RiskClassRecord[] = [
  { riskClassId: 1, riskClass: 'Conservative', minScore: 0, maxScore: 5 },
  { riskClassId: 2, riskClass: 'Balanced', minScore: 6, maxScore: 10 },
  { riskClassId: 3, riskClass: 'Growth', minScore: 11, maxScore: 99 },
];

type Choice = readonly [description: string, score: number];

const questions: readonly (readonly [section: string, question: string, ...answers: Choice[]])[] = [
  ['Your plans', 'How long will you stay invested?', ['Up to 3 years', 1], ['3 to 7 years', 3], ['Longer', 5]],
  ['Your plans', 'What is this money for?', ['A purchase that is planned', 1], ['My later years', 4]],
  ['Your view of risk', 'Your investment falls by 20 %. What do you do?', ['Sell it', 0], ['Wait', 3], ['Buy more', 5]],
];

/**
 * Sections appear once, in order of first use, while question ids run on across them: 1 and 2 in
 * the first, 3 in the second.
 */
export const questionPaper: readonly QuestionSectionRecord[] = [...new Set(questions.map(([name]) => name))].map(
  name => ({
    name,
    questionsOfSection: questions.flatMap(([section, question, ...answers], index) =>
      section === name
        ? [
            {
              questionId: index + 1,
              name: `q${index + 1}`,
              question,
              selectedAnswer: -1,
              answerList: answers.map(([description, score], place) => ({ answerId: place + 1, description, score })),
            },
          ]
        : [],
    ),
  }),
);

/** Nothing when a question is left without an answer. */
export function scoreOf(answers: unknown): number | undefined {
  const given = listOf(answers).filter(isRecord);
  const scores = questionPaper
    .flatMap(section => section.questionsOfSection)
    .map(question => {
      const answer = given.find(({ questionId }) => Number(questionId) === question.questionId);
      return question.answerList.find(({ answerId }) => answerId === Number(answer?.['answerId']))?.score;
    });
  // Compared with undefined because 0 is a valid score. Answers worth 3, 4 and 3 give 10, which is
  // class 2.
  return scores.every(score => score !== undefined) ? scores.reduce((sum, score) => sum + score, 0) : undefined;
}

export function riskClassOf(score: number): number {
  // A score above the last maxScore falls into the last class.
  return riskStructure.find(({ maxScore }) => score <= maxScore)?.riskClassId ?? riskStructure.length;
}
