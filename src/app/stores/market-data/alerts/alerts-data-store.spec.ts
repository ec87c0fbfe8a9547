/*
 * Works the alerts store from both ends: a test calls a method and looks at the recorded requests,
 * or hands in an answer and looks at the store's lists, states and messages. Each test gets a new
 * store, with a line and a preference that it can still change afterwards. Requests and answers
 * are matched by token, which ends in a number where several may be open at once. The later suites
 * check the lines of text made from alerts and notifications, and how types are recognised by
 * number and by code.
 */
import { TestBed } from '@angular/core/testing';
import { AlertType, AlertTypeCode } from '@protocol/codes/alerts';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { AcceptedLogins } from '@app/core/connections/accepted-logins';
import { DataService } from '@app/core/connections/data.service';
import { isolate } from '@app/core/formatting/isolate';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { PriceSurroundings } from '../testing';
import { AlertOutcome } from './alert-changes.service';
import { AlertEntity, AlertNotificationEntity } from './alert-entity';
import { alertTypeCode, isPriceAlert } from './alert-type';
import { AlertsDataStore, NotificationsState } from './alerts-data-store';
import { buildAlertDisplayText } from './build-alert-display-text';

/**
 * The older realValue of 104 differs from the 105.1 in the pushed messages, so a test can tell
 * which of the two is shown.
 */
const PRICE_VALUES = '{"field":"LAST","operator":"GREATER_THAN","value":105,"period":"MIN1","realValue":104}';
/**
 * Spread ahead of a test's own fields, so an STC of -1 or 500 given there replaces the 200 and
 * makes the answer a refusal.
 */
const ANSWER = { MT: 99, TYP: 19, STC: 200 };
/**
 * Date.UTC counts months from zero: 5 is June, which gives "04 Jun 2025 14:05 GMT" in the expected
 * texts.
 */
const TRIGGERED = Date.UTC(2025, 5, 4, 14, 5);

describe('AlertsDataStore', () => {
  let surroundings: PriceSurroundings;
  let store: AlertsDataStore;
  // Every state of $dataLoaded since the store was made. The first is the replayed initial one,
  // which is why tests compare from slice(1).
  let states: NotificationsState[];
  // Snack bars and pop-ups share this array, so a comparison of the whole array also shows that no
  // message of the other sort was sent.
  let heard: unknown[];
  /** What the customer has chosen for price alerts in the app. */
  let muted: string;
  // Read anew each time isReady is called, so a test can cut the line after the store has been
  // built.
  let isConnected: boolean;

  beforeEach(() => {
    surroundings = new PriceSurroundings();
    isConnected = true;
    const line = { provide: DataService, useValue: { isReady: () => isConnected } };
    muted = '';
    const preferences = { provide: PreferenceService, useValue: { getPrefAsString: () => muted } };
    // The line and the preferences come after the surroundings' providers because Angular takes
    // the last provider of a token.
    TestBed.configureTestingModule({ providers: [...surroundings.providers, line, preferences] });
    store = TestBed.inject(AlertsDataStore);
    // The name differs from the code, "Acme" against "ACME", so that tests can tell whether the
    // name was looked up or the code was used in its place.
    TestBed.inject(ExchangeDataStore).getOrAddStock(['NSDQ', 'ACME']).setValues({ shortDesc: 'Acme' });
    states = [];
    heard = [];
    store.$dataLoaded.subscribe(state => states.push(state));
    for (const type of [NotificationTypes.SnackBar, NotificationTypes.AlertPopUp] as const) {
      TestBed.inject(NotificationService).listen(type, message => heard.push(message), true);
    }
  });

  // Leaves out requests of other kinds, such as the one for analyst names that the store sends
  // ahead of its first list of notifications. It reads the requests at the moment of the call, so
  // it has to be called again after each step.
  const sent = () =>
    surroundings.requests
      .filter(({ kind }) => kind === CommonDataRequestKind.Alerts)
      .map(({ parameters: { token, pgi, pgs, apm } }) => ({ token, pgi, pgs, apm }));

  it('asks for seen notifications by the moment, without order', () => {
    store.requestAlertsList({ isNotificationList: true, isSeen: true, alertType: AlertTypeCode.All, noOfRows: 9 });
    // Dates go to the second here, while the list of active alerts has whole days. The token is
    // made of operation, seen flag and request number. All types together put no TYPE into PARAM,
    // and the page is 0 as none was given.
    const PARAM = { 'START-DATE': '20250304141500', 'END-DATE': '20250605141500', ACKNOWLEDGED: true };
    expect(sent()).toEqual([{ token: 'NOTIFLIST~true~1', pgi: 0, pgs: 9, apm: { MTYPE: 'NOTIFLIST', PARAM } }]);
  });

  it('asks for active alerts of a type, however old they are, in the order of their ids', () => {
    // Noon on 4 June 2025, months counting from zero. The END-DATE expected below is 20250605, the
    // day after.
    surroundings.clock.time = new Date(2025, 5, 4, 12).getTime();
    store.requestAlertsList({ nextID: '17', alertType: AlertTypeCode.News, noOfRows: 10, pageIndex: 2 });
    const PARAM = {
      'NEXT-ID': '17',
      TYPE: 'NEWS',
      'START-DATE': '20000101',
      'END-DATE': '20250605',
      'SORT-ASC': true,
      'SORT-FIELD': 'alertId',
      ACKNOWLEDGED: false,
      STATUS: true,
    };
    // Active alerts have no seen flag, so its place between the two tildes stays empty ahead of
    // request number 1.
    expect(sent()).toEqual([{ token: 'LIST~~1', pgi: 2, pgs: 10, apm: { MTYPE: 'LIST', PARAM } }]);
  });

  it('keeps the active alerts with the names of their symbols', () => {
    const pages: unknown[] = [];
    // $activeData doesn't replay, so the subscription has to be there before the answer comes.
    store.$activeData.subscribe(({ paginationData }) => pages.push(paginationData));
    const PAGE = { size: 10, number: 1, totalPages: 1, totalElements: 1 };
    // The settings are broken JSON on purpose: the alert still has to be kept, with its symbol and
    // exchange.
    const alert = { alertID: '91', symbolCode: 'ACME', exchange: 'NSDQ', active: true, type: 'PRICE', values: '{' };
    // Nobody has asked for this list. A token without a request number is accepted all the same,
    // which lets tests hand in lists directly.
    surroundings.receive({ ...ANSWER, TKN: 'LIST~', PAGE, CONTENT: [alert] });
    expect(store.getActiveAlertsList()).toMatchObject([
      { alertId: '91', shortDesc: 'Acme', type: 'PRICE', exchange: 'NSDQ', exchangeCode: 'NSDQ' },
    ]);
    expect(pages).toEqual([PAGE]);
  });

  it('reads alerts and their number under the other names that back ends give them', () => {
    const counts: unknown[] = [];
    store.$activeData.subscribe(({ paginationData }) => counts.push(paginationData?.totalElements));
    const alert = { alertId: '91', symbolCode: 'ACME', exchangeCode: 'NSDQ', type: 'PRICE' };
    // The first answer counts by NOR and gives 11; the second has neither PAGE nor NOR, so the
    // number of alerts stays undefined instead of becoming 0.
    for (const count of [{ NOR: 11 }, {}])
      surroundings.receive({ ...ANSWER, ...count, TKN: 'LIST~', CONTENT: [alert] });
    // The record names no universe; "symbol" is filled in when it is read.
    expect(store.getActiveAlertsList()).toMatchObject([{ alertId: '91', exchange: 'NSDQ', alertUniverse: 'symbol' }]);
    expect(counts).toEqual([11, undefined]);
  });

  // A save answered with two records fails although its STC is 200, and an update with one record
  // fails because its STC is -1. A deletion goes by the status inside DELETE, which may be text or
  // a number.
  it.each([
    { answer: { TKN: 'SAVE', CONTENT: [{ alertID: '1' }] }, text: 'ALERT_CREATION_SUCCESS' },
    { answer: { TKN: 'SAVE', CONTENT: [{}, {}] }, text: 'ALERT_CREATION_FAILED' },
    { answer: { TKN: 'UPDATE', STC: -1, CONTENT: [{}] }, text: 'ALERT_UPDATION_FAILED' },
    { answer: { TKN: 'DLT', DELETE: [{ status: '200' }] }, text: 'ALERT_DELETION_SUCCESS' },
    { answer: { TKN: 'DLT', DELETE: [{ status: 404 }] }, text: 'ALERT_DELETION_FAILED' },
  ])('tells the outcome $text', ({ answer, text }) => {
    surroundings.receive({ ...ANSWER, ...answer });
    const panelClass = text.endsWith('SUCCESS') ? 'snack-success' : 'snack-fail';
    expect(heard).toEqual([{ data: text, panelClass, interval: 5000 }]);
  });

  describe('changes an alert', () => {
    const alert = { type: AlertTypeCode.StocksPrices, values: '{}' };
    // A change may resolve to nothing at all, hence the optional access.
    const kindOf = async (outcome: Promise<AlertOutcome | undefined>) => (await outcome)?.kind;

    it('and knows the answer to each request, in whichever order they come', async () => {
      // Neither promise is awaited yet: both requests must be under way before the first answer
      // comes. They are sent within the call, so the next line already finds them.
      const [saved, updated] = [store.save(alert), store.update('7', alert)];
      const [save, update] = surroundings.requests.map(({ parameters }) => parameters);
      // Changes are counted across kinds, so the update after save 1 is number 2. The id goes out
      // under both of its spellings.
      expect([save?.token, update?.token, update?.apm]).toEqual([
        'SAVE|1',
        'UPDATE|2',
        { MTYPE: 'UPDATE', PARAM: { alertID: '7', alertId: '7', ...alert } },
      ]);
      // The later request is answered first; only the number in the token can bring each answer to
      // its own promise.
      surroundings.receive({ ...ANSWER, TKN: 'UPDATE|2', STC: -1, DSC: 'Gone' });
      surroundings.receive({ ...ANSWER, TKN: 'SAVE|1', CONTENT: [{ alertID: '8' }] });
      expect([await saved, await updated]).toEqual([{ kind: 'done' }, { kind: 'refused', reason: 'Gone' }]);
    });

    it('and takes an answer that names the kind alone for the oldest change of that kind', async () => {
      const [first, second] = [store.save(alert), store.save({ ...alert, symbolCode: 'ACME' })];
      // Without a number the first answer settles the first save, and the refusal after it is left
      // for the second.
      surroundings.receive({ ...ANSWER, TKN: 'SAVE', CONTENT: [{}] });
      surroundings.receive({ ...ANSWER, TKN: 'SAVE', STC: 500 });
      expect([await kindOf(first), await kindOf(second)]).toEqual(['done', 'refused']);
    });

    it('that watches a list which has a new name, and keeps whatever else it says', async () => {
      // Not awaited here, because it can't finish before the test has answered the request for the
      // active alerts.
      const renaming = store.followRenamedList('2026', 'Ours');
      // The key "later" is one the store has no use for; it has to come back unchanged in the
      // update.
      const values = (...watchLists: string[]) => JSON.stringify({ watchLists, later: '1' });
      const CONTENT = [
        { alertId: '3', type: 'NEW_KIND', values: values('2026', '7') },
        { alertId: '4', type: 'PRICE', values: values('Banks') },
      ];
      // Answers with the very token of the request, so that the list reaches the renaming that
      // waits for it.
      surroundings.receive({ ...ANSWER, TKN: sent()[0]?.token, CONTENT });
      // The update follows some promise steps after the list has arrived, so it can't be expected
      // at once.
      await vi.waitFor(() => {
        expect(sent()).toHaveLength(2);
      });
      // Only alert 3 watches "2026"; its other list, "7", keeps its name and place. Alert 4
      // watches "Banks" and causes no update, which is why there are two requests and not three.
      const changed = { alertID: '3', type: 'NEW_KIND', values: values('Ours', '7') };
      expect(sent()[1]?.apm).toMatchObject({ MTYPE: 'UPDATE', PARAM: changed });
      surroundings.receive({ ...ANSWER, TKN: 'UPDATE', CONTENT: [{}] });
      expect(await renaming).toBe(true);
    });

    it('and calls it unknown when nobody answers, until somebody does', async () => {
      // Has to come before the save, so that the timer which ends the wait for an answer is a
      // faked one.
      vi.useFakeTimers();
      const saving = store.save(alert);
      // After ten seconds without an answer the promise settles as unknown instead of staying
      // open.
      vi.advanceTimersByTime(10_000);
      const outcome = await saving;
      expect(outcome).toMatchObject({ kind: 'unknown', reason: 'ALERT_OUTCOME_UNKNOWN' });
      // The late answer can't change the outcome already given, so it arrives through that
      // outcome's own promise, late.
      surroundings.receive({ ...ANSWER, TKN: 'SAVE|1', CONTENT: [{}] });
      expect(outcome?.kind === 'unknown' && (await outcome.late)).toEqual({ kind: 'done' });
      vi.useRealTimers();
    });

    // What counts is whether the first try arrived. If the alert is found among the active ones,
    // the second try is done without another SAVE; if not, the SAVE goes out and its refusal is
    // passed on.
    it.each([
      { isThere: true, then: [], outcome: { kind: 'done' } },
      { isThere: false, then: ['SAVE'], outcome: { kind: 'refused', reason: 'Too many' } },
    ])(
      'once, when it is tried again without an answer to the first try: $isThere',
      async ({ isThere, then, outcome }) => {
        vi.useFakeTimers();
        const wanted = {
          ...alert,
          symbolCode: 'ACME',
          alertUniverse: 'symbol',
          values: '{"field":"LAST","value":105}',
        };
        const first = store.save(wanted);
        vi.advanceTimersByTime(10_000);
        // The first try must have ended as unknown before the second begins, or there would be
        // nothing to look up.
        await first;
        vi.useRealTimers();
        // Empties the surroundings' own array, so that the first request found below belongs to
        // the second try.
        surroundings.requests.length = 0;
        const second = store.save(wanted);
        // The same alert as a back end may tell it: its type as a number, and its settings with
        // the keys in another order. Neither difference may make it look like another alert.
        const known = { ...wanted, alertID: '8', type: AlertType.StocksPrices, values: '{"value":105,"field":"LAST"}' };
        surroundings.receive({ ...ANSWER, TKN: sent()[0]?.token, CONTENT: isThere ? [known] : [] });
        await vi.waitFor(() => {
          expect(sent().map(({ apm }) => apm?.['MTYPE'])).toEqual(['LIST', ...then]);
        });
        // Where the alert was found there is no second request, so this answer has no token and
        // must change nothing.
        surroundings.receive({ ...ANSWER, TKN: sent()[1]?.token, STC: -1, DSC: 'Too many' });
        // The list was fetched for comparison only. It mustn't show up among the store's active
        // alerts, even when it held one.
        expect([await second, store.getActiveAlertsList()]).toEqual([outcome, []]);
      },
    );

    it('at once or not at all: what waited for a line could be made twice', async () => {
      // Without a line the save is refused at once and no request is recorded, so nothing is left
      // over to be sent later.
      isConnected = false;
      expect(await kindOf(store.save(alert))).toBe('refused');
      expect(surroundings.requests).toEqual([]);
    });
  });

  it('asks again for the alerts on screen when one has changed', () => {
    store.requestAlertsList({ alertType: AlertTypeCode.News });
    surroundings.receive({ ...ANSWER, TKN: 'DLT', DELETE: [{ status: 200 }] });
    // Still the one request: the deletion asks for no new list while nobody subscribes to
    // $activeData.
    expect(surroundings.requests).toHaveLength(1);
    store.$activeData.subscribe();
    surroundings.receive({ ...ANSWER, TKN: 'DLT', DELETE: [{ status: 200 }] });
    // The repeated request equals the first in everything but its number, which is now 2.
    expect(sent()[1]).toEqual({ ...sent()[0], token: 'LIST~~2' });
  });

  it('has the lists on screen asked for again when a lost line is back', () => {
    TestBed.inject(AcceptedLogins).channels.next(Channels.PriceMeta);
    // Only the signal is expected: no active alerts have been asked for yet, so there is no
    // request to repeat.
    expect(states.slice(1)).toEqual([{ isDataLoaded: true, responseData: { isNewNotification: true } }]);
  });

  it('shows what can be read of a list of notifications', () => {
    TestBed.inject(ExchangeDataStore).getOrAddStock(['NSDQ', '1010']).setValues({ shortDesc: 'Bank' });
    const body = (symbol: object) => JSON.stringify([{ exchange: 'NSDQ', ...symbol }]);
    // Each entry has its own oddity: the first lacks the acknowledged flag and the third says "N",
    // and both count as new; the second has a body that can't be read; the third gives its symbol
    // as a number, and the last spells the key "Symbol".
    const CONTENT = [
      { notificationId: '1', notificationBody: body({ symbol: 'ACME' }), type: 'PRICE', created: 5 },
      { notificationId: '2', notificationBody: 'broken', type: 'PRICE' },
      { notificationId: '4', notificationBody: body({ symbol: 1010 }), type: 'NEWS', acknowledged: 'N', created: '4' },
      { notificationId: '3', notificationBody: body({ Symbol: 'ACME' }), type: 'NEWS', acknowledged: true },
    ];
    surroundings.receive({ ...ANSWER, TKN: 'NOTIFLIST~', CONTENT });
    const seen = store.getNotificationList(true);
    const fresh = store.getNotificationList();
    // The seen one is listed first because of the spread; the new ones keep the order in which
    // they came.
    expect([...seen, ...fresh].map(({ notificationId, alertObj }) => [notificationId, alertObj.shortDesc])).toEqual([
      ['3', 'Acme'],
      ['1', 'Acme'],
      ['4', 'Bank'],
    ]);
    expect(states.at(-1)).toMatchObject({ isDataLoaded: true, token: 'NOTIFLIST~' });
    // The one line is for notification 2, which is left out without taking the others with it.
    expect(surroundings.console.lines).toHaveLength(1);
  });

  it('keeps new notifications when an earlier request for seen ones is answered late', () => {
    const entry = (notificationId: string, acknowledged: boolean) => ({ notificationId, type: 'NEWS', acknowledged });
    surroundings.receive({ ...ANSWER, TKN: 'NOTIFLIST~', CONTENT: [entry('1', false)] });
    // This answer has seen entries alone. Its lack of new ones mustn't empty the list that the
    // first answer filled.
    surroundings.receive({ ...ANSWER, TKN: 'NOTIFLIST~true', CONTENT: [entry('2', true)] });
    expect(store.getNotificationList().map(({ notificationId }) => notificationId)).toEqual(['1']);
  });

  it('shows the list that was asked for last, and why there is none', () => {
    // Two requests in a row, numbered 1 and 2; the second makes the first out of date.
    for (const alertType of [AlertTypeCode.News, AlertTypeCode.StocksPrices]) {
      store.requestAlertsList({ isNotificationList: true, alertType });
    }
    surroundings.receive({ ...ANSWER, TKN: 'NOTIFLIST~~2', STC: -1, DSC: 'Closed' });
    // Comes after the answer to request 2 and belongs to request 1, so it may neither fill the
    // list nor announce a state.
    surroundings.receive({ ...ANSWER, TKN: 'NOTIFLIST~~1', CONTENT: [{ notificationId: '1', type: 'NEWS' }] });
    expect(states.slice(1)).toMatchObject([{ token: 'NOTIFLIST~', failure: { kind: 'refused', reason: 'Closed' } }]);
    expect(store.getNotificationList()).toEqual([]);
  });

  it('reports a notification that was opened, but no refusal', async () => {
    // Both are open when the answers come. These carry no number, so the success goes to 5 and the
    // refusal to 6.
    const opening = ['5', '6'].map(id => store.acknowledge(id));
    surroundings.receive({ ...ANSWER, TKN: 'NOTIFACK' });
    surroundings.receive({ ...ANSWER, TKN: 'NOTIFACK', STC: -1 });
    await Promise.all(opening);
    expect(states.slice(1).map(({ responseData }) => responseData)).toEqual([
      { isAcknowledgementSuccess: true, notoficationId: '5' },
    ]);
  });

  it('pops up a price that has been reached, with the newer value, and leaves out a broken push', () => {
    const push = { type: 'PRICE', exchangeCode: 'NSDQ', symbolCode: 'ACME', lastTriggeredTime: TRIGGERED };
    // Holds the newer value, 105.1, which has to win over the 104 in the alert's settings.
    const message = '[{"symbol":"ACME","realValue":105.1}]';
    const CONTENT = [
      { ...push, values: PRICE_VALUES, message: '[' },
      { ...push, values: PRICE_VALUES, message },
    ];
    // Names between bars are filled in and |NewLine| starts another line. A name that is repeated
    // within a line is filled in once: the second |Field| of the last line stays as it is.
    surroundings.localization.language = {
      ...surroundings.localization.language,
      PRICE_ALERT_NOTIFICATION_DATA:
        '|Symbol| |Field| |RecentValue||NewLine||Field| |Value| |Field||DateMonthHourMinute|',
      LAST: 'Last',
    };
    surroundings.receive({ ...ANSWER, TKN: 'NOTIF', PID: 'NSMGR', CONTENT });
    const data = [`${isolate('ACME')} Last 105.1`, 'Last 105 |Field|04 Jun 2025 14:05 GMT'];
    // The push with the broken message gives no pop-up, so one is left; its interval of -1 keeps
    // it open until the user closes it.
    expect(heard).toEqual([{ data, panelClass: 'snack-fail', interval: -1 }]);
    expect(states.at(-1)?.responseData).toEqual({ isNewNotification: true });
  });

  it('leaves out prices for who has switched off price alerts, and nothing else', () => {
    // The preference comes as text. The empty text set before each test leaves price alerts
    // switched on.
    muted = 'false';
    const symbol = { exchangeCode: 'NSDQ', symbolCode: 'ACME' };
    const price = { ...symbol, type: 'PRICE', values: PRICE_VALUES, message: '[{"symbol":"ACME","realValue":105.1}]' };
    const news = { ...symbol, type: 'NEWS', message: '[{"symbol":"ACME","title":"Acme is bought"}]' };
    surroundings.receive({ ...ANSWER, TKN: 'NOTIF', PID: 'NSMGR', CONTENT: [price, news] });
    expect(heard).toMatchObject([{ data: [expect.anything(), expect.stringContaining('Acme is bought')] }]);
  });
});

describe('buildAlertDisplayText', () => {
  const alert = (type: AlertType, values: string, universe = 'symbol') =>
    new AlertEntity('1', 'Acme', 'ACME', universe, true, type, values, 0, '', 0, 'NSDQ');

  beforeEach(() => {
    const surroundings = new PriceSurroundings();
    // Replaces the whole language, so only these texts exist. A field without a text, such as
    // VOLUME, comes out empty.
    surroundings.localization.language = {
      ACTIVE_ALERT_PRICE_DATA: '|Field| |Operator| |Value| |Period||NewLine||Symbol|: |Expiry| |Recurring|',
      LOW: 'Low',
      LESS_THAN_OR_EQUALS: '<=',
      DAILY: 'daily',
      PERIOD_2_MONTHS: 'two months',
      PORTFOLIO: 'Portfolio',
      ALERT_REPEATS: 'each time',
      TRADING_SIGNALS: 'Signals',
      TRIGGER: 'About',
      INTERVAL: 'Interval',
      ONE_WEEK: 'week',
      ALERT_TIMING: 'When the price',
      LEVEL_PASSED: 'passes',
      ALERT_CATEGORY: 'Category',
      ALL: 'All',
      EARNINGS: 'Earnings',
      PRICE_ALERT_NOTIFICATION_DATA: '|DateMonthHourMinute|',
      MY_WATCHLIST: 'قائمتي',
      EXPIRY_DATE: 'Expiry',
      TOUCHES_RESISTANCE: 'Touches',
      KEY_LEVEL_BREAKOUT: 'Breakout',
      ORD_SIDE_49: 'Buy',
      ALERT_ORDER_FILLED: '|Side| |Quantity| at |Price|',
    };
    TestBed.configureTestingModule({ providers: surroundings.providers });
    // The result isn't used: the store has to be constructed so that the static getInstance has
    // something to return instead of throwing.
    TestBed.inject(AlertsDataStore);
  });

  // An expiry of "?" reads as two months. A flag counts as true or as "true", while "false" as
  // text counts as not set. Settings that can't be read still give the first line.
  it.each([
    {
      shown: alert(AlertType.StocksPrices, '{"field":"LOW","value":9,"period":"DAILY","expiry":"?","recurring":true}'),
      lines: ['Low <= 9 daily', `${isolate('ACME')}: two months each time`],
    },
    {
      shown: alert(AlertType.TradingSignals, '{"isKeyLevelBreakout":true,"weeklyIntervalEnabled":"true"}'),
      lines: ['Signals: ACME', 'About: Breakout', 'Interval: week'],
    },
    {
      shown: alert(AlertType.SupportResistanceBreaking, '{"earlyTiming":"false","intervalsDaily":false}'),
      lines: ['ACME', 'When the price passes'],
    },
    { shown: alert(AlertType.News, '{"selectedCategory":"ALL"}'), lines: ['ACME', 'Category: All'] },
    { shown: alert(AlertType.Earnings, '{}'), lines: ['Earnings: ACME'] },
    { shown: alert(AlertType.Earnings, 'broken', 'portfolioList'), lines: ['Earnings: Portfolio'] },
    { shown: alert(AlertType.Earnings, '{"watchLists":["Mine"]}', 'watchlist'), lines: ['Earnings: Mine'] },
    { shown: undefined, lines: undefined },
  ])('gives $lines', ({ shown, lines }) => {
    expect(buildAlertDisplayText(shown)).toEqual(lines);
  });

  // Each row has one occurrence and the second line it leads to, undefined meaning that there is
  // none. A pattern may be named by the value under a number or under Chart_Type; a chart type
  // without a text of its own, such as "Wedge", is shown as it comes.
  it.each([
    [AlertType.Earnings, { date: '20260105' }, '05-01-2026'],
    [AlertType.News, { title: 'New plant' }, 'New plant'],
    [AlertType.Options, { expiryDate: '20260105' }, 'Expiry: 05-01-2026'],
    [AlertType.AnalystRating, { firm: '9', grade: '2' }, undefined],
    [AlertType.SupportResistanceBreaking, { early: true, sr: 1 }, 'Touches'],
    [AlertType.SupportResistanceBreaking, { sr: 1 }, undefined],
    [AlertType.TradingSignals, { patterns: { 0: 'Key_Level_Breakout', Other: '1' } }, 'Breakout'],
    [AlertType.TradingSignals, { patterns: { COMPLETED_CHART_PATTERNS: '1', Chart_Type: 'Wedge' } }, 'Wedge'],
    [AlertType.TradingTransactions, { side: '1', quantity: 1200, price: 2.5 }, 'Buy 1,200 at 2.5'],
  ])('says what has set off an alert of type %i', (type, occurrence, line) => {
    const notification = new AlertNotificationEntity('1', JSON.stringify([occurrence]), alert(type, '{}'), false, 0);
    expect(buildAlertDisplayText(null, notification)?.[1]).toBe(line);
  });

  // A currency is added to a price only: not to the value of an index, nor to a volume.
  it.each([
    ['LOW', { currency: 'USD' }, `Low <= ${isolate('9 USD')}`],
    ['LOW', { currency: 'USD', assetClass: AssetClassTypes.Index }, 'Low <= 9'],
    ['VOLUME', { currency: 'USD' }, ' <= 9'],
  ])('says what the value of %s counts where %o', (field, stock, start) => {
    TestBed.inject(ExchangeDataStore).getOrAddStock(['NSDQ', 'ACME']).setValues(stock);
    const [line] = buildAlertDisplayText(alert(AlertType.StocksPrices, JSON.stringify({ field, value: 9 }))) ?? [];
    // The settings name no period, which leaves a blank at the end. Only that end is trimmed,
    // since the blank in front of the VOLUME line is part of what is expected.
    expect(line?.trimEnd()).toBe(start);
  });

  it('names the list that a price alert watches, the first one in the language of the user', () => {
    const named = (name: string) => alert(AlertType.StocksPrices, JSON.stringify({ watchLists: [name] }), 'watchlist');
    // The second line of the template starts with |Symbol| and a colon, so the part before the
    // colon is the name of the list.
    const start = (shown: AlertEntity) => buildAlertDisplayText(shown)?.[1]?.split(':')[0];
    expect([start(named('Mine')), start(named('My watchlist'))]).toEqual(['Mine', 'قائمتي'].map(isolate));
  });

  it('takes the time of a notification from its alert where it has none', () => {
    const source = alert(AlertType.StocksPrices, JSON.stringify({ created: TRIGGERED }));
    // Has neither an occurrence nor a time of its own, so the time can only come from "created" in
    // the alert's settings.
    const notification = new AlertNotificationEntity('1', '[]', source, false, 0);
    expect(buildAlertDisplayText(null, notification)).toEqual(['04 Jun 2025 14:05 GMT']);
  });
});

it('knows the type of an alert by number and by code', () => {
  // The number leads to the member's name and from there to the code. "OPTIONS" is no member's
  // name, so it is returned as it came.
  expect([AlertType.Options, AlertTypeCode.Options].map(alertTypeCode)).toEqual(['OPTIONS', 'OPTIONS']);
  // The number of price alerts is 0, so a test for truth would miss it. Undefined becomes the text
  // "undefined", which matches nothing.
  expect([0, '0', 'PRICE', 1, undefined].map(isPriceAlert)).toEqual([true, true, true, false, false]);
});
