/*
 * Shows up to six corporate actions of the followed company as a table of descriptions and dates.
 * The list comes from followCorporateActions with the latest first, so cutting it from the front
 * keeps the newest. A computed signal turns the actions into rows for the template, while the same
 * followed object gives the card its state and its retry.
 */
import { Component, computed } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { followCorporateActions } from '../corporate-actions/followed-actions';

/** As many as a card shows without scrolling. */
const LATEST = 6;

/** What has happened to the share of late, in words. */
@Component({
  selector: 'app-corporate-events',
  imports: [AnalysisCardComponent],
  template: `
    <app-analysis-card
      [title]="texts.CORPORATE_EVENTS"
      [emptyText]="texts.NO_CORPORATE_ACTIONS"
      [state]="events.state()"
      moreTab="corporate-actions"
      (retry)="events.retry()"
    >
      <ng-template>
        <table class="grid">
          <thead>
            <tr>
              <th scope="col">{{ texts.DESCRIPTION }}</th>
              <th scope="col" class="day">{{ texts.EFFECTIVE_DATE }}</th>
            </tr>
          </thead>
          <tbody>
            @for (row of corporateActionsData(); track $index) {
              <tr>
                <td [title]="row.text">{{ row.text }}</td>
                <td class="num">{{ row.effectiveDate || '--' }}</td>
              </tr>
            }
          </tbody>
        </table>
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    .day {
      width: 110px;
    }
  `,
})
export class CorporateEventsComponent {
  protected readonly texts = injectTexts();
  /**
   * Stays a field initialiser because followCorporateActions injects a store, which Angular allows
   * only in an injection context.
   */
  protected readonly events = followCorporateActions('all');
  /**
   * The type stands in for a description that is empty: '' with the type 'Split' reads 'Split'.
   * With four actions slice returns the four.
   */
  protected readonly corporateActionsData = computed(() =>
    this.events
      .actions()
      .slice(0, LATEST)
      .map(({ description, displayType, effectiveDate }) => ({
        text: description === '' ? displayType : description,
        effectiveDate,
      })),
  );
}
