/*
 * Lists the published reports of the followed company in two groups, technical and fundamental,
 * each row with a date, a title and a preview button. The sections computed reads both groups from
 * the fundamentals answer, and state is derived from its length, so the empty text belongs to the
 * case where neither group has a report. Previews go through ReportDocuments.
 */
import { Component, computed, inject } from '@angular/core';
import { CompanyReportRecord } from '@protocol/price/fundamentals-records';
import { UserSettings } from '@app/config/user-settings';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followFundamentals } from '../profile/follow-profile';
import { ReportDocuments } from './report-documents.service';

/** The research that has been published on a company. */
@Component({
  selector: 'app-profile-reports-list',
  imports: [AnalysisCardComponent, IconButtonComponent],
  template: `
    <app-analysis-card
      [title]="texts.RESEARCH_REPORTS"
      [emptyText]="texts.NO_RECENT_REPORTS"
      [state]="state()"
      (retry)="company.retry()"
    >
      <ng-template>
        @for (section of sections(); track section.title) {
          <h3>{{ section.title }}</h3>
          <table class="grid">
            @for (report of section.reports; track report.url) {
              <tr>
                <td class="num date">{{ dateOf(report) }}</td>
                <td class="title">{{ report.title }}</td>
                <td class="n tool">
                  <button
                    appIconButton="file-text icon--small"
                    [aria-label]="texts.REPORT_PREVIEW + ': ' + report.title"
                    (click)="documents.open(report)"
                  ></button>
                </td>
              </tr>
            }
          </table>
        }
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    h3 {
      margin: var(--sp-2) 0 var(--sp-1);
    }
    .date {
      width: 90px;
    }
    .title {
      white-space: normal;
    }
    .tool {
      width: 56px;
    }
  `,
})
export class ProfileReportsListComponent {
  private readonly dateTexts = inject(DateTexts);
  protected readonly documents = inject(ReportDocuments);
  protected readonly texts = injectTexts();
  /**
   * This one answer feeds the sections, the state of the card and its retry button.
   */
  protected readonly company = followFundamentals();
  protected readonly sections = computed(() => {
    // The defaults cover an answer that is not there yet as well as one that lacks a segment; in
    // both cases the lists are empty.
    const { RTECH = [], RFUND = [] } = this.company.item()?.otherSegments ?? {};
    // Groups without reports are dropped, so no heading stands above an empty table. With two
    // reports in RTECH and no RFUND, one section remains; with neither, the length is 0 and state
    // learns that there is nothing to show.
    return [
      { title: this.texts.TECH_REPORTS, reports: RTECH as readonly CompanyReportRecord[] },
      { title: this.texts.FUND_REPORTS, reports: RFUND as readonly CompanyReportRecord[] },
    ].filter(({ reports }) => reports.length);
  });
  protected readonly state = stateOfPart(this.company, () => this.sections().length > 0);

  protected dateOf({ date }: CompanyReportRecord): string {
    // The format comes from the user settings at each call and is not kept here.
    return this.dateTexts.formatDate(date, UserSettings.dateTime.defaultDateFormat);
  }
}
