import { BaseEntity } from '../quotes/base-entity';
import { StockEntity } from '../quotes/stock-entity';
import { UNSET_NUMBER, UNSET_TEXT } from '../quotes/unset-values';

/** The terms of a contract for difference or a currency pair. */
export class ContractSpecificationEntity extends BaseEntity {
  /** "HHmm-HHmm" in UTC. */
  tradingHours = UNSET_TEXT;
  /** As the ticket names it. */
  lotSize = UNSET_NUMBER;
  minimumQuantity = UNSET_NUMBER;
  tickSize = UNSET_NUMBER;
  /** What is deposited first, in per cent, as the other margin. */
  marginRate = UNSET_NUMBER;
  maintenanceMargin = UNSET_NUMBER;
  /** What a position costs or earns over night. */
  longFinancing = UNSET_NUMBER;
  shortFinancing = UNSET_NUMBER;
  /** Written by the screen that shows the terms. */
  financingType = UNSET_TEXT;

  readonly #stock: StockEntity;

  constructor(stock: StockEntity) {
    super();
    this.#stock = stock;
    this.exchangeCode = stock.exchangeCode;
    this.symbolCode = stock.symbolCode;
    for (const name of memberNames(stock)) if (!(name in this)) this.mirror(name);
  }

  override live(): this {
    this.#stock.live();
    return super.live();
  }

  /** A term that the back end names later takes the place of the symbol's own value. */
  private mirror(name: string): void {
    const stock = this.#stock;
    Object.defineProperty(this, name, {
      configurable: true,
      get(): unknown {
        const value: unknown = Reflect.get(stock, name);
        return typeof value === 'function' ? value.bind(stock) : value;
      },
      set(this: object, value: unknown) {
        Object.defineProperty(this, name, { value, writable: true, enumerable: true, configurable: true });
      },
    });
  }
}

/** Whatever the terms don't say reads as on the symbol itself: screens show its live prices beside them. */
export type ContractSpecification = ContractSpecificationEntity & Omit<StockEntity, keyof ContractSpecificationEntity>;

export function createContractSpecification(stock: StockEntity): ContractSpecification {
  return new ContractSpecificationEntity(stock) as ContractSpecification;
}

function memberNames(entity: object): string[] {
  const prototype = Object.getPrototypeOf(entity) as object | null;
  return [...Object.getOwnPropertyNames(entity), ...(prototype ? memberNames(prototype) : [])];
}
