/*
 * Steps through the items of a paper and hands them over with their answers at the end. Two
 * signals hold the state, the items and the position, and what the template shows is computed from
 * them. An answer replaces the list of items with an updated copy, a step changes the position and
 * then moves the focus. The component saves nothing itself: it emits the items, and its parent
 * reports through an input whether saving is under way.
 */
import {
  Component,
  ElementRef,
  Injector,
  afterNextRender,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { injectTexts } from '@app/core/localization/inject-texts';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { QuestionContentDisplayComponent } from './question-content-display.component';
import { QuestionMessageDisplayComponent } from './question-message-display.component';
import {
  AnswerChoice,
  NOT_ANSWERED,
  QuestionCategory,
  QuestionPaperConfig,
  QuestionPaperItem,
  withAnswer,
} from './question-paper';

/** Leads through a paper, one item at a time. What is not answered can't be left behind. */
@Component({
  selector: 'app-questionnaire',
  imports: [MatButton, QuestionContentDisplayComponent, QuestionMessageDisplayComponent],
  templateUrl: './questionnaire.component.html',
  styles: `
    /* As high as the longest question: what leads on stays where the finger is. */
    .dialog__body {
      min-height: 220px;
    }
    .place {
      margin-bottom: var(--sp-2);
    }
  `,
})
export class QuestionnaireComponent {
  readonly questionPaperConfig = input.required<QuestionPaperConfig>();
  readonly isSaving = input(false);
  /** All items with their answers. */
  readonly finishRiskAssessment = output<readonly QuestionPaperItem[]>();

  protected readonly texts = injectTexts();
  protected readonly questionCategory = QuestionCategory;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  /**
   * A writable copy that starts from the paper of the input. Answers are kept here and leave the
   * input untouched; a new configuration replaces the list, and with it the answers given so far.
   */
  private readonly items = linkedSignal(() => this.questionPaperConfig().questionPaper);
  /** Counted from 0. */
  private readonly position = signal(0);
  /**
   * Undefined when the paper is empty, which the readers below allow for.
   */
  protected readonly selectedQuestion = computed(() => this.items()[this.position()]);
  /** A list of one, so that each question has radio buttons of its own. */
  protected readonly shown = computed(() => this.items().slice(this.position(), this.position() + 1));
  protected readonly isFirst = computed(() => this.position() === 0);
  protected readonly isLast = computed(() => this.position() === this.items().length - 1);
  /**
   * Items that aren't questions count as answered, so introductions and closing words don't hold
   * anyone up.
   */
  protected readonly isAnswered = computed(() => {
    const { category, selectedAnswer } = this.selectedQuestion() ?? {};
    return category !== QuestionCategory.Question || selectedAnswer !== NOT_ANSWERED;
  });
  /** Such as "2 of 5"; what is no question doesn't count. */
  protected readonly place = computed(() => {
    const questions = this.items().filter(({ category }) => category === QuestionCategory.Question);
    // The position can't serve as the number, since it counts other items too. With an
    // introduction followed by five questions, position 2 is the second question: index 1, written
    // as 2 of 5.
    const index = questions.findIndex(({ id }) => id === this.selectedQuestion()?.id);
    if (index < 0) return '';
    return this.texts.QUESTION_OF.replace('|NUMBER|', String(index + 1)).replace('|COUNT|', String(questions.length));
  });

  constructor() {
    keepFocus(this.isSaving, 'h3'); // a refusal leaves the last page as it is
  }

  protected onAnswerSelected(choice: AnswerChoice): void {
    // The updated list is a new array with a new object for the answered item, and this is how the
    // signal notices the change.
    this.items.update(items => withAnswer(items, choice));
  }

  protected onLoadNext(): void {
    this.go(1);
  }

  protected back(): void {
    this.go(-1);
  }

  protected onFinish(): void {
    // Emits whatever the items hold at this moment, without checking for open questions; that is
    // left to the conditions computed above.
    this.finishRiskAssessment.emit(this.items());
  }

  /** Screen readers go on with the new question. */
  private go(steps: number): void {
    // The position isn't clamped, so a step back from the first item or on from the last would
    // leave the list. The first and last flags tell when a step is possible.
    this.position.update(position => position + steps);
    // The heading of the new item exists only once the view has been rendered, so focusing at once
    // would hit the old one. The injector is passed because this runs from an event, outside an
    // injection context.
    afterNextRender(() => this.element.querySelector<HTMLElement>('h3')?.focus(), { injector: this.injector });
  }
}
