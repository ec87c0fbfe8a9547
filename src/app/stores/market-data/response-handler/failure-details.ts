import { PriceMessageTypes } from '@protocol/price/message-types';

export interface FailureDetails {
  readonly type: number | undefined;
  readonly length: number;
  readonly start?: string;
  readonly error?: string;
}

const TYPE = /"?MT"?\s*:\s*"?(\d+)/;
const SHOWN_LENGTH = 200;
/** Their frames hold the user's session and settings. */
const privateTypes: ReadonlySet<number | undefined> = new Set([
  undefined,
  PriceMessageTypes.Login,
  PriceMessageTypes.SavePreferences,
]);

/** What the log may know of a text that could not be handled. Even the error's message can repeat a part of it. */
export function failureDetails(text: string, error: unknown): FailureDetails {
  const found = TYPE.exec(text)?.[1];
  const type = found === undefined ? undefined : Number(found);
  const details = { type, length: text.length };
  if (privateTypes.has(type)) return { ...details, error: error instanceof Error ? error.name : undefined };
  return { ...details, start: text.slice(0, SHOWN_LENGTH), error: String(error) };
}
