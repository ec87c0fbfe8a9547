/*
 * Draws a list of corporate actions as table rows with a letter, a day, a type and a factor. It
 * fetches nothing: the component around it passes the list in and decides its order and length.
 * Empty terms read '--'.
 */
import { Component, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { CorporateActionMark } from '@app/stores/market-data/corporate-actions/corporate-action-entity';

/** Corporate actions with their day and their factor. */
@Component({
  selector: 'app-corporate-actions-table',
  template: `
    <table class="grid">
      <thead>
        <tr>
          <td class="letter"></td>
          <th scope="col">{{ texts.DATE }}</th>
          <th scope="col">{{ texts.TYPE }}</th>
          <th scope="col" class="n">{{ texts.FACTOR }}</th>
        </tr>
      </thead>
      <tbody>
        @for (row of actions(); track $index) {
          <tr>
            <td>
              <span class="chip">{{ row.displayLetter }}</span>
            </td>
            <td class="num">{{ row.effectiveDate }}</td>
            <td>{{ row.displayType }}</td>
            <td class="n num">
              <span dir="auto">{{ row.terms || '--' }}</span>
            </td>
          </tr>
        }
      </tbody>
    </table>
  `,
  styles: `
    .letter {
      width: 40px;
    }
  `,
})
export class CorporateActionsMobileTableComponent {
  /**
   * A template that leaves this out does not compile. An empty list draws the headings alone, so
   * the message that there are no actions is left to the card around the table.
   */
  readonly actions = input.required<readonly CorporateActionMark[]>();

  protected readonly texts = injectTexts();
}
