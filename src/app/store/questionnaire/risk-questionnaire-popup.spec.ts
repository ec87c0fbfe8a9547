/*
 * Checks how answers are scored, and takes the popup from its first page to its result. The popup
 * runs against a fake trading desk and a paper that an overridden file reader supplies. One run
 * covers a refused submission followed by an accepted one, so its steps depend on each other: each
 * wait makes sure that the page has moved on before the next press.
 */
import { TestBed } from '@angular/core/testing';
import { ResponseStatus } from '@protocol/codes/connections';
import { TradeRequests } from '@protocol/trade/requests';
import { JsonFiles } from '@app/core/platform/json-files';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { NOT_ANSWERED, QuestionCategory, QuestionPaperItem, riskScore } from './question-paper';
import { RiskQuestionnairePopupComponent } from './risk-questionnaire-popup.component';

/**
 * The scores differ from the ids, so a total proves which of them was added: both answers make 2 +
 * 5 = 7, where the ids would make 3.
 */
const answerList = [
  { answerId: 1, answer: 'Little', score: 2 },
  { answerId: 2, answer: 'Much', score: 5 },
];
const question = (id: number, selectedAnswer: number | string = NOT_ANSWERED): QuestionPaperItem => {
  return { id, category: QuestionCategory.Question, text: `Question ${id}`, answerList, selectedAnswer };
};
const words = (id: number, category: QuestionCategory): QuestionPaperItem => ({ id, category, title: 'Words' });

// The focus checks of the Angular CDK, for one, take an element without size or rectangles for
// invisible.
Object.assign(Element.prototype, { getClientRects: () => [{}] }); // nothing is laid out here

describe('riskScore', () => {
  // In the last case the text '1' stands where the id is the number 1, so no answer matches and
  // the total stays 0.
  it.each([
    ['chosen answers', [words(1, QuestionCategory.Intro), question(2, 1), question(3, 2)], 7],
    ['nothing for a question without an answer', [question(2), question(3, 2)], 5],
    ['nothing for an answer that the question doesn’t have', [question(2, '1')], 0],
  ])('adds %s', (_case, items, total) => {
    expect(riskScore(items)).toBe(total);
  });
});

describe('RiskQuestionnairePopupComponent', () => {
  it.each([
    ['names the class that the brokerage has found', { corvaneStoreRiskCategory: 4 }, 'RISK_CLASS_SAVED'],
    ['names no class where the brokerage has told none', {}, 'RISK_ANSWERS_SAVED'],
  ])('asks for every answer, and %s', async (_, data, result) => {
    const paper = [words(1, QuestionCategory.Intro), question(2), question(3)];
    TestBed.overrideProvider(JsonFiles, { useValue: { read: () => Promise.resolve(paper) } });
    const desk = new TradingDesk();
    const { nativeElement } = await desk.open(RiskQuestionnairePopupComponent);
    const page = nativeElement as HTMLElement;
    const button = (text: string) =>
      [...page.querySelectorAll('button')].find(({ textContent }) => textContent.includes(text));
    // A button that isn't there yet gives undefined, which is not false either, so this waits both
    // for the button to appear and for it to be enabled.
    const press = async (text: string) => {
      await vi.waitFor(() => {
        expect(button(text)?.disabled).toBe(false);
      });
      button(text)?.click();
    };
    // Index 1 is the second choice, "Much", which scores 5.
    const choose = async (text: string) => {
      await vi.waitUntil(() => page.textContent.includes(text));
      page.querySelectorAll<HTMLElement>('input[type=radio]')[1]?.click();
    };
    await press('NEXT');
    await vi.waitUntil(() => page.textContent.includes('Question 2'));
    expect(button('NEXT')?.disabled).toBe(true);
    await choose('Question 2');
    await press('NEXT');
    await vi.waitUntil(() => page.textContent.includes('Question 3'));
    expect(button('FINISH')?.disabled).toBe(true);
    await choose('Question 3');
    await press('FINISH');
    const sent = () => desk.requests(TradeRequests.StoreRiskClassUpdate);
    await vi.waitUntil(() => sent().length === 1);
    // Two questions answered with "Much" make 5 + 5 = 10, sent as one total.
    expect(sent()[0]?.values).toEqual([10]);
    // After the refusal the last question must still be there with its answer, since FINISH is
    // pressed again below without choosing anew.
    desk.answer(sent()[0], { status: ResponseStatus.Fail });
    await vi.waitUntil(() => desk.messages.length === 1);
    expect([desk.messages, page.textContent]).toEqual([
      ['RISK_CLASS_NOT_SAVED'],
      expect.stringContaining('Question 3'),
    ]);
    await press('FINISH');
    await vi.waitUntil(() => sent().length === 2);
    // The store knows a former class, 2, before the answer arrives. The case with empty data
    // proves that this class is not presented as the new one.
    TestBed.inject(TradeUserDataStore).updateRiskCategory({ data: { corvaneStoreRiskCategory: 2 } });
    desk.answer(sent()[1], data);
    // Looks at the focused element, so the text and the move of the focus are proven together.
    await vi.waitUntil(() => document.activeElement?.textContent === result);
  });
});
