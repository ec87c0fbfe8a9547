import { RovoRequestTypes } from '@protocol/services/advisory';
import { AdvisoryAnswer } from '@protocol/services/advisory-answers';

const DONE = 1;

export type AdvisoryResult =
  | { readonly kind: 'done' }
  /** The reason is a text of the back end; it may be empty. */
  | { readonly kind: 'refused'; readonly reason: string }
  /** Nobody has answered: it may have been carried out or not. */
  | { readonly kind: 'unknown' };

type Changes =
  RovoRequestTypes.FinalizeVirtualHPCreation | RovoRequestTypes.PortfolioLiquidate | RovoRequestTypes.PortfolioRename;

/** What has become of a change that the advisory back end was asked for: only an answer that says so is a success. */
export function advisoryResult(answer: AdvisoryAnswer<Changes> | undefined): AdvisoryResult {
  if (!answer) return { kind: 'unknown' };
  const { actionStatus, narration = '' } = answer.data;
  return actionStatus === DONE ? { kind: 'done' } : { kind: 'refused', reason: narration };
}
