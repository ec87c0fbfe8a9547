/*
 * Checks that chosen new shares, and the money held back for them, follow the holding down but not
 * up again. setUp looks for a holding and an action with a choice in the seeded world, chooses as
 * much as possible and returns helpers. These trade straight in the books, without orders, and
 * move the clock on.
 */
import { OrderSides } from '@protocol/codes/orders';
import { createBrokerage } from '../brokerage';
import type { TradingAccounts } from '../accounts/create-accounts';
import { NO_FEES } from '../accounts/fees';
import { auditBooks } from '../testing/books-audit';
import { referenceOf } from './corporate-action-desk';

const DAY_MS = 86_400_000;
const SHARE = 'NSDQ~ACME';

describe('new shares for holders', () => {
  /** A holder who has chosen all the new shares that he is entitled to. */
  const setUp = () => {
    const { world } = createBrokerage({ start: Date.UTC(2025, 5, 4, 8), speed: 0, alwaysOpen: true });
    world.market.setRate(0);
    const [environment] = world.environments;
    if (!environment) throw new Error('No environment');
    const { backOffice } = environment;
    const { books } = environment.accounts as TradingAccounts;
    // The holding must be long and belong to the user who chooses, or the desk would not find it
    // for him.
    const position = books
      .data()
      .positions.find(
        ({ account, key, quantity }) => key === SHARE && quantity > 0 && environment.accounts.owns('700123', account),
      );
    const action = world.market.corporateActions(SHARE).find(({ election }) => election);
    if (!position || !action) throw new Error('Nothing to choose');
    const { account, quantity: held } = position;
    const reference = referenceOf(SHARE, action);
    // The sign picks the side: positive buys, negative sells. The second afterwards lets timed
    // work follow.
    const trade = (quantity: number): void => {
      const isBuying = quantity > 0;
      const side = isBuying ? OrderSides.Buy : OrderSides.Sell;
      const execution = { orderId: 'O1', side, isBuying, quantity: Math.abs(quantity), price: 100, fees: NO_FEES };
      books.book({ ...execution, position: { account, key: SHARE } });
      world.clock.advance(1000);
    };
    // Each round adds an hour of running time to the day, as long as the desk's own interval for
    // paying what is due.
    const passDays = (count: number): void => {
      for (let day = 0; day < count; day++) {
        world.clock.shift(DAY_MS);
        world.clock.advance(3_600_000);
      }
    };
    // Option 2 brings one new share for ten held, so this is the largest whole number allowed.
    const choice = { reference, account, optionId: '2', amount: Math.floor(held / 10) };
    const choose = () => {
      expect(backOffice.corporateActions.elect('700123', choice)).toMatchObject({ refused: false });
    };
    choose();
    // The key must be put together just as the desk does it: account, space, reference.
    const blocked = () => books.data().reservations[`${account} ${reference}`]?.cash ?? 0;
    const holding = () => books.position({ account, key: SHARE })?.quantity ?? 0;
    return { environment, blocked, choose, held, holding, passDays, trade };
  };

  it('are at most those that the shares held on the day bring, with no money held back for others', () => {
    const { environment, blocked, held, holding, passDays, trade } = setUp();
    const whole = blocked();
    expect(whole).toBeGreaterThan(0);
    // Leaves 100 shares, which bring 10 new ones at 80.00 each; the money held back shrinks to 10
    // times 8,000.
    trade(100 - held);
    expect(blocked()).toBe(10 * 80_00);
    trade(100);
    expect(blocked()).toBe(10 * 80_00);
    passDays(10);
    // The 200 shares held by then and the 10 new ones; the second purchase of 100 has added none.
    expect([blocked(), holding()]).toEqual([0, 210]);
    expect(auditBooks(environment)).toEqual([]);
  });

  it('need no money from whoever has sold all, also when he buys again, until he chooses anew', () => {
    const { blocked, choose, held, holding, passDays, trade } = setUp();
    const whole = blocked();
    trade(-held);
    expect(blocked()).toBe(0);
    trade(held);
    expect(blocked()).toBe(0);
    choose();
    expect(blocked()).toBe(whole);
    // With nothing held on the day there is no claim, so the 50 shares bought afterwards stay 50.
    trade(-held);
    passDays(10);
    trade(50);
    expect([blocked(), holding()]).toEqual([0, 50]);
  });
});
