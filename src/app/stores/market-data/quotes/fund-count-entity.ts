import { BaseEntity } from './base-entity';
import { UNSET_NUMBER } from './unset-values';

/** How many managed products a provider has, by kind. */
export class FundCountEntity extends BaseEntity {
  company = UNSET_NUMBER;
  country = UNSET_NUMBER;
  etf: number | undefined = UNSET_NUMBER;
  investmentStrategy: number | undefined = UNSET_NUMBER;
  mutualFund: number | undefined = UNSET_NUMBER;

  constructor(
    public etfEnabled = true,
    public fundsEnabled = true,
    public strategyEnabled = true,
  ) {
    super();
  }

  /** Only the kinds that the institution offers count. */
  get total(): number {
    const { etf = 0, mutualFund = 0, investmentStrategy = 0 } = this;
    return (
      (this.etfEnabled ? etf : 0) +
      (this.fundsEnabled ? mutualFund : 0) +
      (this.strategyEnabled ? investmentStrategy : 0)
    );
  }
}
