import { readWritten } from '@protocol/price/written-values';
import { keepSoundValues } from '@protocol/sound-values';
import { entityMachinery } from '../quotes/entity-machinery';

/** An answer of the back end or the published file: both name their segments in the token. */
export interface MasterDataAnswer {
  /** The kind and the segment codes joined by ",". */
  readonly TKN?: readonly string[];
  readonly [segment: string]: unknown;
}

/** The content of a published file, written like an answer; undefined when it is none. */
export function readMasterDataFile(content: unknown): MasterDataAnswer | undefined {
  if (typeof content !== 'object' || content === null) return undefined;
  const { TKN } = content as Readonly<Record<string, unknown>>;
  const isToken = Array.isArray(TKN) && TKN.every(part => typeof part === 'string');
  return isToken ? keepSoundValues(content as MasterDataAnswer, entityMachinery, readWritten) : undefined;
}
