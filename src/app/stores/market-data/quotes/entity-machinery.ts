import { ExchangeEntity } from './exchange-entity';
import { StockEntity } from './stock-entity';

/** What these hold besides the values of their records. */
const ownParts: readonly (keyof StockEntity | keyof ExchangeEntity)[] = [
  'alerts',
  'tickSegmentForSymbol',
  'stockStore',
  'availableMarketStatesMap',
];

/** Names that no record may bring: in place of a method or of a computed value they would stop the entity for good. */
export const entityMachinery: ReadonlySet<string> = new Set([
  ...ownParts,
  ...machineryOf(StockEntity.prototype),
  ...machineryOf(ExchangeEntity.prototype),
]);

/** Methods and computed values, also those that every object has. */
function machineryOf(prototype: object | null): readonly string[] {
  if (!prototype) return [];
  const members = Object.entries(Object.getOwnPropertyDescriptors(prototype));
  const names = members
    .filter(([name, member]) => member.set === undefined || name === '__proto__')
    .map(([name]) => name);
  return [...names, ...machineryOf(Object.getPrototypeOf(prototype) as object | null)];
}
