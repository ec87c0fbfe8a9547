import { ConditionOperator, ConditionalOrderFields } from '@protocol/codes/order-conditions';

/** What order tickets offer before the exchange's own rules narrow it. */
export const tradingDefaults = {
  /** The header opens with the portfolio of the default currency instead of the first one. */
  showDefaultCurrencyPortfolioInTopHeader: true,
  /** How far ahead the last day lies that can be chosen for an order which is good till a date. */
  longestOrderYears: 1,
  conditionalOrder: {
    /** The first one is also what a bracket watches. */
    fields: [
      ConditionalOrderFields.Last,
      ConditionalOrderFields.Bid,
      ConditionalOrderFields.Ask,
      ConditionalOrderFields.Min,
      ConditionalOrderFields.Max,
    ],
    operators: [ConditionOperator.GreatOrEqual, ConditionOperator.LessOrEqual, ConditionOperator.Equal],
  },
} as const;
