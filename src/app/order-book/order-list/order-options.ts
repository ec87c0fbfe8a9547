/*
 * Builds the choices of portfolio, side and instrument type by which orders are narrowed. The
 * sides are settled once, when orderOptions is called, while portfolios and texts are read inside
 * the computed signal. Each option's name is a key of OrderSelection and its start value comes
 * from FIRST_SELECTION, so a chosen item can go into the selection under its own name.
 */
import { Signal, computed, inject } from '@angular/core';
import { OrderCategory, OrderSides } from '@protocol/codes/orders';
import { ListFilterConstant } from '@app/constants/filters';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { codeText } from '@app/core/formatting/code-text';
import { WidgetOption } from '@app/widget-framework/workspace/area-bar';
import { offeredPortfolios } from '../filter/offered-portfolios';
import { FIRST_SELECTION } from './order-selection';

/**
 * Serves both as the list of sides that are accepted and as the one offered when the institution
 * names none of them.
 */
const ORDER_SIDES: readonly string[] = [OrderSides.Buy, OrderSides.Sell, OrderSides.ShortSell, OrderSides.BuyToCover];
const ORDER_TYPES = [
  [OrderCategory.NORMAL, 'TYPE_EQUITY'],
  [OrderCategory.OPTION_ORDER, 'TYPE_EQUITY_OPTIONS'],
  [OrderCategory.FUTURES_ORDER, 'TYPE_FUTURES'],
  [OrderCategory.CFD_ORDER, 'TYPE_CFD'],
  [OrderCategory.FOREX, 'TYPE_CURRENCIES'],
  [OrderCategory.SPOT_ORDER, 'TYPE_SPOT'],
  [OrderCategory.CRYPTO, 'TYPE_CRYPTO'],
  [OrderCategory.FUND_ORDER, 'TYPE_FUNDS'],
  [OrderCategory.INVESTMENT_STRATEGY, 'INVESTMENT_STRATEGIES'],
  [OrderCategory.FIXED_INCOME, 'TYPE_FIXED_INCOME'],
  [OrderCategory.US_Treasury, 'US_TREASURY_SAVINGS'],
] as const;

/** By what the customer narrows his orders. */
export function orderOptions(): Signal<readonly WidgetOption[]> {
  const texts = injectTexts();
  const portfolios = offeredPortfolios();
  // This uses inject, so orderOptions must be called in an injection context, such as a field
  // initialiser.
  const offeredSides = sidesOf(inject(InstConfigService).getInstConfigurations(InstConfigKey.OrderSideList));
  return computed(() => {
    const all = { value: ListFilterConstant.All, viewValue: texts.ALL };
    const sides = offeredSides.map(value => ({
      value,
      viewValue: codeText(LocalizationKeyPrefix.OrderSide, value, texts),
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

/** Those that the institution names, in its order; without any, all. */
function sidesOf(named: unknown): readonly string[] {
  // Entries become text before they are compared, and unknown ones drop out. A setting that isn't
  // an array, or holds only unknown sides, leaves nothing, and then all four are offered.
  const sides = Array.isArray(named) ? named.map(String).filter(side => ORDER_SIDES.includes(side)) : [];
  return sides.length ? sides : ORDER_SIDES;
}
