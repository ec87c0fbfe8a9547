import { ElectionStatus } from '@protocol/codes/corporate-actions';
import { CorporateActionRecord, ElectionOptionRecord } from '@protocol/trade/records';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { withinSentence } from '@app/core/formatting/within-sentence';
import { TranslationKey, Translations } from '@app/core/localization/translations';
import { tidyAmount } from '@app/stores/trading/money/amounts';
import { faultOf } from '@app/stores/trading/tickets/typed-number';

/** One of the things among which a holder chooses. */
export interface ElectionOption extends ElectionOptionRecord {
  /** Those get it who choose nothing. There is no amount to it. */
  readonly isUsual: boolean;
  readonly maxEntitlement: number;
  /** Undefined while its field is empty, not a number for what is none. */
  readonly amount: number | undefined;
}

/** Each with its entitlement; what was chosen before has its amount again, the others start at 0. */
export function electionOptions(
  records: readonly ElectionOptionRecord[],
  event: CorporateActionRecord,
): readonly ElectionOption[] {
  const electedId = electedIdOf(event);
  return records.map(record => {
    const { corporateActionOptionEventID: id, isDefault, optionRate = 0 } = record;
    const isUsual = Number(isDefault) === 1;
    return {
      ...record,
      isUsual,
      maxEntitlement: tidyAmount(optionRate * (event.eligibleHoldings ?? 0)),
      amount: isSameId(id, electedId) && !isUsual ? (event.electedAmount ?? 0) : 0,
    };
  });
}

/** What was chosen before, or else what comes by itself. */
export function firstOption(
  options: readonly ElectionOption[],
  event: CorporateActionRecord,
): ElectionOption | undefined {
  const electedId = electedIdOf(event);
  return options.find(option =>
    electedId === undefined ? option.isUsual : isSameId(option.corporateActionOptionEventID, electedId),
  );
}

/** What was chosen, such as "30 new shares". What comes by itself has no amount. */
export function choiceText({ CHOICE_AMOUNT }: Translations, name = '', amount = 0): string {
  if (!(amount > 0)) return name;
  const figure = formatQtyValue(amount);
  return name ? CHOICE_AMOUNT.replace('|AMOUNT|', figure).replace('|OPTION|', () => withinSentence(name)) : figure;
}

/** The text that tells what is wrong with the amount; nothing when it can be sent. */
export function findFault({ amount = 0, isUsual, maxEntitlement }: ElectionOption): TranslationKey | undefined {
  if (isUsual || (amount > 0 && amount <= maxEntitlement)) return undefined;
  return amount > maxEntitlement ? 'ELC_QTY_LESS_THAN_MAX_ENT' : faultOf(amount, 'ELC_QTY_GREATER_THAN_ZERO');
}

/** They are numbers, which some lists write with zeros before them. */
function isSameId(id: string, other: string | undefined): boolean {
  return id === other || (!!other && Number(id) === Number(other));
}

/** Only a choice that is still to be carried out can be taken up again. */
function electedIdOf({ corporateActionOptionEventID, status }: CorporateActionRecord): string | undefined {
  return Number(status) === Number(ElectionStatus.PENDING) ? corporateActionOptionEventID : undefined;
}
