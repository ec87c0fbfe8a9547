import { isRecord, listOf, textOf } from '@protocol/json';
import type { TradeRecord } from '../accounts/accounts';

/** Reads single fields of a decoded request, which may hold anything. */
export class Fields {
  constructor(private readonly data: TradeRecord) {}

  has(name: string): boolean {
    return this.data[name] !== undefined;
  }

  text(name: string): string {
    return textOf(this.data[name]);
  }

  /** 0 for what is absent, null or no number; `areNumbers` tells whether there is such a thing. */
  number(name: string): number {
    const value = Number(this.text(name));
    return Number.isFinite(value) ? value : 0;
  }

  /** Whether everything that the named fields hold can be read as a number. */
  areNumbers(names: readonly string[]): boolean {
    return names.every(name => {
      const value = this.data[name];
      return value === undefined || value === null || (this.text(name) !== '' && Number.isFinite(Number(value)));
    });
  }

  flag(name: string): boolean {
    return this.number(name) === 1 || this.data[name] === true;
  }

  list(name: string): readonly Fields[] {
    return listOf(this.data[name])
      .filter(isRecord)
      .map(record => new Fields(record));
  }

  /** The named fields that hold a text or a number, as they came. */
  pick(names: readonly string[]): Readonly<Record<string, unknown>> {
    return Object.fromEntries(names.filter(name => this.text(name) !== '').map(name => [name, this.data[name]]));
  }
}
