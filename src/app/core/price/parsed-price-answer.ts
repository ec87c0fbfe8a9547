import { PriceMessageTypes } from '@protocol/price/message-types';

/** An answer of the price back end as the stores read it: its token in parts, its sections under their tags. */
export interface ParsedPriceAnswer {
  readonly MT: PriceMessageTypes;
  readonly TKN?: readonly string[];
  readonly NOR?: number;
  readonly PGI?: number;
  readonly STC?: number;
  readonly DSC?: string;
  readonly [section: string]: unknown;
}
