import { BaseEntity } from '../quotes/base-entity';

/** The company behind a foreign share. */
export class CompanyProfileEntity extends BaseEntity {
  isDataLoaded = false;
  name = '';
  /** Country code. */
  country = '';
  description = '';
  gicsl1 = '';
  gicsl2 = '';
  isin = '';
  logoUrl = '';
  shareOutstanding = 0;
  cusip = '';
  sedol = '';
  /** "YYYYMMDD" */
  ipoDate = '';
  /** Month, from 1. */
  financialYearEnd: number | undefined;
  employeeTotal: number | undefined;
  webURL = '';

  constructor(values: object = {}) {
    super();
    this.setValues(values);
  }
}
