/*
 * Gives a day's length in milliseconds and builds outcomes with status 1 or -1.
 */
import type { AdvisoryOutcome } from '@protocol/services/advisory-records';

export const DAY_MS = 86_400_000;
export const DONE: AdvisoryOutcome = { actionStatus: 1, narration: '' };

export function failed(narration: string): AdvisoryOutcome {
  return { actionStatus: -1, narration };
}
