/*
 * Checks the status styles down to their actual colours. The helper returns CSS variables, which
 * `colours` resolves against the text of the token sheet, so a test fails when a state gets
 * another pair and also when the sheet changes a colour. Tables pair the expected colours with the
 * codes that must lead to them, and `cell` wraps a row or a bare value as the grid would pass it.
 */
import { readFileSync } from 'node:fs';
import { TradeRequestStatus } from '@protocol/codes/cash';
import { InvestmentRequestType, OrderSides, OrderStatus } from '@protocol/codes/orders';
import { StatusCellStyleHelper, StyledCell } from './status-cell-style-helper';

const sheet = readFileSync('src/styles/tokens.css', 'utf8');
/**
 * The helper composes the keys it looks up, so these must equal what its prefixes and suffixes
 * yield.
 */
const texts = { ORDER_STS_50: 'Filled', BUY: 'Buy', OPT_ORD_SIDE_6: 'Buy to close' };
const context = { componentParent: { localizationService: { language: texts } } };

/** The text on its background, as the colours that the sheet has for them. */
function colours({ color, background }: Readonly<Record<string, unknown>>): string {
  // From `var(--st-filled-fg)` the slice leaves `--st-filled-fg`. The sheet is split at that name
  // with its colon, and the first hex colour after the first such entry counts, so the tokens must
  // be written with six digits.
  const find = (value: unknown) => /#[0-9a-f]{6}/i.exec(sheet.split(`${String(value).slice(4, -1)}:`)[1] ?? '')?.[0];
  // A style without a text colour, such as the empty one, reads as `none`.
  return color ? `${String(find(color))} on ${String(find(background))}` : 'none';
}

const cell = <Row extends object>(data: Row | undefined, value?: string): StyledCell<Row> => ({ data, value, context });

/**
 * The expected colours come first, then one or more states that share them. `'?'` has no entry in
 * the helper's map and so tests the fallback.
 */
const ORDERS: readonly [string, ...OrderStatus[]][] = [
  ['#000000 on #afe96d', OrderStatus.FILLED],
  ['#ffffff on #f45d52', OrderStatus.REJECTED],
  ['#ffffff on #795548', OrderStatus.CANCELLED],
  ['#000000 on #e1bee7', OrderStatus.PARTIALLY_FILLED],
  ['#000000 on #e9adad', OrderStatus.PENDING_NEW, OrderStatus.QUEUED],
  ['#000000 on #959595', OrderStatus.PENDING_CANCEL],
  ['#000000 on #bedce7', OrderStatus.AMENDED],
  ['#000000 on #ffee58', OrderStatus.SEND_TO_BROKER_NEW, OrderStatus.SEND_TO_BROKER_CANCEL],
  ['#000000 on #ffee58', OrderStatus.PENDING_CANCEL_OFFMKT],
  ['#ffffff on #3869ff', OrderStatus.PENDING_TRIGGER],
  ['#000000 on #ff7e19', OrderStatus.EXPIRED],
  ['#000000 on #ff9999', OrderStatus.NEW_WAITING, OrderStatus.NEW_WAITING_2, OrderStatus.PENDING_AMEND_OFFMKT],
  ['#000000 on #8d8dff', OrderStatus.ACCEPTED],
  ['#ffffff on #646464', OrderStatus.PROCESSING, '?' as OrderStatus],
];

/**
 * 99 is no listed status and must fall back to grey.
 */
const REQUESTS: readonly [string, TradeRequestStatus][] = [
  ['#000000 on #ff7e19', TradeRequestStatus.PENDING],
  ['#000000 on #afe96d', TradeRequestStatus.VALIDATED],
  ['#000000 on #ffee58', TradeRequestStatus.LEVEL_1_APPROVED],
  ['#000000 on #e9adad', TradeRequestStatus.CANCELLED],
  ['#ffffff on #ff1c1c', TradeRequestStatus.REJECTED],
  ['#ffffff on #0c9801', TradeRequestStatus.APPROVED],
  ['#ffffff on #646464', 99 as TradeRequestStatus],
];

const GREEN = '#ffffff on #0c9801';
const RED = '#ffffff on #ff1c1c';
const GREY = '#ffffff on #646464';

describe('StatusCellStyleHelper', () => {
  it('gives each state of an order and of a request its two colours', () => {
    const { orderStatusStyle, requestStatusStyle } = StatusCellStyleHelper;
    for (const [expected, ...states] of ORDERS) {
      for (const orderStatus of states) expect(colours(orderStatusStyle(cell({ orderStatus })))).toBe(expected);
    }
    for (const [expected, status] of REQUESTS) expect(colours(requestStatusStyle(cell({ status })))).toBe(expected);
  });

  it('tells purchases from sales, and what is put in from what is taken out', () => {
    const { OptionStrategiesOrderSideStyle: bySide, strategiesOrderSideStyle: byRequest } = StatusCellStyleHelper;
    const { Buy, BuyToCover, Sell } = OrderSides;
    expect([Buy, BuyToCover, Sell].map(side => colours(bySide(cell({ side }))))).toEqual([GREEN, GREEN, RED]);
    const { SUBSCRIBE, REDEEM, TOPUP } = InvestmentRequestType;
    // 9 matches none of the known request types, hence the grey at the end.
    const requests = [SUBSCRIBE, REDEEM, TOPUP, 9].map(type =>
      colours(byRequest(cell({ investmentRequestType: type }))),
    );
    expect(requests).toEqual([GREEN, RED, '#000000 on #afe96d', GREY]);
  });

  it('goes by the text where a cell has no row', () => {
    const { orderStatusStyle, OptionStrategiesOrderSideStyle, requestStatusStyle, strategiesOrderSideStyle } =
      StatusCellStyleHelper;
    // Without data the helper has only the shown text to go by.
    const bare = (text?: string) => cell<never>(undefined, text);
    // `Queued` gets no style here although its code has one: without a row only the text for
    // filled is recognised.
    expect(['Filled', 'Queued', undefined].map(text => colours(orderStatusStyle(bare(text))))).toEqual([
      '#000000 on #afe96d',
      'none',
      'none',
    ]);
    // A missing value is grey, while a text that is no purchase is red.
    const sides = ['Buy', 'Buy to close', 'Sell', undefined].map(text => OptionStrategiesOrderSideStyle(bare(text)));
    expect(sides.map(colours)).toEqual([GREEN, GREEN, RED, GREY]);
    expect(colours(requestStatusStyle(bare('Pending')))).toBe('none');
    // This style reads nothing but the row, so even the text `Buy` stays grey.
    expect(colours(strategiesOrderSideStyle(bare('Buy')))).toBe(GREY);
  });
});
