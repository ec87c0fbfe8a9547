import { inject } from '@angular/core';
import { FdPagesDataStore } from '@app/stores/market-data/fundamentals/fd-pages-data-store';
import { FundamentalsEntity } from '@app/stores/market-data/fundamentals/fundamentals-entity';
import { CompanyProfileEntity } from '@app/stores/market-data/profiles/company-profile-entity';
import { UsProfileDataStore } from '@app/stores/market-data/profiles/us-profile-data-store';
import { UsStockProfileEntity } from '@app/stores/market-data/profiles/us-stock-profile-entity';
import { Followed, followAnswer } from '@app/widget-framework/widget/follow-answer';

/** What analysts, news and indicators say of a share of the United States. To be called in a field initialiser. */
export function followProfile(): Followed<UsStockProfileEntity> {
  return followAnswer(inject(UsProfileDataStore).shares, pair => pair);
}

/** The facts about such a company. */
export function followCompany(): Followed<CompanyProfileEntity> {
  return followAnswer(inject(UsProfileDataStore).companies, pair => pair);
}

/** Statements, earnings and key figures of any share. */
export function followFundamentals(): Followed<FundamentalsEntity> {
  return followAnswer(inject(FdPagesDataStore).pages, pair => ({ pair }));
}
