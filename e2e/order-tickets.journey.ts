/*
 * Sends orders from the ticket as a customer would and compares the messages that leave with what
 * was entered and confirmed. `Trader` works the ticket in the page, while its `WireLog` collects
 * what the page sends; `send` joins the two by checking the figures of the message against the
 * confirmation. The journeys then compare the returned fields with `plain` plus what they chose
 * themselves. One further journey measures how fast typed keys show. Each order has to be sent and
 * its message closed before the next ticket is opened, since the log is emptied with every order
 * taken from it.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { ConditionOperator, OrderConditionType, TrailType } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderSides, OrderTypes, TifTypes, hasPrice, hasStopPrice } from '@protocol/codes/orders';
import { OrderRecord } from '@protocol/trade/records';
import { TRADING_PASSWORD } from '../tools/browser/development-users';
import { signIn } from '../tools/browser/sign-in';
import { atUsualSpeed } from '../tools/checks/machine-speed';
import { typedDay } from './day';
import { journey } from './journey';
import { message } from './message';
import { PHONE } from './phone';
import { showPortfolio } from './portfolio-page';
import { WireLog } from './wire-log';

/** An institution whose workstation has the full ticket. */
const FULL_TICKET = 'CVP.DEMO.OVZ';
/**
 * The row id in the grid: exchange and symbol joined by "~". The message carries them apart, as
 * `EXG_CDE` and `SYM_CDE` in `plain`, so a change here needs one there.
 */
const SYMBOL = 'NSDQ~ACME';
/**
 * The other prices are derived from this one: 91 for the stop, 95 for the condition, 100 and 80
 * for the bracket. As they differ, a figure that leaves in the wrong field is noticed.
 */
const PRICE = 90;

const { Market, Limit, Stop, StopLimit, TrailingStop, MarketOnClose, MarketOnOpen } = OrderTypes;
/** In the order in which the ticket offers them. */
const orderTypes = [Market, Limit, Stop, StopLimit, TrailingStop, MarketOnClose, MarketOnOpen];

/** Where these stand among its times in force. */
const DAY = 0;
/**
 * Position of the choice that asks for a date and leaves as `GOOD_TILL_DATE`. Both numbers count
 * options from zero and change with the order of the list.
 */
const LAST_DAY = 4;
/** New, amended and conditional orders. */
const ORDER = /"MSG_GRP":1,"MSG_TYP":[123],/;
const ROUNDS = 3;
const LONGEST_ANSWER_MS = 100;

/** Fields are found by the ids that they have in every language. */
const input = (place: Locator, id: string) => place.locator(`input[id^="${id}_"]`);

/** What leaves with every order when nothing else was chosen. */
const plain = {
  SIDE: '1',
  ORD_CAT: 1,
  TIF_TYP: TifTypes.DAY_ORDER,
  EXP_TME: null,
  TRD_SESN: 'REG',
  DAY_ORD: 0,
  MAX_FLW: 0,
  STP_PRC: null,
  STP_PRC_TYP: 1,
  MAX_PRC: null,
  BRCKT_STP_LSS: null,
  BRCKT_TKE_PFT: null,
  CND_TYP: 0,
  CL_ORD_ID: '',
  MIN_QTY: 0,
  CNSNT_ENB: 0,
  IS_OVN_SESN: 0,
  SEC_ACC_NO: 'S1002',
  PTF_ID: 'S1002',
  SYM_CDE: 'ACME',
  EXG_CDE: 'NSDQ',
};

/**
 * One way of showing the ticket. `isClassic` decides the address, the customisation and where
 * conditions are entered, `isPhone` the device and the element that holds the ticket, `isArabic`
 * the language chosen before signing in.
 */
interface Frame {
  readonly name: string;
  readonly isArabic: boolean;
  readonly isClassic: boolean;
  readonly isPhone: boolean;
}

const fullTicket: Frame = { name: 'the advanced ticket', isArabic: false, isClassic: false, isPhone: false };
const classicTicket: Frame = { name: 'the classic ticket', isArabic: false, isClassic: true, isPhone: false };
/** Arabic comes last, also after all other journeys: the brokerage keeps the customer's language. */
const frames = [
  fullTicket,
  { name: 'the classic ticket on a phone', isArabic: false, isClassic: true, isPhone: true },
  { name: 'the classic ticket, in Arabic', isArabic: true, isClassic: true, isPhone: false },
  { name: 'the advanced ticket on a phone, in Arabic', isArabic: true, isClassic: false, isPhone: true },
];

/** A customer with a ticket before him. */
class Trader {
  /**
   * Open to the journeys, which fill the fields themselves; the confirmation and the message are
   * handled within `send`.
   */
  readonly ticket: Locator;
  private readonly confirmation: Locator;
  private readonly message: Locator;

  constructor(
    private readonly page: Page,
    private readonly wire: WireLog,
    private readonly frame: Frame,
  ) {
    this.ticket = page.locator(frame.isPhone ? 'app-symbol-ticket' : '.popup-window');
    // The tickets have two kinds of confirmation. One locator for both lets `send` work without
    // knowing which of them appears.
    this.confirmation = page.locator('app-order-confirmation, app-adv-order-confirmation');
    this.message = message(page);
  }

  /**
   * Waits until the ticket has filled in a price of its own. An empty field counts as 0 and "--"
   * as NaN, so neither ends the wait, and a journey's own figures are entered after that first
   * price.
   */
  async open(): Promise<void> {
    await this.page.locator('button.btn-primary-green:not([type=submit])').first().click();
    await expect
      .poll(async () => Number(await input(this.ticket, 'AdvOrderTicketPrice').inputValue()))
      .toBeGreaterThan(0);
  }

  async choose(select: Locator, index: number): Promise<void> {
    await select.click();
    await this.page.locator('mat-option').nth(index).click();
    // A list that is still closing would be counted together with the next one, and `nth` would
    // then pick from the wrong list.
    await this.page.locator('mat-option').first().waitFor({ state: 'detached' });
  }

  /** Condition (0) or bracket (1): in a window of its own, or in the ticket. */
  async addToOrder(kind: 0 | 1, fill: (panel: Locator) => Promise<void>): Promise<void> {
    const panel = this.page.locator('app-advanced-order');
    if (this.frame.isClassic) {
      // In the classic ticket the panel is folded away inside the ticket and has no button to
      // confirm it: what is filled in leaves with the order itself.
      await this.ticket.locator('details:has(app-advanced-order) summary').click();
      await panel.locator('.segments button').nth(kind).click();
      await fill(panel);
    } else {
      await this.ticket.locator('app-advanced-order-buttons button').nth(kind).click();
      await fill(panel);
      // The window has to be submitted for its values to join the order, and has to be gone before
      // the ticket beneath it is used again.
      await this.page.locator('app-advanced-order-window button[type=submit]').click();
      await panel.waitFor({ state: 'detached' });
    }
  }

  /** Sends the order and gives the message that has left. All its figures must have stood in the confirmation. */
  async send(): Promise<Readonly<Record<string, unknown>>> {
    await this.ticket.locator('button[type=submit]').click();
    // Removes the thousands separators, so "1,500" can be compared as 1500.
    const summary = (await this.confirmation.locator('dl').innerText()).replaceAll(',', '');
    const password = this.confirmation.locator('input[type=password]');
    // The trading password is not asked for in every confirmation, so it is filled in only where
    // its field shows.
    if (await password.isVisible()) await password.fill(TRADING_PASSWORD);
    await this.confirmation.locator('.actions button').last().click();
    await this.message.locator('.snack-success').waitFor();
    await this.message.getByRole('button').last().click();
    // The message must be gone before the next order; otherwise its success would be taken for
    // that of the order that follows.
    await expect.poll(() => this.message.count()).toBe(0);
    // Taken after the success was shown, when the order has surely left.
    const sent = this.takeSent();
    // Of levels that are placed on a holding, price and value tell nothing: it waits for one of the two.
    const isOnHolding = sent['SIDE'] === OrderSides.Sell && sent['CND_TYP'] === OrderConditionType.BRACKET;
    const unnamed = isOnHolding ? ['ORD_PRC', 'ORD_VAL'] : [];
    // Picks the fields that hold figures by name: `ORD_QTY`, `TRL_VAL` and `STP_PRC` match,
    // `STP_PRC_TYP` does not, because PRC has to stand at the end.
    const figures = Object.keys(sent).filter(name => /QTY|PRC$|VAL/.test(name) && !unnamed.includes(name));
    const shown = summary.match(/[\d.]+/g)?.map(Number);
    // Null and zero are passed over, as fields that were not used leave with them: `MIN_QTY` is 0
    // and need not be shown. "90.00" in the summary is read as 90 and so matches a price of 90.
    for (const name of figures) if (sent[name]) expect(shown).toContain(sent[name]);
    return sent;
  }

  /** The one order that has left since, without the password. */
  private takeSent(): Readonly<Record<string, unknown>> {
    // Empties the log while reading it, so an order is not counted again by the next call.
    // Messages of other kinds are dropped; an order sent twice fails here.
    const orders = this.wire.sent.splice(0).filter(text => ORDER.test(text));
    expect(orders).toHaveLength(1);
    const { DAT } = JSON.parse(orders[0] ?? '') as { readonly DAT: Readonly<Record<string, unknown>> };
    // Fields with PWD in their name are left out so that the rest can be compared with `toEqual`,
    // which accepts no additional field.
    return Object.fromEntries(Object.entries(DAT).filter(([name]) => !name.includes('PWD')));
  }
}

/** "30-12-2026" and "20261230000000". */
function tomorrow(): { readonly sent: string; readonly typed: string } {
  const typed = typedDay(1);
  // Turns day, month and year around, "30-12-2026" to "20261230", and adds six zeros for the time.
  return { sent: `${typed.split('-').reverse().join('')}000000`, typed };
}

journey(
  'what is held and what stands in the market open with their own portfolio, side and quantity',
  async ({ app }) => {
    await app.control('market', { rate: 0 });
    const page = await app.open('/?mode=0');
    const trader = new Trader(page, new WireLog(page), classicTicket);
    await signIn(page, 'sara');
    const showOrders = () => page.getByRole('button', { name: 'Orders', exact: true }).click();
    // Opens a ticket from the context menu of the first row that contains the text. The text has
    // to be one that tells the wanted row from the others, such as a price or quantity used just
    // before.
    const openFrom = async (show: (page: Page) => Promise<void>, row: string, command: RegExp) => {
      await show(page);
      await page.locator('.ag-row', { hasText: row }).first().click({ button: 'right' });
      await page.getByRole('menuitem', { name: command }).click();
      await trader.ticket.locator('button[type=submit]').waitFor();
    };
    const holding = { PTF_ID: 'S1002', EXG_CDE: 'NSDQ', SYM_CDE: 'WRLD', SIDE: '2' };
    await openFrom(showPortfolio, 'WRLD', /^Sell/);
    // Only the price is entered. The quantity of 60, the side and the portfolio expected below
    // must come from the holding.
    await input(trader.ticket, 'AdvOrderTicketPrice').fill('99');
    expect(await trader.send()).toMatchObject({ ...holding, ORD_QTY: 60, ORD_PRC: 99, CL_ORD_ID: '' });

    // Finds the order just sent by its price, as the grid writes it. The ticket must open with the
    // quantity of that order, 60, before it is changed to 40.
    await openFrom(showOrders, '99.00', /^Amend/);
    expect(await input(trader.ticket, 'AdvOrderTicketQuantity').inputValue()).toBe('60');
    await input(trader.ticket, 'AdvOrderTicketQuantity').fill('40');
    expect(await trader.send()).toMatchObject({ ...holding, ORD_QTY: 40, ORD_PRC: 99 });
    // Asks for the orders as they are kept behind the page, so the amendment is seen to have taken
    // effect and not merely to have left.
    const { orders } = (await app.control('read', { user: 'sara' })) as { readonly orders: readonly OrderRecord[] };
    const open = orders.filter(({ symbol, orderPrice }) => symbol === 'WRLD' && Number(orderPrice) === 99);
    expect(open.map(({ orderQuantity }) => orderQuantity)).toContain(40);

    await openFrom(showPortfolio, '1011', /^Take profit/);
    const bracket = { CND_TYP: OrderConditionType.BRACKET, ORD_CAT: OrderCategory.CONDITIONAL };
    const bank = { PTF_ID: 'S1001', EXG_CDE: 'GLF', SYM_CDE: '1011', SIDE: '2' };
    // Sent without filling in anything: side, quantity and both levels are those the ticket
    // proposes. The levels are kept, since the amendment below is compared with them.
    const levels = await trader.send();
    expect(levels).toMatchObject({ ...bank, ...bracket, ORD_QTY: 1500 });

    await openFrom(showOrders, '1,500', /^Amend/);
    // It never trades at the price that leaves with it.
    expect(await input(trader.ticket, 'AdvOrderTicketPrice').inputValue()).toBe('--');
    await input(trader.ticket, 'AdvOrderTicketQuantity').fill('900');
    // Although the field showed "--", the price that left with the first message must leave again
    // unchanged.
    expect(await trader.send()).toMatchObject({ ORD_QTY: 900, ORD_PRC: levels['ORD_PRC'] });
    const { orders: all } = (await app.control('read', { user: 'sara' })) as {
      readonly orders: readonly OrderRecord[];
    };
    // Only the quantity was amended, so both levels must survive: `MAX_PRC` is kept as take profit
    // and `STP_PRC` as stop loss.
    const protection = { bracketTakeProfit: levels['MAX_PRC'], bracketStopLoss: levels['STP_PRC'] };
    expect(all.find(({ orderQuantity }) => orderQuantity === 900)).toMatchObject(protection);
  },
);

/**
 * Declares the type of a list that lives in the page, not in the test's own process. The functions
 * given to `page.evaluate` fill and read it there.
 */
declare global {
  interface Window {
    answersMs: number[];
  }
}

journey('each key shows at once while the whole market moves', async ({ app }) => {
  app.customisation = FULL_TICKET;
  app.watch.allow(/_gen_ovz\.json/);
  await app.control('market', { rate: 2000 });
  const page = await app.login('sara');
  const trader = new Trader(page, new WireLog(page), fullTicket);
  await trader.open();
  await page.evaluate(() => {
    // Reports how long the browser took from a key to the next paint. Events shorter than 16 ms
    // are not reported, so a quick round may leave the list empty.
    new PerformanceObserver(list => {
      for (const { name, duration } of list.getEntries()) if (name === 'keydown') window.answersMs.push(duration);
    }).observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit);
  });
  const slowest: number[] = [];
  // A machine that is busy with something else slows one round, a slow ticket all of them.
  for (let round = 0; round < ROUNDS; round++) {
    // A new list for each round. The observer looks up `window.answersMs` whenever it reports, so
    // it writes to the current one; the first list is made here, before any key is pressed.
    await page.evaluate(() => (window.answersMs = []));
    for (const field of ['AdvOrderTicketQuantity', 'AdvOrderTicketPrice']) {
      await input(trader.ticket, field).fill('');
      await input(trader.ticket, field).pressSequentially('1234567', { delay: 50 });
    }
    // The 0 stands for a round in which nothing was slow enough to be reported; without it the
    // maximum of an empty list would be -Infinity.
    slowest.push(Math.max(0, ...(await page.evaluate(() => window.answersMs))));
  }
  // The best round decides: with slowest keys of 180, 60 and 70 ms, 60 is what counts.
  expect(atUsualSpeed(Math.min(...slowest))).toBeLessThanOrEqual(LONGEST_ANSWER_MS);
});

// Registers one journey for each frame, in the order of the list, with the frame's name in its
// title.
for (const frame of frames) {
  journey(`every kind of order leaves as it was confirmed from ${frame.name}`, async ({ app }) => {
    const { isArabic, isClassic, isPhone } = frame;
    if (!isClassic) app.customisation = FULL_TICKET;
    app.watch.allow(/_gen_ovz\.json/);
    await app.control('market', { rate: 0 });
    const page = await app.open(isClassic ? '/?mode=0' : '/', isPhone ? PHONE : {});
    const wire = new WireLog(page);
    if (isArabic) {
      // The classic page offers the language directly, the other one within a menu. The Arabic
      // label of the user name shows that the change is done before the sign-in begins.
      if (!isClassic) await page.locator('app-language-menu button').click();
      await page.getByText('العربية').click();
      await page.getByText('اسم المستخدم').waitFor();
    }
    await signIn(page, 'sara');
    // The order is for the symbol selected here; the ticket is not told it again.
    await page.locator(`.ag-row[row-id="${SYMBOL}"]`).first().click();
    const trader = new Trader(page, wire, frame);
    const { ticket } = trader;
    // Told apart by position: the order type comes first, the time in force second. The locators
    // can be made before a ticket is open, as they search when used.
    const [type, tif] = [ticket.locator('mat-select').nth(0), ticket.locator('mat-select').nth(1)];
    const quantity = input(ticket, 'AdvOrderTicketQuantity');

    // The index serves twice: as the position of the option in the list and to give each order its
    // own quantity, from 11 for `Market` to 17 for `MarketOnOpen`.
    for (const [index, orderType] of orderTypes.entries()) {
      await trader.open();
      await trader.choose(type, index);
      await trader.choose(tif, DAY);
      await quantity.fill(String(11 + index));
      // Without a price in the type, `ORD_PRC` is not among the expected fields, and `toEqual`
      // then fails if the message carries one, even null.
      const expected: Record<string, unknown> = { ...plain, ORD_TYP: orderType, ORD_QTY: 11 + index };
      if (hasPrice(orderType)) {
        await input(ticket, 'AdvOrderTicketPrice').fill(String(PRICE));
        expected['ORD_PRC'] = PRICE;
      }
      // `StopLimit` passes through both branches and leaves with a price of 90 and a stop of 91.
      if (hasStopPrice(orderType)) {
        await input(ticket, 'OrderStopPrice').fill(String(PRICE + 1));
        expected['STP_PRC'] = PRICE + 1;
      }
      if (orderType === OrderTypes.TrailingStop) {
        await input(ticket, 'OrderTrailValue').fill('2');
        Object.assign(expected, { TRL_TYP: TrailType.ByCurrency, TRL_VAL: 2 });
      }
      expect(await trader.send()).toEqual(expected);
    }

    const limit = { ...plain, ORD_TYP: OrderTypes.Limit, ORD_PRC: PRICE };
    // Opens a limit order at 90 that is valid for the day, the common start of the three orders
    // below. Their quantities 21, 22 and 23 differ from those used above.
    const openLimit = async (orderQuantity: number) => {
      await trader.open();
      await quantity.fill(String(orderQuantity));
      await input(ticket, 'AdvOrderTicketPrice').fill(String(PRICE));
      await trader.choose(tif, DAY);
    };
    await openLimit(21);
    await trader.choose(tif, LAST_DAY);
    const day = tomorrow();
    await ticket.locator('app-date-field input').first().fill(day.typed);
    await ticket.locator('app-date-field input').first().blur();
    const dated = { TIF_TYP: TifTypes.GOOD_TILL_DATE, EXP_TME: day.sent };
    expect(await trader.send()).toEqual({ ...limit, ...dated, ORD_QTY: 21 });

    await openLimit(22);
    await trader.addToOrder(0, async panel => {
      // The second option of the first list is the one that leaves as `LessOrEqual`: the order
      // waits until the value has fallen to 95.
      await trader.choose(panel.locator('mat-select').first(), 1);
      await input(panel, 'conditionValue').fill(String(PRICE + 5));
    });
    const fromAbove = { CND_ORD_OPR_TYP: ConditionOperator.LessOrEqual, CND_ORD_VAL: PRICE + 5 };
    const condition = { CND_ORD_CAT: 1, CND_ORD_FLD: 1, ...fromAbove };
    const waiting = { ...condition, CND_TYP: 2, ORD_CAT: OrderCategory.CONDITIONAL };
    // Later spreads win: `waiting` replaces the `ORD_CAT` and `CND_TYP` that `limit` took from
    // `plain`.
    expect(await trader.send()).toEqual({ ...limit, ...waiting, ORD_QTY: 22 });

    await openLimit(23);
    await trader.addToOrder(1, async panel => {
      await panel.locator('mat-checkbox input').check();
      await input(panel, 'takeProfitVal').fill(String(PRICE + 10));
      await input(panel, 'stopLossVal').fill(String(PRICE - 10));
    });
    const [gain, loss] = [PRICE + 10, PRICE - 10];
    // Each level leaves in two fields: 80 as `STP_PRC` and `BRCKT_STP_LSS`, 100 as `MAX_PRC` and
    // `BRCKT_TKE_PFT`. `ORD_CAT` remains that of a plain order, unlike that of levels placed on a
    // holding.
    const bracket = { STP_PRC_TYP: 2, STP_PRC: loss, BRCKT_STP_LSS: loss, MAX_PRC: gain, BRCKT_TKE_PFT: gain };
    const kind = { CND_TYP: OrderConditionType.BRACKET };
    expect(await trader.send()).toEqual({ ...limit, ...bracket, ...kind, ORD_QTY: 23 });
  });
}
