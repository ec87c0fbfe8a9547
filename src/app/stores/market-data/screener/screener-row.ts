import { ScreenerResultField } from '@protocol/codes/research';
import { SymbolIdentity } from '@protocol/price/records';

/** A result under the names of its columns, and under those by which cells know a symbol. */
export interface ScreenerRow extends SymbolIdentity, Readonly<Partial<Record<string, unknown>>> {
  readonly decimalPlaces: number | undefined;
}

const { symbol, exchange, symbolDes, decimals } = ScreenerResultField;

/** `description` is the field that holds the name in the language that was asked for. */
export function readScreenerRow(record: object, description: string): ScreenerRow {
  const fields = record as Readonly<Record<string, unknown>>;
  const places = fields[decimals];
  return {
    ...fields,
    [symbolDes]: fields[description],
    exchangeCode: String(fields[exchange]),
    symbolCode: String(fields[symbol]),
    decimalPlaces: typeof places === 'number' ? places : undefined,
  };
}
