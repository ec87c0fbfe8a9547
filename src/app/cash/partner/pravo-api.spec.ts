import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CacheParameters } from '@app/core/cache/cache-request';
import { CacheService } from '@app/core/cache/cache.service';
import { ConfigService } from '@app/core/configuration/config.service';
import { DialogMessage } from '@app/core/dialogs/dialog-message';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { DeviceCipher } from '@app/core/formatting/device-cipher';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CONSOLE, FETCH, LOCATION } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { SessionEndService } from '@app/core/events/session-end.service';
import { OutcomeMessages } from '@app/stores/trading/submission/outcome-messages';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { UserState } from '@auth/user-state';
import { CashAccounts } from '../form/cash-accounts';
import { PravoTradeKind } from './partner-transfer';
import { PravoApiService } from './pravo-api.service';

const { PravoCustomerId, PravoDisbursementId, PravoWithdrawId, PravoWithdrawSelectedPortfolio } = Preferences;
const ORDER = { customerId: 'cus-9', amount: 25, portfolio: 'S1' };
/**
 * The locale stands in the middle of the query, so that swapping it for ar must leave the
 * parameters on both sides as they are.
 */
const PAGE = 'https://partner.example/confirm?id=t-1&locale=en&x=1';

/** The partner's states of a transfer, then those of the brokerage. */
const states = (partner: string, brokerage = 'created') => ({
  id: 't-1',
  pravo_state: partner,
  oms_state: brokerage,
  amount: 25,
});

describe('PravoApiService', () => {
  let preferences: Map<string, string | null>;
  let isSaved: boolean;
  /** What the partner says, one after the other; the last one again and again. Null: he fails. */
  let answers: unknown[];
  let requests: (readonly [endpoint: string, body: Record<string, unknown>])[];
  let messages: string[];
  let visited: string[];
  let service: PravoApiService;
  /** What the device keeps. */
  let device: Map<string, unknown>;
  let questions: string[];
  let isWanted: boolean;

  // Within one test a second call gets the same service back, with all it remembers, and only
  // replaces the answers.
  function open(...given: unknown[]): PravoApiService {
    answers = given;
    service = TestBed.inject(PravoApiService);
    return service;
  }

  // The async variant lets promises settle between timers. That is needed because each question is
  // followed by a pause that starts only once its answer has been read.
  const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
  const asked = () => requests.map(([endpoint]) => endpoint);

  beforeEach(() => {
    vi.useFakeTimers();
    [preferences, isSaved, requests, messages, visited] = [new Map(), true, [], [], []];
    [device, questions, isWanted] = [new Map(), [], true];
    const fetch = (address: string, { body }: { body: string }) => {
      requests.push([address.replace('https://partner.example/api/', ''), JSON.parse(body) as never]);
      // The last answer is never taken off, so polling can go on for any length of time. With two
      // answers, the first request gets the first one and every later request the second.
      const answer = answers.length > 1 ? answers.shift() : answers[0];
      // A null answer becomes a response with status 500, which is how the partner fails here.
      return Promise.resolve(new Response(JSON.stringify(answer), { status: answer ? 200 : 500 }));
    };
    const url = 'https://partner.example/api/';
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: FETCH, useValue: fetch },
        {
          provide: CacheService,
          useValue: {
            // Map.set returns the map, which then holds at least one entry, so this resolves with
            // true, as for a successful write.
            put: ({ token, data }: CacheParameters) => Promise.resolve(device.set(token, data).size > 0),
            find: ({ token }: CacheParameters) => Promise.resolve(device.get(token) ?? null),
            remove: ({ token }: CacheParameters) => Promise.resolve(void device.delete(token)),
          },
        },
        {
          provide: DialogRenderService,
          useValue: {
            // The push is there to record the question; its result is above zero, so the answer is
            // just isWanted.
            ask: ({ content }: DialogMessage) => Promise.resolve(questions.push(String(content)) > 0 && isWanted),
          },
        },
        {
          provide: DeviceCipher,
          useValue: {
            // Base64 stands in for encryption: it is reversible, yet the plain address can no
            // longer be found in what is stored.
            encrypt: (text: string) => Promise.resolve(btoa(text)),
            decrypt: (text: string) => Promise.resolve(atob(text)),
          },
        },
        { provide: LOCATION, useValue: { assign: (address: string) => visited.push(address) } },
        {
          provide: LocalizationService,
          useValue: { language: new Proxy({}, { get: (_, key) => `${String(key)} |AMOUNT|` }) },
        },
        {
          provide: ConfigService,
          useValue: { connectedEnv: 'DEV', getStringConfigVal: () => Promise.resolve({ url }) },
        },
        { provide: CashAccounts, useValue: { write: (amount: number, currency: string) => `${amount} ${currency}` } },
        {
          provide: TradeUserDataStore,
          useValue: {
            userEntity: { portfolioMap: new Map([['S1', { cashAccountCurrency: 'KWD' }]]), portfolioText: String },
          },
        },
        {
          provide: OutcomeMessages,
          useValue: {
            // Texts that were given an amount read like "PARTNER_PAYS_OUT 25 KWD snack-info". In
            // the others the placeholder is still there and is cut out, which leaves
            // "PARTNER_HAS_PAID snack-info". The two invisible characters that isolate text
            // direction go as well, so that plain strings can be compared.
            tell: (_subject: string, text: string, sign: string) =>
              messages.push(`${text.replace(' |AMOUNT|', '').replace(/[\u2068\u2069]/g, '')} ${sign}`),
          },
        },
        {
          provide: PreferenceService,
          useValue: {
            revision: signal(0),
            // A key cleared to null reads as an empty string, like one that was never set; the
            // service takes both to mean that no transfer is under way.
            getPrefAsString: (key: string) => preferences.get(key) ?? '',
            setStringPref: (key: string, value: string | null) => preferences.set(key, value),
            savePreferences: () => undefined,
            saveNow: () => Promise.resolve(isSaved),
          },
        },
      ],
    });
    // This is one instance for the whole program, not one from the TestBed, so its values are set
    // anew for each test. They come back in the body of the setupSession request.
    const userState = UserState.getInstance();
    userState.setTadeValues({ userId: '700123' });
    userState.customisation = 'CVP.DEMO.QVD';
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  // An address without a locale is used unchanged, and one with the javascript scheme counts as no
  // address at all.
  it.each([
    [{ url: 'https://partner.example/link?session=ps-1&locale=en&x=1' }, 'session=ps-1&locale=ar&x=1'],
    [{ url: 'https://partner.example/link' }, 'link'],
    [null, undefined],
    [{ url: 'javascript:alert(1)' }, undefined],
  ])('leaves for the page that links the accounts, or says that it can’t: %j', async (answer, address) => {
    await open(answer).initiateSetupSession();
    expect(requests).toEqual([
      ['setupSession', { customer_number: '700123', customization: 'CVP.DEMO.QVD', connecting_env: 'DEV' }],
    ]);
    expect(visited).toEqual(address ? [expect.stringMatching(address)] : []);
    expect(messages).toEqual(address ? [] : ['PRAVO_SESSION_FAILURE snack-fail']);
  });

  it.each([
    [{ state: 'SUCCEEDED', customer_id: 'cus-9' }, 'PRAVO_SESSION_SUCCESS snack-success'],
    [{ state: 'SUCCEEDED' }, 'PRAVO_SESSION_FAILURE snack-fail'],
    [{ state: 'expired' }, 'PRAVO_SESSION_EXPIRED snack-fail'],
    [{ state: 'failed' }, 'PRAVO_SESSION_FAILURE snack-fail'],
    [null, 'PRAVO_SESSION_FAILURE snack-fail'],
    [{ state: 'processing' }, undefined],
  ])('ends the linking after %j', async (answer, text) => {
    // The linking has to be begun here first, or the service would refuse to end it and not even
    // ask the partner.
    await open({ url: PAGE }).initiateSetupSession();
    answers = [answer];
    await service.getAndSaveCustomerId('ps-1');
    expect(messages).toEqual(text ? [text] : []);
    // Success without a customer number counts as failure, and a state that is still open stores
    // nothing and says nothing.
    expect(preferences.get(PravoCustomerId)).toBe(text?.includes('SUCCESS') ? 'cus-9' : undefined);
  });

  it('links nothing by an address that the customer has not asked for here, lately and once', async () => {
    const come = async () => {
      answers = [{ state: 'succeeded', customer_id: 'stranger' }];
      await service.getAndSaveCustomerId('ps-1');
    };
    open();
    await come();
    await open({ url: PAGE }).initiateSetupSession();
    // After an hour the note that a linking was begun no longer counts.
    await pass(3600);
    await come();
    // Only the beginning reached the partner: both returns were turned down before any question,
    // and no preference was written.
    expect([asked(), preferences.size]).toEqual([['setupSession'], 0]);
    expect(messages).toEqual(['PARTNER_LINK_NOT_BEGUN snack-fail', 'PARTNER_LINK_NOT_BEGUN snack-fail']);
  });

  it('puts another account in the place of the linked one only when the customer wants it', async () => {
    preferences.set(PravoCustomerId, 'cus-9');
    // The refusal comes first, so cus-9 is still linked in the second round and the question has
    // to be asked again.
    for (const [wanted, linked] of [
      [false, 'cus-9'],
      [true, 'cus-10'],
    ] as const) {
      isWanted = wanted;
      await open({ url: PAGE }).initiateSetupSession();
      answers = [{ state: 'succeeded', customer_id: 'cus-10' }];
      await service.getAndSaveCustomerId('ps-1');
      expect(preferences.get(PravoCustomerId)).toBe(linked);
    }
    expect(questions).toHaveLength(2);
  });

  it('leaves for the page of a deposit only when that will be found again', async () => {
    await open({ ...states('created'), redirect_url: PAGE }).collect(ORDER);
    expect(requests[0]?.[1]).toMatchObject({ amount: 25, customer_id: 'cus-9' });
    expect(requests[0]?.[1]['reference_number']).toMatch(/^pravo_wd_\w+$/);
    expect([preferences.get(PravoWithdrawId), preferences.get(PravoWithdrawSelectedPortfolio)]).toEqual(['t-1', 'S1']);
    expect(visited).toEqual([PAGE.replace('=en', '=ar')]);
    // The stored id blocks a second deposit before the partner is asked, hence still one request.
    await service.collect(ORDER); // from another window
    expect([requests.length, messages]).toEqual([1, ['PRAVO_DEPOSIT_UNAVAILABLE snack-fail']]);
    service.clearPravoTradeFromPref(PravoTradeKind.Withdraw);
    // From here on saving fails. The deposit exists with the partner, but the customer isn't sent
    // to confirm it, and its id is removed again.
    isSaved = false;
    await service.collect(ORDER);
    expect([service.isUnderWay(PravoTradeKind.Withdraw), visited.length]).toEqual([false, 1]);
    expect(messages.at(-1)).toBe('PRAVO_TRANSACTION_FAILED snack-fail');
  });

  it('leads back to the page of a deposit as long as it is still to be confirmed', async () => {
    await open({ ...states('created'), redirect_url: PAGE }).collect(ORDER);
    expect([...preferences.values()].join()).not.toContain('partner.example');
    answers = [states('created')];
    service.followStoredTransfers();
    await pass(1);
    service.confirmDeposit();
    answers = [states('processing')];
    // The first question was answered with an unconfirmed state, and the next follows after five
    // seconds. From then on the deposit counts as confirmed, so the second confirmDeposit leads
    // nowhere and two visits remain: the first from collect, the other from the earlier
    // confirmDeposit.
    await pass(5);
    service.confirmDeposit();
    expect(visited).toEqual([PAGE.replace('=en', '=ar'), PAGE.replace('=en', '=ar')]);
  });

  it('says that a deposit may have been made where no answer came, and soon tries again under its reference', async () => {
    await open(null).collect(ORDER);
    expect([messages, preferences.size]).toEqual([['PARTNER_DEPOSIT_UNKNOWN 25 KWD snack-warning'], 0]);
    // Another amount makes another deposit, so it gets its own reference although the first is
    // still unanswered.
    await service.collect({ ...ORDER, amount: 30 });
    answers = [states('succeeded', 'succeeded')];
    await service.collect(ORDER);
    service.clearPravoTradeFromPref(PravoTradeKind.Withdraw);
    await service.collect(ORDER);
    // Exactly five minutes is no longer recent, so the unanswered deposit of 30 gets a new
    // reference.
    await pass(300);
    await service.collect({ ...ORDER, amount: 30 });
    const references = requests.flatMap(([, body]) => body['reference_number'] ?? []);
    // Each reference is replaced by the place where it first occurs. The third try repeats the
    // first, which gives 0; the fourth is new, because an answer had ended the earlier attempt;
    // the fifth is new, because its former attempt was too old.
    expect(references.map(reference => references.indexOf(reference))).toEqual([0, 1, 0, 3, 4]);
  });

  it.each([states('created'), states('failed')])('says that no deposit has begun after %j', async answer => {
    await open(answer).collect(ORDER);
    expect([visited, messages, preferences.size]).toEqual([[], ['PRAVO_SERVER_ERROR snack-fail'], 0]);
  });

  it('follows a deposit that needs no confirmation', async () => {
    expect(await open(states('processing'), states('succeeded', 'succeeded')).collect(ORDER)).toBe(true);
    expect(service.isUnderWay(PravoTradeKind.Withdraw)).toBe(true);
    await pass(1);
    expect([asked(), visited]).toEqual([['collection', 'getCollection'], []]);
    expect(messages).toEqual(['PRAVO_OMS_TRANSFER 25 KWD snack-success']);
  });

  it('makes room for the next deposit once the partner has paid, though nobody says that it is booked', async () => {
    preferences.set(PravoWithdrawId, 't-1').set(PravoWithdrawSelectedPortfolio, 'S1');
    open(states('succeeded', 'unheard of')).followStoredTransfers();
    // Questions go on every five seconds, but the customer hears nothing while the brokerage is
    // booking. The patience ends at 300 seconds, between this check and the next at 320.
    await pass(290);
    expect([messages, service.isUnderWay(PravoTradeKind.Withdraw)]).toEqual([[], true]);
    await pass(30);
    expect(messages).toEqual(['PARTNER_HAS_PAID snack-info']);
    expect(service.isUnderWay(PravoTradeKind.Withdraw)).toBe(false);
  });

  // The number is how often the partner is asked within a minute. An unconfirmed deposit is asked
  // about at 0, 5 and 10 seconds; at ten the customer is told and the questions stop, but the
  // deposit stays stored.
  it.each([
    ['is credited late', [states('Processing'), states('succeeded', 'processing')], 3, 'PRAVO_OMS_TRANSFER', true],
    ['is refused by the brokerage', [states('succeeded', 'failed')], 1, 'PRAVO_OMS_FAILED', true],
    ['has expired', [states('EXPIRED')], 1, 'PRAVO_OMS_FAILED', true],
    ['is not confirmed', [states('created')], 3, 'PARTNER_DEPOSIT_UNCONFIRMED', false],
  ])('follows a deposit that %s', async (_case, given, times, text, isForgotten) => {
    preferences.set(PravoWithdrawId, 't-1').set(PravoWithdrawSelectedPortfolio, 'S1');
    open(...given, ...(text === 'PRAVO_OMS_TRANSFER' ? [states('succeeded', 'succeeded')] : []));
    service.followStoredTransfers();
    // The second call joins the questions already running for this id; otherwise the counts below
    // would double.
    service.followStoredTransfers(); // the window opens meanwhile
    await pass(60);
    expect(asked()).toEqual(Array.from({ length: times }, () => 'getCollection'));
    expect(requests[0]?.[1]).toMatchObject({ id: 't-1', security_account_number: 'S1' });
    expect(messages).toEqual([expect.stringMatching(`^${text} `)]);
    expect(service.isUnderWay(PravoTradeKind.Withdraw)).toBe(!isForgotten);
  });

  it('asks about a deposit until its end, also when answers are lost, and says once why it takes long', async () => {
    preferences.set(PravoWithdrawId, 't-1').set(PravoWithdrawSelectedPortfolio, 'S1');
    open(null, states('strange'), states('pending')).followStoredTransfers();
    // The lost answer is told at once and the slowness once ten seconds have passed. Each is told
    // a single time, though the questions go on every 15 seconds.
    await pass(300);
    expect(messages).toEqual(['PRAVO_POLL_ERROR snack-fail', 'PRAVO_WITHDRAW_TIMEOUT 25 KWD snack-warning']);
    // The answer lost at 315 seconds brings no new message, since that reason was told before; the
    // one at 330 ends the transfer.
    answers = [null, states('succeeded', 'succeeded')];
    await pass(30);
    expect(messages.slice(2)).toEqual(['PRAVO_OMS_TRANSFER 25 KWD snack-success']);
    expect(service.isUnderWay(PravoTradeKind.Withdraw)).toBe(false);
  });

  it('has a withdrawal paid out once, and tells when it goes on by itself', async () => {
    // The partner may give the id as a number; it is asked about and stored as the string 7.
    const numbered = (partner: string) => ({ ...states(partner), id: 7 });
    const isDone = open(numbered('strange'), numbered('processing')).payOut(ORDER, 'R7');
    await pass(4);
    expect(asked()).toEqual(['disbursement', 'getDisbursement']);
    expect(requests.map(([, body]) => body['reference_number'] ?? body['id'])).toEqual(['R7', '7']);
    // Now 21 seconds have passed, one more than payOut waits. It resolves, but the transfer stays
    // stored and is still asked about, so the question at 25 seconds finds the success.
    await pass(17);
    await isDone;
    expect([messages, preferences.get(PravoDisbursementId)]).toEqual([
      ['PARTNER_PAYS_OUT 25 KWD snack-info', 'PRAVO_DEPOSIT_PROCESSING 25 KWD snack-info'],
      '7',
    ]);
    answers = [numbered('succeeded')];
    await pass(5);
    expect([messages[2], preferences.get(PravoDisbursementId)]).toEqual([
      'OMS_PRAVO_TRANSFER 25 KWD snack-success',
      null,
    ]);
  });

  it.each([
    ['the partner never confirms', 'R7', 1],
    ['the brokerage has given no reference', undefined, 0],
  ])(
    'says that a withdrawal is not confirmed where %s, and asks for no second one',
    async (_case, reference, times) => {
      // Without a reference the partner isn't asked at all; with one he is asked once, and a lost
      // answer isn't followed by another try.
      void open(null).payOut(ORDER, reference);
      await pass(60);
      expect(asked()).toHaveLength(times);
      expect(messages.at(-1)).toBe('PARTNER_OUTCOME_UNKNOWN 25 KWD snack-warning');
    },
  );

  it('asks and tells nothing for a customer who has left', async () => {
    preferences.set(PravoDisbursementId, 't-1');
    open(states('processing')).followStoredTransfers();
    await pass(1);
    // This payout joins the transfer already being followed, so both a pause between questions and
    // the 20 seconds of patience are running when the session ends.
    void service.payOut(ORDER, 'R7');
    await pass(1);
    const { length } = requests;
    messages.splice(0);
    await TestBed.inject(SessionEndService).endSession();
    await pass(60);
    expect([requests.length, messages]).toEqual([length, []]);
    // The id is still in the preferences, so this holds only because the end of the session
    // cleared the last known status.
    expect(service.statusOf(PravoTradeKind.Deposit)).toBeUndefined();
  });
});
