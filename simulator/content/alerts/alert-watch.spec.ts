/*
 * Runs price and trading alerts through a whole test world: requests go in over a connection,
 * trades and fills are made directly, and the pushed texts are counted or read. The tests share
 * one world, one clock and one main customer. What a test leaves behind reaches the next, so
 * alerts are deleted after each test and waiting texts are taken before a count.
 */
import { OrderStatus } from '@protocol/codes/orders';
import { Message, TestWorld } from '../../price-server/testing/test-world';

const KEY = 'NSDQ~ACME';
/**
 * More than 3 must be open, because the test fills 1 and then 2 and the order should outlast both.
 */
const isQueued = ({ orderStatus, orderQuantity }: Message) =>
  orderStatus === OrderStatus.QUEUED && Number(orderQuantity) > 3;

describe('price alerts', () => {
  const world = new TestWorld();
  afterAll(() => world.close());
  const line = world.connect('/meta', '700124');
  const close = world.market.quote(KEY)?.lastTradePrice ?? 0;
  const send = (MTYPE: string, PARAM: Message = {}) => line.ask({ MT: 99, TKN: MTYPE, TYP: 19, APM: { MTYPE, PARAM } });

  function save(settings: Message): string {
    // Settings given by a test come last and replace these defaults.
    const values = JSON.stringify({
      field: 'LAST',
      operator: 'GREATER_THAN',
      period: 'MIN1',
      expiry: 'ONE_WEEK',
      ...settings,
    });
    const answer = send('SAVE', {
      type: 'PRICE',
      exchange: 'NSDQ',
      symbolCode: 'ACME',
      alertUniverse: 'symbol',
      values,
    });
    return String((answer['CONTENT'] as readonly Message[])[0]?.['alertID']);
  }

  /** Trades at these prices, a minute apart, and counts the notifications that arrive. */
  function countPushes(...prices: readonly number[]): number {
    // Texts from earlier steps are dropped here, so the count holds only what these prices cause.
    line.takeTexts();
    for (const price of prices) {
      world.market.tradeTo(KEY, price);
      // A full minute puts the next trade into another MIN1 period; without it a recurring alert
      // would stay silent.
      world.clock.advance(60_000);
    }
    return line.takeTexts().filter(text => text.includes('"NOTIF"')).length;
  }

  afterEach(() => {
    // An alert left over would answer the trades of the next test and spoil its count.
    for (const alert of send('LIST')['CONTENT'] as readonly Message[]) send('DLT', { alertID: alert['alertID'] });
  });

  // Each row has a name, settings, prices and the expected number of pushes. In the recurring row
  // the limit is close + 1: the first, third and fourth prices reach it, each in its own minute,
  // which makes 3. The field `constructor` exists on any plain object, so that row shows that only
  // a table's own entries count.
  it.each<[string, Message, readonly number[], number]>([
    ['once when the limit is reached', { value: close + 1 }, [close, close + 1, close + 2], 1],
    ['not below it', { value: close + 3 }, [close + 1, close + 2.99], 0],
    [
      'in each period when recurring',
      { value: close + 1, recurring: true },
      [close + 1, close, close + 2, close + 1],
      3,
    ],
    ['when the price falls', { value: close, operator: 'LESS_THAN' }, [close + 1, close - 1], 1],
    ['on the high of a day', { field: 'HIGH', value: close + 500, period: 'DAILY' }, [close + 2], 0],
    ['never for an unknown field', { field: 'constructor', value: 0 }, [close], 0],
  ])('speak %s', (_name, settings, prices, expected) => {
    // The price returns to the close before the alert exists, so this trade can't trigger it.
    world.market.tradeTo(KEY, close);
    save(settings);
    expect(countPushes(...prices)).toBe(expected);
  });

  it('end with their expiry', () => {
    save({ value: close + 1, expiry: 'ONE_WEEK' });
    // Eight days are past the seven of ONE_WEEK. The alert ends only when the next trade is
    // checked, so the list is read after the push count.
    world.clock.shift(8 * 86_400_000);
    expect(countPushes(close + 1)).toBe(0);
    expect(send('LIST', { STATUS: true })).toMatchObject({ PAGE: { totalElements: 0 } });
  });

  it('leave a notification that the customer can acknowledge', () => {
    const alertID = save({ value: close });
    countPushes(close + 1);
    const list = (ACKNOWLEDGED: boolean) => send('NOTIFLIST', { ACKNOWLEDGED })['CONTENT'] as readonly Message[];
    const [notification] = list(false);
    expect(notification).toMatchObject({ alertID, type: 'PRICE', acknowledged: false });
    send('NOTIFACK', { notificationId: notification?.['notificationId'] });
    expect(list(true)[0]).toMatchObject({ alertID, acknowledged: true });
  });

  it('tell of each fill of the customer’s orders, and go on', () => {
    const { accounts, orders } = world.environment;
    const trader = world.connect('/meta', '700123');
    const PARAM = { type: 'TRADING_TRANSACTIONS', alertUniverse: 'portfolioList', values: '{"sendNotification":true}' };
    trader.ask({ MT: 99, TYP: 19, APM: { MTYPE: 'SAVE', PARAM } });
    const queued = orders.list(accounts.customer('700123')?.securityAccounts ?? []).find(isQueued);
    trader.takeTexts();
    // Two fills of one order must give two pushes: this kind of alert isn't closed by speaking.
    for (const quantity of [1, 2]) orders.fill(String(queued?.['clientOrderId']), quantity);
    world.clock.advance(1);
    const pushes = trader.takeTexts().filter(text => text.includes('"NOTIF"'));
    expect(pushes.map(text => /quantity\W+(\d+)/.exec(text)?.[1])).toEqual(['1', '2']);
  });

  it('watch what the customer holds', () => {
    const { accounts } = world.environment;
    const [held] = accounts.holdings(accounts.customer('700124')?.securityAccounts ?? []);
    const key = `${String(held?.['exchange'])}~${String(held?.['symbol'])}`;
    // A change above -99 percent holds for practically any price, so one trade in the held symbol
    // is enough.
    const values = JSON.stringify({ field: 'PERCHANGE', operator: 'GREATER_THAN', value: -99 });
    send('SAVE', { type: 'PRICE', alertUniverse: 'portfolioList', values });
    line.takeTexts();
    // A trade at the unchanged price will do, since the check runs on trades and not on price
    // moves.
    world.market.tradeTo(key, world.market.quote(key)?.lastTradePrice ?? 1);
    expect(line.takeTexts().join()).toContain(`"symbolCode":"${String(held?.['symbol'])}"`);
  });

  it('belong to their owner alone', () => {
    const alertID = save({ value: close + 500 });
    const stranger = world.connect('/meta', '700123');
    const request = { MT: 99, TYP: 19, APM: { MTYPE: 'DLT', PARAM: { alertID } } };
    expect(stranger.ask(request)).toMatchObject({ STC: -1 });
    // The owner's deletion succeeds afterwards, which shows that the refused request left the
    // alert in place.
    expect(send('DLT', { alertID })).toMatchObject({ DELETE: [{ alertID, status: 200 }] });
  });
});
