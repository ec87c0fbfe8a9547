import { ListFilterConstant } from '@app/constants/filters';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { withinSentence } from '@app/core/formatting/within-sentence';
import { Translations } from '@app/core/localization/translations';
import { codeText } from '@app/core/formatting/code-text';
import { WidgetOption } from '@app/widget-framework/workspace/area-bar';
import { spanText } from '@app/widget-framework/shared-controls/day-span';
import { OrderSearchTerms } from '../filter/order-search';

const { All } = ListFilterConstant;

export interface OrderCaption {
  /** Such as "All equity orders". */
  readonly orders: string;
  /** Such as "for all portfolios". */
  readonly portfolio: string;
  /** What else narrows the list, or nobody would know why orders are missing. */
  readonly conditions: string;
}

/** Says which orders the list shows, in the words of its options. */
export function orderCaption(
  terms: OrderSearchTerms,
  options: readonly WidgetOption[],
  texts: Translations,
  isToday = true,
): OrderCaption {
  const { selectedOrderSide: side, selectedOrderType: type, selectedPortfolio: portfolio } = terms;
  const types = options.find(({ name }) => name === 'selectedOrderType');
  const typeName = types?.items.find(({ value }) => value === type)?.viewValue ?? '';
  const sideName = codeText(LocalizationKeyPrefix.OrderSide, side, texts);
  const all = type === All ? texts.ALL_ORDERS : texts.ORDER_LIST_CAPTION_ALL;
  const orders = (side === All ? all : texts.ORDER_LIST_CAPTION.replace('|SIDE|', sideName))
    .replace('|TYPE|', type === All ? '' : withinSentence(typeName))
    .replace(/ {2,}/g, ' ')
    .trim();
  const owner = portfolio === All ? texts.ALL_PORTFOLIO : `${texts.PORTFOLIO} - ${portfolio}`;
  const conditions = [...(isToday ? [] : searchedDays(terms)), ...narrowing(terms, texts)].join(' · ');
  return { orders, portfolio: `${texts.FOR} ${withinSentence(owner)}`, conditions };
}

function searchedDays({ orderNumber, ...span }: OrderSearchTerms): readonly string[] {
  return [orderNumber || spanText(span)];
}

function narrowing(terms: OrderSearchTerms, texts: Translations): readonly string[] {
  const { selectedOrderStatus: status, selectedExchangeCode: exchange, selectedSymbolCode: symbol } = terms;
  return [status && codeText(LocalizationKeyPrefix.OrderStatus, status, texts), symbol || exchange].filter(Boolean);
}
