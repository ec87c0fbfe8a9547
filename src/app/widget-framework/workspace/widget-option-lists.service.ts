/*
 * Builds the choices for the order list and the portfolio, each with a label, its items and a
 * start value. `of` picks the builder by the widget's id and gives an empty list for other
 * widgets. Both builders read the current language and the user's portfolios, and the portfolio
 * one also reads currencies and preferences. Nothing is kept between calls, so every call makes
 * new lists.
 */
import { Injectable, inject } from '@angular/core';
import { OrderCategory, OrderSides } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { AllOption, ListFilterConstant } from '@app/constants/filters';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { LocalizationService } from '@app/core/localization/localization.service';
import { TranslationKey } from '@app/core/localization/translations';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

/**
 * `value` identifies the choice, while `viewValue` is the finished text to show.
 */
export interface OptionItem {
  readonly value: string | number;
  readonly viewValue: string;
}

/** One choice among several that the bar of an area offers for its widget. */
export interface WidgetOption {
  /** The field of the message that carries it. */
  readonly name: string;
  /**
   * A translation key, unlike the texts of the items, which are translated already when the list
   * is built.
   */
  readonly label: TranslationKey;
  readonly items: readonly OptionItem[];
  /** What the widget itself starts with. */
  readonly start: string | number;
}

const ORDER_SIDES = [OrderSides.Buy, OrderSides.Sell];
/**
 * The order here is the order in the menu. `as const` keeps the labels as literal types, so that
 * each can be used as a key of the translations.
 */
const ORDER_TYPES = [
  [OrderCategory.NORMAL, 'TYPE_EQUITY'],
  [OrderCategory.OPTION_ORDER, 'TYPE_EQUITY_OPTIONS'],
  [OrderCategory.FUND_ORDER, 'TYPE_FUNDS'],
  [OrderCategory.INVESTMENT_STRATEGY, 'INVESTMENT_STRATEGIES'],
  [OrderCategory.FIXED_INCOME, 'TYPE_FIXED_INCOME'],
  [OrderCategory.US_Treasury, 'US_TREASURY_SAVINGS'],
] as const;
/**
 * `Symbol` is renamed so that it does not hide the global `Symbol` of JavaScript.
 */
const { Currency, Symbol: OfSymbol, One, Two, Three, Four, Five } = PortfolioDecimalOption;

/** What the widgets of a workspace let the user choose in the bar of their area. */
@Injectable({ providedIn: 'root' })
export class WidgetOptionLists {
  private readonly localizationService = inject(LocalizationService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  of(widgetId: WidgetTypes): readonly WidgetOption[] {
    if (widgetId === WidgetTypes.OrderList) return this.orderOptions();
    return widgetId === WidgetTypes.Portfolio ? this.portfolioOptions() : [];
  }

  private orderOptions(): readonly WidgetOption[] {
    const texts = this.localizationService.language;
    // Serves as the value of the first item and as the start, so both must come from the same
    // constant. The portfolio uses another one, `AllOption.All`.
    const start = ListFilterConstant.All;
    const all = { value: start, viewValue: texts.ALL };
    // The key of the text ends in the character code of the side: a value `X` would look up
    // `ORD_SIDE_88`. If there is no such text, the raw value is shown.
    const sides = ORDER_SIDES.map(value => ({
      value,
      viewValue: texts[`ORD_SIDE_${value.charCodeAt(0)}`] ?? value,
    }));
    const types = ORDER_TYPES.map(([value, label]) => ({ value, viewValue: texts[label] }));
    // Portfolio and side start with all, but the type starts with `NORMAL`, although all is
    // offered there too.
    return [
      { name: 'selectedPortfolio', label: 'PORTFOLIO', items: [all, ...this.portfolios()], start },
      { name: 'selectedOrderSide', label: 'SIDE', items: [all, ...sides], start },
      { name: 'selectedOrderType', label: 'INSTRUMENT_TYPE', items: [all, ...types], start: OrderCategory.NORMAL },
    ];
  }

  private portfolioOptions(): readonly WidgetOption[] {
    const texts = this.localizationService.language;
    const start = AllOption.All;
    const portfolios = [{ value: start, viewValue: texts.ALL }, ...this.portfolios()];
    // A currency code is both value and text, and this list has no entry for all.
    const currencies = this.tradeUserDataStore.userEntity
      .live()
      .currencyList.map(code => ({ value: code, viewValue: code }));
    const decimals = [
      { value: Currency, viewValue: texts.CURRENCY },
      { value: OfSymbol, viewValue: texts.SYMBOL },
      ...[One, Two, Three, Four, Five].map(value => ({ value, viewValue: String(value) })),
    ];
    const currency = this.preferenceService.getPrefAsString(Preferences.PortfolioDefaultCurrency);
    // The preference is text: `3` becomes the number 3. Empty or non-numeric text gives 0 or NaN,
    // and both fall back to `Currency`, as does a stored 0.
    const decimal = Number(this.preferenceService.getPrefAsString(Preferences.PortfolioDecimalPlaces)) || Currency;
    return [
      { name: 'selectedPortfolio', label: 'PORTFOLIO', items: portfolios, start },
      { name: 'selectedCurrency', label: 'CURRENCY', items: currencies, start: currency },
      { name: 'selectedDecimalPlaces', label: 'DECIMAL_PLACES', items: decimals, start: decimal },
    ];
  }

  /**
   * Comes without an entry for all, because the two callers put their own in front, with different
   * values.
   */
  private portfolios(): readonly OptionItem[] {
    return this.tradeUserDataStore.userEntity.live().portfolioDropDownList();
  }
}
