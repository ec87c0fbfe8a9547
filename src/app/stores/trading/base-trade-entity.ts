import { BaseEntity } from '../market-data/quotes/base-entity';

/** Base of the entities that the trade back end's records fill. */
export class BaseTradeEntity extends BaseEntity {}
