/*
 * Picks the text and background colours of grid cells from a code in the row. Order states,
 * request states and investment types are looked up in maps with a neutral pair for unknown codes,
 * while option sides are split by `isPurchase`. When the cell has no row, the order and option
 * side styles compare the shown value with translated texts through `isText`. The pairs are built
 * once and shared by all cells that use them.
 */
import { CellClassParams, CellStyle } from 'ag-grid-community';
import { TradeRequestStatus } from '@protocol/codes/cash';
import { InvestmentRequestType, OrderSides, OrderStatus, isPurchase } from '@protocol/codes/orders';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { getLocalizationKeySuffix } from '@app/core/formatting/keys';
import { Translations } from '@app/core/localization/translations';

/** What the styles read of a cell; a row without data shows only a value. */
export type StyledCell<Row> = Pick<CellClassParams<Row>, 'value' | 'context'> & { readonly data?: Row | null };

type Pair = CellStyle & { readonly color: string; readonly background: string };

const NO_STYLE: CellStyle = {};

/** The two colours of a state; the sheet of tokens has them for every theme. */
function pair(state: string): Pair {
  // `pair('st-filled')` gives `var(--st-filled-fg)` on `var(--st-filled-bg)`, so a new state name
  // needs both tokens in the sheet.
  return { color: `var(--${state}-fg)`, background: `var(--${state}-bg)` };
}

/**
 * These three serve order sides as well as requests: a change to the `rq-` tokens recolours both.
 */
const GREEN = pair('rq-approved');
const RED = pair('rq-rejected');
const GREY = pair('rq-other');

const FILLED = pair('st-filled');

/**
 * Keys are typed as unknown so that a missing or unlisted status can be looked up as it is.
 */
const orderStyles: ReadonlyMap<unknown, Pair> = new Map([
  [OrderStatus.FILLED, FILLED],
  [OrderStatus.REJECTED, pair('st-rejected')],
  [OrderStatus.CANCELLED, pair('st-cancelled')],
  [OrderStatus.PARTIALLY_FILLED, pair('st-partially-filled')],
  [OrderStatus.PENDING_NEW, pair('st-pending-new')],
  [OrderStatus.QUEUED, pair('st-pending-new')],
  [OrderStatus.PENDING_CANCEL, pair('st-pending-cancel')],
  [OrderStatus.AMENDED, pair('st-amended')],
  [OrderStatus.SEND_TO_BROKER_NEW, pair('st-to-broker')],
  [OrderStatus.SEND_TO_BROKER_CANCEL, pair('st-to-broker')],
  [OrderStatus.PENDING_CANCEL_OFFMKT, pair('st-to-broker')],
  [OrderStatus.PENDING_TRIGGER, pair('st-pending-trigger')],
  [OrderStatus.EXPIRED, pair('st-expired')],
  [OrderStatus.NEW_WAITING, pair('st-waiting')],
  [OrderStatus.NEW_WAITING_2, pair('st-waiting')],
  [OrderStatus.PENDING_AMEND_OFFMKT, pair('st-waiting')],
  [OrderStatus.ACCEPTED, pair('st-accepted')],
]);
const OTHER_ORDER = pair('st-other');

const investmentStyles: ReadonlyMap<unknown, Pair> = new Map([
  [InvestmentRequestType.SUBSCRIBE, GREEN],
  [InvestmentRequestType.REDEEM, RED],
  [InvestmentRequestType.TOPUP, pair('rq-validated')],
]);

const requestStyles: ReadonlyMap<unknown, Pair> = new Map([
  [TradeRequestStatus.PENDING, pair('rq-pending')],
  [TradeRequestStatus.VALIDATED, pair('rq-validated')],
  [TradeRequestStatus.LEVEL_1_APPROVED, pair('rq-level-one')],
  [TradeRequestStatus.CANCELLED, pair('rq-cancelled')],
  [TradeRequestStatus.REJECTED, RED],
  [TradeRequestStatus.APPROVED, GREEN],
]);

/** Cell styles by the state or side of an order or a request, for columns: `{ cellStyle: StatusCellStyleHelper.… }`. */
export const StatusCellStyleHelper = {
  orderStatusStyle: ({ data, value, context }: StyledCell<{ readonly orderStatus?: OrderStatus }>): CellStyle => {
    // A row whose status is missing or unlisted still gets the neutral pair; only a cell without a
    // row can end up unstyled.
    if (data) return orderStyles.get(data.orderStatus) ?? OTHER_ORDER;
    // The key of the text is the prefix for order states plus the suffix of the filled code.
    const filled = LocalizationKeyPrefix.OrderStatus + getLocalizationKeySuffix(OrderStatus.FILLED);
    return isText(value, context, filled) ? FILLED : NO_STYLE;
  },

  OptionStrategiesOrderSideStyle: ({ data, value, context }: StyledCell<{ readonly side?: OrderSides }>): CellStyle => {
    if (data) return isPurchase(data.side) ? GREEN : RED;
    // This has to come before the comparison of texts: `isText` is false for an empty value, which
    // would then turn red like a sale.
    if (!value) return GREY;
    return isText(value, context, LocalizationKeyPrefix.Buy) || isText(value, context, LocalizationKeyPrefix.BuyToClose)
      ? GREEN
      : RED;
  },

  strategiesOrderSideStyle: ({ data }: StyledCell<{ readonly investmentRequestType?: number }>): CellStyle => {
    // Without a row the lookup is made with undefined, finds nothing and ends in grey.
    return investmentStyles.get(data?.investmentRequestType) ?? GREY;
  },

  requestStatusStyle: ({ data }: StyledCell<{ readonly status?: number }>): CellStyle => {
    // Here a missing row means no style, and grey is kept for a row with an unlisted status.
    return data ? (requestStyles.get(data.status) ?? GREY) : NO_STYLE;
  },
} as const;

interface OwnerWithTexts {
  readonly componentParent?: { readonly localizationService?: { readonly language: Translations } };
}

/** Whether the cell shows the text of that key in the language of its owner. */
function isText(value: unknown, context: unknown, key: string): boolean {
  const texts = (context as OwnerWithTexts | undefined)?.componentParent?.localizationService?.language;
  // Where the texts or the key are missing the right side is undefined, and an undefined value
  // would equal it without the first test.
  return !!value && value === texts?.[key];
}
