import { OrderSides } from '@protocol/codes/orders';
import { OrderSubmissionType as Submission } from '@app/constants/order-submission-types';
import { OrderTicketMode as Mode } from '@app/constants/order-tickets';
import { findFundProblem, fundSubmissionOf, redeemableOf } from './fund-order';

const { Buy, Sell } = OrderSides;

describe('redeemableOf', () => {
  const invested = { qty: 120, avgCost: 125, investmentAmount: 15_000, redeemedAmount: 0 };
  const holding = { ...invested, sellPendingUnits: 0, mktPrice: 15_306 };
  const third = { ...holding, qty: 40, mktPrice: 5102, redeemedAmount: 10_204 };

  it.each([
    ['all units of a fund, at the value of the investment', holding, true, 120, 15_306],
    ['what another redemption has left', { ...holding, sellPendingUnits: 30 }, true, 90, 11_479.5],
    ['nothing rather than less', { ...holding, sellPendingUnits: 130 }, true, 0, 0],
    ['what was put into a strategy, at what it is worth now', holding, false, 15_000, 15_306],
    ['a strategy that is told without units', { ...holding, qty: 0 }, false, 15_000, 15_306],
    ['what was put into a strategy of unknown worth', { ...holding, mktPrice: 0 }, false, 15_000, 15_000],
    ['whole cents of a strategy', { ...holding, sellPendingUnits: 7 }, false, 14_125, 14_413.15],
    ['what is left of the first sum', third, false, 5000, 5102],
    ['what is left where the back end has reckoned it', { ...third, investmentAmount: 5000 }, false, 5000, 5102],
    ['what a back end tells that knows no costs', { ...third, avgCost: 0, investmentAmount: 5000 }, false, 5000, 5102],
    ['nothing without a holding', undefined, true, 0, 0],
  ])('offers %s', (_, held, isFund, quantity, amount) => {
    expect(redeemableOf(held, isFund, 2)).toEqual({ quantity, amount });
  });
});

describe('fundSubmissionOf', () => {
  const { invokeFromStore: store, invokeFromWealthPortfolioOrderMode: held, normalMode } = Mode;

  it.each([
    ['fund', Buy, store, false, Submission.NewFundOrder],
    ['fund', Buy, store, true, Submission.TopUpFundOrder],
    ['fund', Sell, held, true, Submission.RedeemFundOrder],
    ['strategy', Buy, store, true, Submission.NewInvestmentOrder],
    ['strategy', Buy, held, true, Submission.TopUpInvestmentOrder],
    ['strategy', Buy, held, false, Submission.NewInvestmentOrder],
    ['strategy', Sell, store, true, Submission.RedeemInvestmentOrder],
    ['strategy', Buy, normalMode, true, Submission.NormalOrder],
  ])('sends a %s on side %s in mode %s (held: %s) as %s', (kind, side, orderOperationModes, isHeld, expected) => {
    const isFundOrder = kind === 'fund';
    const kinds = { isFundOrder, isInvestmentStrategyOrder: !isFundOrder };
    const order = { ...kinds, side, orderOperationModes, orderSubmissionType: Submission.NormalOrder };
    expect(fundSubmissionOf(order, isHeld)).toBe(expected);
  });
});

describe('findFundProblem', () => {
  const typed = {
    side: Buy,
    securityAccountNumber: 'S3',
    investmentAmount: undefined,
    isFundOrder: true,
    orderQuantity: 0,
  };
  const decimals = { money: 2, units: 5 };

  it.each<[string | undefined, Partial<Parameters<typeof findFundProblem>[0]>, number?]>([
    ['PORTFOLIO_NOT_AVAILABLE', { side: Buy, securityAccountNumber: '', investmentAmount: 100 }],
    ['AMOUNT_EMPTY', { side: Buy }],
    ['AMOUNT_EMPTY', { side: Buy, investmentAmount: 0 }],
    ['NUMBER_UNREADABLE', { side: Buy, investmentAmount: NaN }],
    [undefined, { side: Buy, investmentAmount: 0.01 }],
    ['AMOUNT_TOO_FINE', { side: Buy, investmentAmount: 500.256 }],
    ['AMOUNT_TOO_FINE', { side: Buy, investmentAmount: 0.004 }],
    ['NUMBER_TOO_LARGE', { side: Buy, investmentAmount: 999999999999999999999 }],
    ['SMALLEST_INVESTMENT', { side: Buy, investmentAmount: 99 }, 100],
    ['INVALID_QUANTITY', { side: Sell, orderQuantity: NaN }],
    ['QTY_ZERO_MSG', { side: Sell, orderQuantity: 0 }],
    ['MAX_DECIMAL_PLACES', { side: Sell, orderQuantity: 1.123456 }],
    [undefined, { side: Sell, orderQuantity: 1.12345 }],
    ['AMOUNT_TOO_FINE', { side: Sell, isFundOrder: false, orderQuantity: 1.123 }],
    [undefined, { side: Sell, orderQuantity: 70 }],
    ['SELL_AT_MOST', { side: Sell, orderQuantity: 70.5 }],
  ])('says %s of %o', (text, values, smallest = 0) => {
    expect(findFundProblem({ ...typed, ...values }, { decimals, smallest, available: 70 })?.text).toBe(text);
  });

  it('lets all that is held go, in however fine parts', () => {
    const available = 12.3456789;
    const redemption = { ...typed, side: Sell, orderQuantity: available };
    expect(findFundProblem(redemption, { decimals, available })).toBeUndefined();
  });
});
