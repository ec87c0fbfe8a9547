/*
 * Describes the columns for a list of corporate actions, in three sets for different room, and the
 * facts that are read about a single event. A base column is declared once and spread into its
 * variants, so a change to it reaches each variant that does not override the same property. Texts
 * that need a lookup come from the functions at the end, which find their services through the
 * cell and give an empty text as long as the service is not there.
 */
import { CorporateActionParticipation } from '@protocol/codes/corporate-actions';
import { CorporateActionRecord } from '@protocol/trade/records';
import { TranslationKey } from '@app/core/localization/translations';
import { LocalizationService } from '@app/core/localization/localization.service';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { CorporateActionElectionStatusHelper } from '@app/widget-framework/cells/corporate-action-election-status-helper';
import { Cell, dateText, serviceOf } from '@app/widget-framework/texts/cell-texts';
import { date, quantity, symbol, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { TradedRow } from '@app/widget-framework/widget/traded-rows';
import { choiceText } from './election';

/** What a company does, as it concerns one portfolio. */
export type CompanyEvent = TradedRow<CorporateActionRecord>;

/** An event with what its button says; without a text it has none. */
export type CorporateActionRow = CompanyEvent & { readonly label: string };

/**
 * Serves as the `colId` of the button column, whose field is `label`.
 */
export const ELECTION_TICKET = 'election-ticket';
/**
 * The deadline column is built on this field, and the sorted variants inherit it by spreading that
 * column.
 */
export const SORTED_COLUMN = 'corporateActionKVRElectionDeadline';

/**
 * The record covers the whole enum, so a further kind without a text does not compile.
 */
const kinds: Readonly<Record<CorporateActionParticipation, TranslationKey>> = {
  [CorporateActionParticipation.Mandatory]: 'MANDATORY',
  [CorporateActionParticipation.Voluntary]: 'VOLUNTARY',
};

const company: GridColumn<CompanyEvent> = symbol('displaySymbol', 'SYMBOL', { width: 80 });
const event: GridColumn<CompanyEvent> = text('corporateActionEvent', 'EVENT', {
  width: 116,
  // The field holds a code; the getter puts its text in place, and `datedEvent` overrides it to
  // add a second line.
  valueGetter: cell => eventText(cell, cell.data),
});
const kind: GridColumn<CompanyEvent> = text('corporateActionType', 'KIND', {
  width: 84,
  fitsFrom: 835,
  valueGetter: cell => kindText(cell, cell.data),
});
const exDate: GridColumn<CompanyEvent> = date('exDividendDate', 'EX_DATE', { width: 84, fitsFrom: 750 });
const holdings: GridColumn<CompanyEvent> = quantity('eligibleHoldings', 'ELIGIBLE_HOLDINGS', {
  width: 108,
  fitsFrom: 590,
});
const deadline: GridColumn<CompanyEvent> = date(SORTED_COLUMN, 'ELECTION_DEADLINE', {
  width: 88,
});

/** Which event it is, in few words. */
export const eventTitle = [company, event] as const;

/** What a holder reads before he chooses. */
export const eventFacts = [
  company,
  event,
  kind,
  text('securityAccountNumber', 'PORTFOLIO', {
    // A cell without data asks for the portfolio with an empty number, and without the service the
    // result is undefined.
    valueGetter: cell =>
      serviceOf(cell, TradeUserDataStore)?.userEntity.portfolioText(cell.data?.securityAccountNumber ?? ''),
  }),
  text('customerNumber', 'CUSTOMER_NO'),
  deadline,
  date('paymentDate', 'PAYMENT_DATE'),
  holdings,
] satisfies readonly GridColumn<CompanyEvent>[];

/** Without what has been chosen already. */
export const upcomingEventColumns: readonly GridColumn<CompanyEvent>[] = [
  company,
  event,
  kind,
  holdings,
  exDate,
  deadline,
];

/** Phones have no room for a column of dates beside the deadline, which only a choice has. */
const datedEvent: GridColumn<CompanyEvent> = {
  ...event,
  width: 98,
  minWidth: 80,
  cellClass: 'has-two-lines',
  valueGetter: cell => {
    const { exDividendDate } = cell.data ?? {};
    // The line break belongs to the date: without an ex-dividend date the cell has one line and no
    // empty second one.
    return `${eventText(cell, cell.data)}${exDividendDate ? `\n${dateText(exDividendDate)}` : ''}`;
  },
};
const status: GridColumn<CompanyEvent> = text('status', 'STATUS', {
  width: 108,
  cellClass: 'status',
  cellStyle: CorporateActionElectionStatusHelper.electionStatuStyle,
  valueGetter: cell => statusText(cell, cell.data),
});
/** Phones have no room for a column of choices either. */
const chosenStatus: GridColumn<CompanyEvent> = {
  ...status,
  cellClass: 'status has-two-lines',
  // Empty parts are dropped before joining, so a row without a choice shows its status alone,
  // without a trailing line break.
  valueGetter: cell => [statusText(cell, cell.data), chosenText(cell, cell.data)].filter(Boolean).join('\n'),
};
/** The back end puts the list in order, page by page: within a page nothing moves. */
const sorted: GridColumn<CompanyEvent> = {
  ...deadline,
  sortable: true,
  initialSort: 'desc',
  sortingOrder: ['desc', 'asc'],
  // Each pair counts as equal in both directions. A real comparison would order just the rows at
  // hand and could contradict the order in which the pages arrive.
  comparator: () => 0,
};
/** Where everything is shown larger, there is no room for a column of states: they stand below the deadline. */
const deadlineAndStatus: GridColumn<CompanyEvent> = {
  ...sorted,
  minWidth: 80,
  cellClass: 'has-two-lines',
  // A formatter changes what is shown and leaves the value of the cell alone, so the status does
  // not become part of the deadline.
  valueFormatter: cell => `${dateText(cell.data?.corporateActionKVRElectionDeadline)}\n${statusText(cell, cell.data)}`,
};
/**
 * This column needs `label`, which a plain `CompanyEvent` lacks. That is why the lists below are
 * typed for `CorporateActionRow`, which the other columns can read as well.
 */
const button: GridColumn<CorporateActionRow> = {
  colId: ELECTION_TICKET,
  field: 'label',
  headerName: '',
  width: 76,
  cellRenderer: 'button',
};

/**
 * Both small lists share this copy and the next, so a width changed here changes the two together.
 */
const phoneCompany = { ...company, width: 60, minWidth: 52 };
const phoneButton = { ...button, width: 62, minWidth: 58 };

/**
 * The small lists fold columns into one another instead of dropping what they say: the ex-dividend
 * date stands below the event, and the choice or the status below another text. The widths add up
 * to 60 + 98 + 80 + 88 + 62 = 388 for the mobile list and to 60 + 98 + 88 + 62 = 308 for the
 * narrow one.
 */
export const corporateActionsList = {
  columnDefs: [
    { ...company, pinned: true },
    text('exchange', 'EXCHANGE', { width: 76, fitsFrom: 985 }),
    text('securityAccountNumber', 'PORTFOLIO', { width: 76, cellClass: 'sym', fitsFrom: 665 }),
    event,
    kind,
    exDate,
    date('paymentDate', 'PAYMENT_DATE', { width: 96, fitsFrom: 1080 }),
    sorted,
    holdings,
    text('electedAmount', 'ELECTED', { width: 120, fitsFrom: 953, valueGetter: cell => chosenText(cell, cell.data) }),
    status,
    button,
  ] as readonly GridColumn<CorporateActionRow>[],
  mobileColumnDefs: [
    phoneCompany,
    datedEvent,
    { ...sorted, width: 80 },
    { ...chosenStatus, width: 88 },
    phoneButton,
  ] as readonly GridColumn<CorporateActionRow>[],
  narrowColumnDefs: [
    phoneCompany,
    datedEvent,
    deadlineAndStatus,
    phoneButton,
  ] as readonly GridColumn<CorporateActionRow>[],
} as const;

/**
 * The default object lets a cell without data through; the lookup then gets an empty code.
 */
function eventText(cell: Cell, { corporateActionEvent = '' }: Partial<CompanyEvent> = {}): string {
  return serviceOf(cell, PriceMasterDataStore)?.getCorporateActionType(corporateActionEvent) ?? '';
}

/**
 * Option name and amount go to `choiceText` as they are, also when they are undefined.
 */
function chosenText(cell: Cell, { corporateActionOptionEventName, electedAmount }: Partial<CompanyEvent> = {}): string {
  const texts = serviceOf(cell, LocalizationService)?.language;
  return texts ? choiceText(texts, corporateActionOptionEventName, electedAmount) : '';
}

function kindText(cell: Cell, { corporateActionType }: Partial<CompanyEvent> = {}): string {
  // A missing type, or one that `kinds` does not know, yields no key, and the cell stays empty.
  const key = corporateActionType && kinds[corporateActionType];
  return (key && serviceOf(cell, LocalizationService)?.language[key]) ?? '';
}

function statusText(cell: Cell, { status }: Partial<CompanyEvent> = {}): string {
  const texts = serviceOf(cell, LocalizationService)?.language;
  // A missing status becomes NaN here, so the helper has to cope with a number that matches no
  // state.
  return texts ? CorporateActionElectionStatusHelper.getCAElectionStatus(Number(status), texts) : '';
}
