import { OrderSides } from '@protocol/codes/orders';
import { ListFilterConstant } from '@app/constants/filters';
import { Translations } from '@app/core/localization/translations';
import { OrderSelection } from './order-selection';

const { All } = ListFilterConstant;

export interface OrderCaption {
  /** Such as "All equity orders". */
  readonly orders: string;
  /** Such as "for all portfolios". */
  readonly portfolio: string;
}

/** Says which orders the list shows; `typeName` is what the options call their type. */
export function orderCaption(selection: OrderSelection, typeName: string, texts: Translations): OrderCaption {
  const { selectedOrderSide: side, selectedOrderType: type, selectedPortfolio: portfolio } = selection;
  const pattern =
    side === All ? texts.ORDER_LIST_CAPTION_ALL : texts.ORDER_LIST_CAPTION.replace('|SIDE|', nameOfSide(side));
  const orders = pattern
    .replace('|TYPE|', type === All ? '' : withinSentence(typeName))
    .replace(/ {2,}/g, ' ')
    .trim();
  const owner = portfolio === All ? texts.ALL_PORTFOLIO : `${texts.PORTFOLIO} - ${portfolio}`;
  return { orders, portfolio: `${texts.FOR} ${withinSentence(owner)}` };
}

function nameOfSide(side: OrderSides): string {
  return Object.entries(OrderSides).find(([, code]) => code === side)?.[0] ?? '';
}

/** "Equity" becomes "equity", "US treasury" stays. */
function withinSentence(text: string): string {
  return /^\p{Lu}\p{Ll}/u.test(text) ? text.charAt(0).toLowerCase() + text.slice(1) : text;
}
