import { isRecord, parseRecord } from '@protocol/json';
import { AlertCriteria, AlertOccurrence } from '@protocol/price/alert-records';
import { readWritten } from '@protocol/price/written-values';
import { keepSoundValues } from '@protocol/sound-values';

/** The settings of an alert; those of a pushed one also say what has happened. */
export type AlertSettings = Partial<AlertCriteria & AlertOccurrence> & {
  /** Milliseconds since the epoch. */
  readonly created?: number;
  /** Names of the watchlists that the alert watches. */
  readonly watchLists?: readonly string[];
};

export type Occurrence = Partial<AlertOccurrence>;

/** Reads the JSON text of an alert's `values`; throws when it is none. */
export function readSettings(values: string): AlertSettings {
  return readValues(JSON.parse(values || '{}'));
}

/** An alert whose settings can't be read is still the user's to see and to delete. */
export function settingsOf({ values = '' }: { readonly values?: string }): AlertSettings {
  return readValues(parseRecord(values));
}

/** What happened: the first entry of the list in a notification's body. Throws when that is no JSON text. */
export function readOccurrence(body: string): Occurrence {
  const list: unknown = JSON.parse(body || '[]');
  const first: Occurrence & { readonly Symbol?: string } = readValues(Array.isArray(list) ? list[0] : undefined);
  const symbol = first.symbol ?? first.Symbol;
  return symbol === undefined ? first : { ...first, symbol };
}

/** A text within an answer, which nobody has read before. */
function readValues(settings: unknown): object {
  const [values = {}] = keepSoundValues([settings].filter(isRecord), new Set(), (name, value) =>
    // Everywhere else a date of this name is a count.
    name === 'date' && value !== null ? String(value) : readWritten(name, value),
  );
  return values;
}
