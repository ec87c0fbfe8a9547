/*
 * Brings an option order into one form, `OptionOrder`, from two sides: `sendOptionOrder` reads it
 * from the confirmation on the screen, `sentOptionOrder` from the frames that have left. A journey
 * can then compare both with a plain equality. For that the second side has to rebuild the wording
 * of the screen exactly, with its names of sides, its dates and its two decimals. The remaining
 * functions find the chain, its cells, the ticket and the confirmation.
 */
import { Locator, Page } from 'playwright-core';
import { OptionType, readContractCode } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { WireLog } from './wire-log';

/** What is ordered, in the words of the confirmation. */
export interface OptionOrder {
  /** Such as "Buy to open 1 ACME 15 Jan 105 C". */
  readonly contracts: readonly string[];
  /**
   * Either "Market" or an amount with two decimals, as `sentOptionOrder` writes it.
   */
  readonly price: string;
  /** The last day of an order that waits so long. */
  readonly until?: string | undefined;
}

export const optionChain = (page: Page): Locator => page.locator('app-option-chain');
export const optionTicket = (page: Page): Locator => page.locator('app-option-order-ticket').last();
export const optionConfirmation = (page: Page): Locator => page.locator('app-option-order-confirmation');

/** What a finger or a pointer touches of a strike. */
export function chainCell(page: Page, strike: string, column: string): Locator {
  // Sought inside each row by `has` below. The match is exact, so 100 doesn't find the row "100 -
  // 101".
  const name = page.locator('[col-id="callObject.strikePrice"]').getByText(strike, { exact: true });
  return optionChain(page).locator('.ag-row').filter({ has: name }).first().locator(`[col-id="${column}"]`);
}

/** Sends what stands in the ticket, and gives what the customer has read before. */
export async function sendOptionOrder(page: Page): Promise<OptionOrder> {
  await optionTicket(page).locator('button[type=submit]').click();
  const confirmation = optionConfirmation(page);
  const button = confirmation.getByRole('button', { name: 'Send order' });
  await button.waitFor();
  // Everything is read before the button is clicked, while the confirmation is certain to be
  // there.
  const contracts = await confirmation.getByRole('listitem').allInnerTexts();
  const rows = (await confirmation.locator('.sums > div').allInnerTexts()).map(row => row.split('\n'));
  // A row splits into its title and its value, and the last line counts. A row that isn't shown
  // gives undefined, as with an order without "Good until".
  const valueOf = (name: string) => rows.find(([title]) => title === name)?.at(-1);
  const password = confirmation.getByLabel('Trading password');
  if (await password.isVisible()) await password.fill('Trade1234');
  await button.click();
  // "4.20 (4.15)" becomes "4.20".
  const price = (valueOf('Price') ?? '').replace(/ \(.*/, ''); // what the market asked at that moment
  return { contracts: contracts.map(text => text.trim()), price, until: valueOf('Good until') };
}

interface OrderFrame {
  readonly HED: { readonly MSG_GRP: number; readonly MSG_TYP: number };
  readonly DAT: {
    readonly ORD_PRC?: number;
    readonly EXP_TME?: string;
    readonly LEG_LST: readonly OrderedContract[];
  };
}

interface OrderedContract {
  readonly SIDE: OrderSides;
  readonly SYM_CDE: string;
  readonly ORD_QTY: number;
}

/** The last order for options that has left. */
export function sentOptionOrder({ sent }: WireLog): OptionOrder | undefined {
  // Other frames are left out before parsing, since they needn't be JSON of this shape.
  const frames = sent.filter(frame => frame.startsWith('{"HED"')).map(frame => JSON.parse(frame) as OrderFrame);
  const order = frames.findLast(({ HED }) => {
    return HED.MSG_GRP === Number(TradeMetaGroups.Trading) && HED.MSG_TYP === Number(TradingRequestTypes.OptionOrder);
  });
  if (!order) return undefined;
  const { EXP_TME, LEG_LST, ORD_PRC } = order.DAT;
  // "20270115" and whatever follows it become "15-01-2027"; an order without a date stays
  // undefined.
  const until = EXP_TME?.replace(/^(\d{4})(\d\d)(\d\d).*/, '$3-$2-$1');
  // An order without a price reads "Market", and 4.2 reads "4.20".
  return { contracts: LEG_LST.map(inWords), price: ORD_PRC?.toFixed(2) ?? 'Market', until };
}

const sideNames: Partial<Record<OrderSides, string>> = {
  [OrderSides.Buy]: 'Buy to open',
  [OrderSides.Sell]: 'Sell to close',
  [OrderSides.ShortSell]: 'Sell to open',
  [OrderSides.BuyToCover]: 'Buy to close',
};

/**
 * For a call with the expiry "20270115" and the strike 105, one contract bought gives "Buy to open
 * 1 ACME 15 Jan 105 C". A code that can't be read leaves its parts empty, so the comparison fails
 * instead of the function.
 */
function inWords({ SIDE, SYM_CDE, ORD_QTY }: OrderedContract): string {
  const { expiry = '', optionType, root = '', strike = '' } = readContractCode(SYM_CDE) ?? {};
  const day = new Date(`${expiry.slice(0, 4)}-${expiry.slice(4, 6)}-${expiry.slice(6)}`);
  // A date without a time is midnight in UTC. In a zone west of it, the first of a month would
  // otherwise get the name of the month before.
  const month = day.toLocaleString('en', { month: 'short', timeZone: 'UTC' });
  const kind = optionType === OptionType.Call ? 'C' : 'P';
  return `${sideNames[SIDE] ?? ''} ${ORD_QTY} ${root} ${expiry.slice(6)} ${month} ${strike} ${kind}`;
}
