/*
 * Turns corporate actions into marks for the time axis, dropping those still to come and writing
 * the tooltip of each line by line.
 */
import { CorporateActionType } from '@protocol/codes/corporate-actions';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { generateKey } from '@app/core/formatting/keys';
import { Translations } from '@app/core/localization/translations';
import { CorporateActionMark } from '@app/stores/market-data/corporate-actions/corporate-action-entity';

/** A corporate action at the foot of the candles. */
export interface TimescaleMark {
  /**
   * Made of the action's date and type, so two actions of one type on one date have the same id.
   */
  readonly id: string;
  /**
   * When the action takes effect, in the same unit as `nowMs`.
   */
  readonly timestamp: number;
  readonly color: string;
  readonly label: string;
  /**
   * One entry for each line: description, date and, for cash dividends, payment.
   */
  readonly tooltip: readonly string[];
}

/** Those that have taken effect; what is planned has no candle yet. */
export function getTimescaleMarks(
  actions: readonly CorporateActionMark[],
  nowMs: number,
  { DATE, PAYMENT }: Translations,
): readonly TimescaleMark[] {
  // An action due at exactly `nowMs` is kept, and the order of the actions stays as given. Missing
  // dates are empty texts, which is why `||` and not `??` puts the placeholder in.
  return actions
    .filter(({ convertedEffectiveDate }) => convertedEffectiveDate <= nowMs)
    .map(action => ({
      id: generateKey(action.date, action.type),
      timestamp: action.convertedEffectiveDate,
      color: action.color,
      label: action.displayLetter,
      tooltip: [
        action.description,
        `${DATE}: ${action.effectiveDate || NO_NUMBER}`,
        ...(isCashDividend(action) ? [`${PAYMENT}: ${action.paymentDate || NO_NUMBER}`] : []),
      ],
    }));
}

function isCashDividend({ type }: CorporateActionMark): boolean {
  return type === CorporateActionType.CashDividend;
}
