/** What an item of the paper is. */
export enum QuestionCategory {
  Question = 1,
  Intro = 2,
  Seal = 3,
}

/** How the answers of a question stand. */
export enum QuestionAnswerCategory {
  SingleCol = 1,
  DoubleCol = 2,
  Table = 3,
}

/** Of `selectedAnswer`. */
export const NOT_ANSWERED = -1;

export interface QuestionAnswer {
  readonly answerId: number | string;
  readonly answer: string;
  readonly score: number;
}

export interface QuestionPaperItem {
  readonly id: number | string;
  readonly category: QuestionCategory;
  readonly answerCategory?: QuestionAnswerCategory;
  readonly title?: string;
  readonly text?: string;
  /** Questions have these two; of other items they may be missing. */
  readonly answerList?: readonly QuestionAnswer[];
  readonly selectedAnswer?: QuestionAnswer['answerId'];
  /** Of answers in a table: the further cells of each, below these headers. */
  readonly tableHeaderList?: readonly string[];
  readonly tableRowDataList?: readonly (readonly string[])[];
}

export interface QuestionPaperConfig {
  readonly questionPaper: readonly QuestionPaperItem[];
  readonly sectionWiseQuestionnaire: boolean;
}

/** The answer that was chosen for an item. */
export interface AnswerChoice {
  readonly questionId: QuestionPaperItem['id'];
  readonly answerId: QuestionAnswer['answerId'];
}

/** Introductions and closing words add nothing, nor does a question without an answer. */
export function riskScore(items: readonly QuestionPaperItem[]): number {
  return items
    .filter(({ category }) => category === QuestionCategory.Question)
    .flatMap(({ answerList, selectedAnswer }) => answerList?.find(({ answerId }) => answerId === selectedAnswer) ?? [])
    .reduce((total, { score }) => total + score, 0);
}

export function withAnswer(
  items: readonly QuestionPaperItem[],
  { questionId, answerId }: AnswerChoice,
): readonly QuestionPaperItem[] {
  return items.map(item => (item.id === questionId ? { ...item, selectedAnswer: answerId } : item));
}

/** Institutions publish papers of their own: one that can't be shown counts as missing. */
export function isQuestionPaper(value: unknown): value is readonly QuestionPaperItem[] {
  return Array.isArray(value) && value.length > 0 && value.every(isItem);
}

function isItem(value: unknown): boolean {
  const { id, category, answerList, selectedAnswer } = (value ?? {}) as Partial<
    Record<keyof QuestionPaperItem, unknown>
  >;
  const isQuestion = category === QuestionCategory.Question;
  return id !== undefined && (!isQuestion || (Array.isArray(answerList) && selectedAnswer !== undefined));
}
