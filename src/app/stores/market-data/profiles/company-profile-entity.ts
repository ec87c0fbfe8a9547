import { watchFields } from '@app/core/live/watched-fields';
import { BaseEntity } from '../quotes/base-entity';

const companyFields = () => ({
  isDataLoaded: false,
  name: '',
  /** Country code. */
  country: '',
  description: '',
  gicsl1: '',
  gicsl2: '',
  isin: '',
  logoUrl: '',
  shareOutstanding: 0,
  cusip: '',
  sedol: '',
  /** "YYYYMMDD" */
  ipoDate: '',
  /** Month, from 1. */
  financialYearEnd: undefined as number | undefined,
  employeeTotal: undefined as number | undefined,
  webURL: '',
});

const CompanyBase = BaseEntity as abstract new () => BaseEntity & ReturnType<typeof companyFields>;

/** The company behind a foreign share. */
export class CompanyProfileEntity extends CompanyBase {
  constructor(values: object = {}) {
    super();
    watchFields(this, companyFields());
    this.setValues(values);
  }
}
