import { LiveEntity } from '@app/core/live/live-entity';

/** Root of the entities of market data: a record of the price back end, updated in place. */
export abstract class BaseEntity extends LiveEntity {
  exchangeCode = '';
  symbolCode = '';

  /** Takes over every property of the record, also one without a value, and then what depends on them. */
  setValues(values: object): void {
    Object.assign(this, values);
    this.caclulateDependantValues(values);
  }

  /** For entities that derive values. `values` is the record that has just been taken over. */
  caclulateDependantValues(_values: object): void {}
}
