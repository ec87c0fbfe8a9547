/*
 * Loads the risk classes, the questions and the id of the paper as one resource, and derives
 * everything else from it with signals. An answer changes the answers signal; once every question
 * has one, a complete paper forms and is sent for assessment. The class that comes back moves the
 * selected index, which can also be set by hand. The selected class and the assessed score
 * together become the fields of the draft request.
 */
import { computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { QuestionnaireDataStore } from '@app/core/advisory/questionnaire-data-store';
import { RiskClassDataStore } from '@app/core/advisory/risk-class-data-store';
import { AnswerState } from '@app/stores/market-data/asked-once';
import { retryWithLine } from '@app/widget-framework/data-state/retry-with-line';
import { advisoryAnswer } from '../advisory-answer';
import { AdvisoryRequests } from '../advisory-requests.service';

/** How much risk a portfolio may take: found by questions, or chosen by hand. To be made in a constructor. */
export class RiskChoice {
  private readonly advisoryRequests = inject(AdvisoryRequests);
  private readonly questionnaireDataStore = inject(QuestionnaireDataStore);
  private readonly riskClassDataStore = inject(RiskClassDataStore);

  private readonly paper = resource({ loader: () => this.load() });
  /**
   * Before the first load there is no value to read, so hasValue() comes first and an empty list
   * stands in.
   */
  readonly sections = computed(() => (this.paper.hasValue() ? this.paper.value().sections : []));
  readonly riskClasses = computed(() => (this.paper.hasValue() ? this.paper.value().riskClasses : []));
  /**
   * Loading is looked at first, so a reload after a failure shows as awaited and not as failed.
   */
  readonly state = computed((): AnswerState => {
    if (this.paper.isLoading()) return 'awaited';
    return this.paper.error() ? 'failed' : 'there';
  });

  /** By question. */
  readonly answers = signal<Readonly<Record<number, number>>>({});
  /**
   * Built from the questions and not from the answers, so an answer to a question that is not in
   * the loaded sections is left out. With two questions and one answer, given has 1 entry against
   * 2 and there is no paper yet.
   */
  private readonly answerPaper = computed(() => {
    const answers = this.answers();
    const questions = this.sections().flatMap(({ questionsOfSection }) => questionsOfSection);
    const given = questions.flatMap(({ questionId }) => {
      const answerId = answers[questionId];
      return answerId === undefined ? [] : [{ questionId, answerId }];
    });
    // Without the check for at least one question, an empty questionnaire would count as complete,
    // since 0 equals 0.
    return this.paper.hasValue() && questions.length > 0 && given.length === questions.length
      ? { customerPaperId: this.paper.value().customerPaperId, answers: given }
      : undefined;
  });
  /** Once all are answered; with each other answer anew. */
  readonly assessment = advisoryAnswer(RovoRequestTypes.SaveAnswerPaper, customerNumber => {
    // Without a complete paper this yields undefined instead of a request.
    const paper = this.answerPaper();
    return paper && { customerNumber, ...paper };
  });
  readonly hasAnsweredAll = computed(() => !!this.answerPaper());
  /** Until then the class that is shown belongs to former answers. */
  readonly isAssessing = computed(() => this.hasAnsweredAll() && this.assessment.state() === 'awaited');

  /**
   * A new assessment replaces an index that was set by hand. When no class matches, the former
   * index stays, or 0 if there was none. With the class ids 1, 2 and 3, a found id of 3 gives
   * index 2, and a later undefined leaves it at 2.
   */
  readonly selectedRiskClassIndex = linkedSignal<number | undefined, number>({
    source: () => this.assessment.data()?.riskClassId,
    computation: (found, previous) => {
      const index = this.riskClasses().findIndex(({ riskClassId }) => riskClassId === found);
      return index < 0 ? (previous?.value ?? 0) : index;
    },
  });
  /**
   * Undefined while the list of classes is empty, so the class id in fields is undefined then as
   * well.
   */
  readonly selectedRiskClass = computed(() => this.riskClasses()[this.selectedRiskClassIndex()]);
  /** For the request that has a portfolio drafted. */
  readonly fields = computed(() => ({
    riskClassId: this.selectedRiskClass()?.riskClassId,
    riskScore: this.assessment.data()?.riskScore,
  }));

  constructor() {
    retryWithLine(this.state, () => {
      this.reload();
    });
  }

  reload(): void {
    this.paper.reload();
  }

  answer(questionId: number, answerId: number): void {
    // A new object is set each time, because a signal compares by identity and would not report a
    // change made inside the old one.
    this.answers.update(answers => ({ ...answers, [questionId]: answerId }));
  }

  private async load() {
    const paper = await this.advisoryRequests.inTime(this.ask());
    // The resource would take undefined for a loaded value; the error is what turns state to
    // 'failed'.
    if (!paper) throw new Error('The questions about risk have not come');
    return paper;
  }

  /**
   * Asks one after the other and stops early: without risk classes the questionnaire is not
   * requested, and without either the result is undefined, which load() turns into an error.
   */
  private async ask() {
    const riskClasses = await this.riskClassDataStore.getRiskClassList();
    const sections = riskClasses && (await this.questionnaireDataStore.getQuestionnaire());
    if (!sections) return undefined;
    return { riskClasses, sections, customerPaperId: await this.riskClassDataStore.getPaperId() };
  }
}
