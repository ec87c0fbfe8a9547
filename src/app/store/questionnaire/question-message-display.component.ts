/*
 * Shows the title and text of a paper's item that asks nothing; the heading can take focus from
 * code but is no tab stop.
 */
import { Component, input } from '@angular/core';
import { QuestionPaperItem } from './question-paper';

/** What stands before the questions and after them. */
@Component({
  selector: 'app-question-message-display',
  template: `
    <h3 tabindex="-1">{{ content().title }}</h3>
    <p>{{ content().text }}</p>
  `,
  styles: `
    h3 {
      margin-bottom: var(--sp-3);
      font-size: var(--fs-title);
    }
  `,
})
export class QuestionMessageDisplayComponent {
  readonly content = input.required<QuestionPaperItem>();
}
