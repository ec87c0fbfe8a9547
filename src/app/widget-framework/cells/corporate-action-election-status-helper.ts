import { CellStyle } from 'ag-grid-community';
import { ElectionStatus } from '@protocol/codes/corporate-actions';
import { TranslationKey, Translations } from '@app/core/localization/translations';
import { StyledCell } from './status-cell-style-helper';

interface Look {
  readonly text: TranslationKey;
  /** The two colours have it in their names; the sheet of tokens has them. */
  readonly colours: string;
}

const other: Look = { text: 'NO_ELECTION', colours: 'other' };
const looks: ReadonlyMap<ElectionStatus, Look> = new Map([
  [ElectionStatus.NOT_ELECTED, { text: 'NOT_ELECTED', colours: 'not-elected' }],
  [ElectionStatus.PENDING, { text: 'PENDING', colours: 'pending' }],
  [ElectionStatus.APPROVED, { text: 'APPROVED', colours: 'approved' }],
  [ElectionStatus.REJECTED, { text: 'REJECTED', colours: 'rejected' }],
  [ElectionStatus.EXECUTED, { text: 'EXECUTED', colours: 'executed' }],
]);

/** How the state of a holder's choice on a corporate action reads and looks. */
export const CorporateActionElectionStatusHelper = {
  getCAElectionStatus: (status: number, texts: Translations): string => texts[lookOf(status).text],

  /** For columns: `{ cellStyle: CorporateActionElectionStatusHelper.electionStatuStyle }`. */
  electionStatuStyle: ({ data }: Pick<StyledCell<{ readonly status?: number }>, 'data'>): CellStyle | undefined => {
    if (!data) return undefined;
    const { colours } = lookOf(Number(data.status));
    return { color: `var(--ca-${colours}-fg)`, background: `var(--ca-${colours}-bg)` };
  },
} as const;

function lookOf(status: number): Look {
  return looks.get(status) ?? other;
}
