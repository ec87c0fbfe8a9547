import { Signal, computed } from '@angular/core';
import { OrderCategory, OrderSides } from '@protocol/codes/orders';
import { ListFilterConstant } from '@app/constants/filters';
import { injectTexts } from '@app/core/localization/inject-texts';
import { WidgetOption } from '@app/widget-framework/workspace/area-bar';
import { offeredPortfolios } from '../filter/offered-portfolios';
import { FIRST_SELECTION } from './order-selection';

const ORDER_SIDES = [OrderSides.Buy, OrderSides.Sell];
const ORDER_TYPES = [
  [OrderCategory.NORMAL, 'TYPE_EQUITY'],
  [OrderCategory.OPTION_ORDER, 'TYPE_EQUITY_OPTIONS'],
  [OrderCategory.FUND_ORDER, 'TYPE_FUNDS'],
  [OrderCategory.INVESTMENT_STRATEGY, 'INVESTMENT_STRATEGIES'],
  [OrderCategory.FIXED_INCOME, 'TYPE_FIXED_INCOME'],
  [OrderCategory.US_Treasury, 'US_TREASURY_SAVINGS'],
] as const;

/** By what the customer narrows his orders. */
export function orderOptions(): Signal<readonly WidgetOption[]> {
  const texts = injectTexts();
  const portfolios = offeredPortfolios();
  return computed(() => {
    const all = { value: ListFilterConstant.All, viewValue: texts.ALL };
    const sides = ORDER_SIDES.map(value => ({
      value,
      viewValue: texts[`ORD_SIDE_${value.charCodeAt(0)}`] ?? value,
    }));
    const types = ORDER_TYPES.map(([value, label]) => ({ value, viewValue: texts[label] }));
    const { selectedPortfolio, selectedOrderSide, selectedOrderType } = FIRST_SELECTION;
    return [
      { name: 'selectedPortfolio', label: 'PORTFOLIO', items: portfolios(), start: selectedPortfolio },
      { name: 'selectedOrderSide', label: 'SIDE', items: [all, ...sides], start: selectedOrderSide },
      {
        name: 'selectedOrderType',
        itemName: 'orderTypeList',
        label: 'INSTRUMENT_TYPE',
        items: [all, ...types],
        start: selectedOrderType,
      },
    ];
  });
}
