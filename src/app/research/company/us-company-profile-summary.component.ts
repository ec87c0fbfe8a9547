/*
 * Shows the name, the description, a list of facts and the web address of a company in one card.
 * The followed record feeds computed signals that derive the rows and the link, so both change
 * with it. Sector, industry group and country come as codes and are looked up in the master data
 * store, while the helpers of company-facts shape the date, the month and the address. The
 * template puts '--' wherever a text is empty.
 */
import { Component, computed, inject } from '@angular/core';
import { formatNumberFilter } from '@app/core/formatting/number-display';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followCompany } from '../profile/follow-profile';
import { listingDate, monthName, webAddress } from './company-facts';

/** The tab that says who a company is. */
@Component({
  selector: 'app-us-company-profile-summary',
  imports: [AnalysisCardComponent],
  template: `
    <app-analysis-card
      [title]="company.item()?.name || texts.COMPANY"
      [emptyText]="texts.NO_DATA_AVAILABLE"
      [state]="state()"
      (retry)="company.retry()"
    >
      <ng-template>
        @if (company.item()?.description; as description) {
          <p>{{ description }}</p>
        }
        <dl>
          @for (fact of facts(); track fact.name) {
            <div>
              <dt>{{ fact.name }}</dt>
              <dd>
                <bdi>{{ fact.text || '--' }}</bdi>
              </dd>
            </div>
          }
          <div>
            <dt>{{ texts.WEB_ADDRESS }}</dt>
            <dd>
              @if (webURL(); as address) {
                <a class="link" target="_blank" rel="noopener noreferrer" [href]="address">{{ address }}</a>
              } @else {
                <bdi>{{ company.item()?.webURL || '--' }}</bdi>
              }
            </dd>
          </div>
        </dl>
      </ng-template>
    </app-analysis-card>
  `,
  styleUrl: './us-company-profile-summary.component.scss',
})
export class UsCompanyProfileSummaryComponent extends BaseWidgetComponent {
  private readonly masterData = inject(PriceMasterDataStore);
  protected readonly company = followCompany();

  /**
   * Reads company at once and so has to be declared after it: fields are initialised from top to
   * bottom.
   */
  protected readonly state = this.company.state;
  protected readonly webURL = computed(() => webAddress(this.company.item()?.webURL ?? ''));
  protected readonly facts = computed(() => {
    const company = this.company.item();
    // Without a record there are no rows; the web address has a row of its own in the template.
    if (!company) return [];
    const { country, employeeTotal, financialYearEnd, gicsl1, gicsl2, ipoDate, shareOutstanding } = company;
    const { texts, masterData } = this;
    // The template tracks rows by name, so the names must differ. A code that is not found, a
    // month outside 1 to 12 and a count of 0 or none leave the text empty, while the listing date
    // falls back to NA: '20191105' reads 2019-11-05, '201911' reads NA.
    return [
      { name: texts.SECTOR, text: masterData.getGicsL1Data(gicsl1)?.shortDesc },
      { name: texts.INDUSTRY_GROUP, text: masterData.getGicsL2Data(gicsl2)?.shortDesc },
      { name: texts.COUNTRY, text: masterData.getCountryMeta()?.[country] },
      { name: texts.LISTING_DATE, text: listingDate(ipoDate) ?? texts.NA },
      {
        name: texts.FINANCIAL_YEAR_END,
        text: monthName(financialYearEnd, this.localizationService.activeLanguageCode),
      },
      { name: texts.NUMBER_OF_SHARES, text: shareOutstanding ? formatNumberFilter(shareOutstanding, 3) : '' },
      { name: texts.EMPLOYEES, text: employeeTotal ? formatNumberFilter(employeeTotal, 0) : '' },
    ];
  });
}
