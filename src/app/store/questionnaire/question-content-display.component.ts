/*
 * Draws one question with a radio button for each answer and reports the choice to its parent. The
 * answer category selects the layout: a table, or a list that takes a second class for two
 * columns. Both layouts use the same two inner templates, one for the button and one for the
 * points, so a change to either shows in all layouts. The component keeps no answer itself: the
 * selected one comes in with the question, and a choice goes out as an event, which the parent has
 * to write back into the question.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, input, output } from '@angular/core';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnswerChoice, QuestionAnswerCategory, QuestionPaperItem } from './question-paper';

/** A question with its answers below each other, in two columns, or as rows of a table. */
@Component({
  selector: 'app-question-content-display',
  imports: [MatRadioButton, MatRadioGroup, NgTemplateOutlet],
  template: `
    @let item = question();
    <h3 class="question" tabindex="-1" id="riskQuestion">{{ item.text }}</h3>
    <mat-radio-group
      aria-labelledby="riskQuestion"
      [value]="item.selectedAnswer"
      (change)="onSelectedAnswerChange($event.value)"
    >
      <!-- Within the group, or the buttons would not find it. -->
      <ng-template #choice let-answer let-figures="figures">
        <mat-radio-button [value]="answer.answerId" [aria-label]="figures && answer.answer + ', ' + figures">{{
          answer.answer
        }}</mat-radio-button>
      </ng-template>
      <ng-template #points let-answer>
        <span class="num hint">[{{ answer.score }}]</span>
      </ng-template>
      @if (item.answerCategory === answerTypes.Table) {
        <table class="answers-table">
          <thead>
            <tr>
              @for (header of item.tableHeaderList; track $index) {
                <th scope="col">{{ header }}</th>
              }
              <td></td>
            </tr>
          </thead>
          <tbody>
            @for (answer of item.answerList; track answer.answerId) {
              <tr>
                <td>
                  <ng-container
                    *ngTemplateOutlet="choice; context: { $implicit: answer, figures: figuresOf($index) }"
                  />
                </td>
                @for (cell of item.tableRowDataList?.[$index]; track $index) {
                  <td class="num">{{ cell }}</td>
                }
                <td><ng-container *ngTemplateOutlet="points; context: { $implicit: answer }" /></td>
              </tr>
            }
          </tbody>
        </table>
      } @else {
        <ul class="answers" [class.answers--double]="item.answerCategory === answerTypes.DoubleCol">
          @for (answer of item.answerList; track answer.answerId) {
            <li>
              <ng-container *ngTemplateOutlet="choice; context: { $implicit: answer }" />
              <ng-container *ngTemplateOutlet="points; context: { $implicit: answer }" />
            </li>
          }
        </ul>
      }
    </mat-radio-group>
    <p class="hint points">{{ texts.ANSWER_POINTS }}</p>
  `,
  styles: `
    mat-radio-group {
      display: block;
    }
    mat-radio-button {
      display: inline-flex;
      align-items: center;
      min-height: var(--h-control);
    }
    .question {
      margin-bottom: var(--sp-3);
      font-size: var(--fs-title);
    }
    .hint {
      margin-inline: var(--sp-1); /* figures run from left to right in Arabic too */
    }
    .points {
      margin: var(--sp-3) 0 0;
    }
    .answers--double {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(200px, 1fr));
    }
    .answers-table {
      width: 100%;
      text-align: start;
    }
    th {
      text-align: start;
      font-weight: 500;
    }
    td {
      padding-block: var(--sp-1);
    }
    :host-context([dir='rtl']) td.num {
      text-align: right; /* below their header */
    }
  `,
})
export class QuestionContentDisplayComponent {
  /**
   * The table's rows are matched by position: entry n of the row data belongs to entry n of the
   * answer list, so the two must be kept in the same order. Missing row data leaves a row with
   * just its answer and points.
   */
  readonly question = input.required<QuestionPaperItem>();
  /** Of papers that are organised in sections. */
  readonly section = input<unknown>();
  /**
   * Carries the ids of both question and answer, so the receiver can find the item without knowing
   * which question was on show.
   */
  readonly answerChangeEventEmitter = output<AnswerChoice>();

  protected readonly texts = injectTexts();
  /**
   * Makes the enum available to the template, which compares the category with it.
   */
  protected readonly answerTypes = QuestionAnswerCategory;

  /** Who hears the answers of a table hears its row with each: the answer itself may be a mere letter. */
  protected figuresOf(row: number): string {
    // The defaults cover questions that aren't tables or lack figures. The result is then an empty
    // text.
    const { tableHeaderList = [], tableRowDataList = [] } = this.question();
    // Headers are one ahead of the cells, because the first header stands above the answers
    // themselves. With headers Answer, Gain, Loss and a row of 10 and 5 the text is "Gain 10, Loss
    // 5"; without the offset it would say "Answer 10, Gain 5". A cell beyond the last header is
    // still read, with an empty name before it.
    return (tableRowDataList[row] ?? []).map((cell, index) => `${tableHeaderList[index + 1] ?? ''} ${cell}`).join(', ');
  }

  /**
   * Runs on the change event of the radio group, which Material fires for choices of the user and
   * not when the bound value is set from outside. Writing the answer back into the question
   * therefore doesn't lead to another event.
   */
  protected onSelectedAnswerChange(answerId: AnswerChoice['answerId']): void {
    this.answerChangeEventEmitter.emit({ questionId: this.question().id, answerId });
  }
}
