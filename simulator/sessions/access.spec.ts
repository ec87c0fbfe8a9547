/*
 * Tests the parts that `createAccess` wires together, through logins, password changes, the
 * trading password and sessions. Each test builds its own set with `setUp`, so failures, codes and
 * changed passwords don't leak from one to the next. Time stands still until a test advances the
 * virtual clock, which makes limits testable to the exact second. The passwords are hashed up
 * front, in the form in which a client sends them.
 */
import { VirtualClock } from '../clock/virtual-clock';
import { createAccess } from './access';
import { clientHash } from './credentials';

const START = Date.UTC(2025, 5, 4, 7);
const loginPassword = clientHash('Demo1234', 'ABCDEFGH');
const tradingPassword = clientHash('Trade1234', 'ABCDEFGH');
const newPassword = clientHash('Fresh1234', 'ABCDEFGH');

function setUp() {
  const clock = new VirtualClock(START);
  const access = createAccess(clock, 'live', () => undefined);
  const login = (loginName: string, password = loginPassword) =>
    access.logins.login({ loginName, loginPassword: password, isPasswordHashed: 1 });
  // Notes are kept in the order of sending, so the last one is the newest; a test has to read it
  // before the next note goes out.
  const lastNote = (userId: string) => access.outbox.list(userId).at(-1)?.text;
  return { clock, login, lastNote, ...access };
}

describe('logins', () => {
  it.each([
    ['sara', 1],
    ['locked', 0],
    ['first', 2],
    ['otp', 3],
    ['expired', 4],
    ['ended', 5],
    ['nocode', 6],
    ['pwexpired', 7],
    ['resetlogin', 8],
    ['resettrade', 9],
    ['full', 14],
    ['down', 15],
    ['twofactor', 1001],
    ['activate', 1002],
  ])('end for "%s" with %i', (name, status) => {
    const result = setUp().login(name);
    expect(result?.status).toBe(status);
    // A session comes only with status 1; the other outcomes must not hand one out, even though
    // the password was right.
    expect(result?.session !== undefined).toBe(status === 1);
  });

  it('get no answer for the silent user', () => {
    expect(setUp().login('silent')).toBeUndefined();
  });

  it('tell a wrong password and an unknown name alike', () => {
    const { login } = setUp();
    // Compares whole answers, not just the status, because a different reason would already tell
    // which names exist.
    expect(login('sara', newPassword)).toEqual(login('nobody'));
  });

  it('are locked for a minute after five wrong passwords, also for the right one', () => {
    const { clock, login } = setUp();
    // The fifth failure reaches the limit, so the right password is then refused without being
    // looked at. The count is kept per name, which is why the other user still gets in.
    for (let count = 0; count < 5; count++) login('sara', newPassword);
    expect(login('sara')?.status).toBe(0);
    expect(login('omar')?.status).toBe(1);
    // The lock ends at exactly 60 seconds, not one tick later.
    clock.advance(60_000);
    expect(login('sara')?.status).toBe(1);
  });

  it('succeed for the full server once the waiting time is over', () => {
    const { clock, login } = setUp();
    expect(login('full')).toMatchObject({ status: 14, retryTime: 5 });
    // The try after 4 seconds must not start the wait anew. If it did, the wait would end at 9
    // seconds and the login at 5 seconds would fail.
    clock.advance(4000);
    expect(login('full')?.status).toBe(14);
    clock.advance(1000);
    expect(login('full')?.status).toBe(1);
  });

  it('take a code within three minutes and three tries, once', () => {
    const { clock, login, logins } = setUp();
    const first = login('otp')?.otpId;
    // The wrong code costs one of three tries and the right one still counts on the second. After
    // that the code is gone, so the same digits fail.
    expect(logins.confirm(first, '000000').status).toBe(0);
    expect(logins.confirm(first, '123456').status).toBe(1);
    expect(logins.confirm(first, '123456').status).toBe(0);

    const guessed = login('otp')?.otpId;
    // Three wrong tries use the code up, and the right digits come too late.
    for (let count = 0; count < 3; count++) logins.confirm(guessed, '000000');
    expect(logins.confirm(guessed, '123456').status).toBe(0);

    const late = login('twofactor')?.otpId;
    // Three minutes to the millisecond: a code whose end equals the current time is already void.
    clock.advance(180_000);
    expect(logins.confirm(late, '123456').status).toBe(0);
  });

  it('accept a partner identity only when it was registered, and once', () => {
    const { logins, partners } = setUp();
    expect(logins.login({ civilID: '287010112345' })?.status).toBe(0);
    partners.registerCivilId('287010112345', '700123');
    expect(logins.login({ civilID: '287010112345' })).toMatchObject({ status: 1, userId: '700123' });
    // The first login used the identity up, so it has to be registered again before it opens
    // another.
    expect(logins.login({ civilID: '287010112345' })?.status).toBe(0);
    const ssoToken = partners.issueToken('700124');
    expect(logins.login({ ssoToken })).toMatchObject({ status: 1, userId: '700124' });
  });
});

describe('passwords', () => {
  const sent = (text: string) => ({ text, isHashed: true });
  const change = (old: string) => ({ old: sent(old), new: sent(newPassword) });

  it('settle the outcome of a user who had to change them', () => {
    const { login, passwords } = setUp();
    expect(passwords.change('pwexpired', new Map([['login', change(loginPassword)]])).done).toBe(true);
    // The old password fails with 0, while the new one gives 1 instead of 7, because the change
    // also cleared the outcome.
    expect(login('pwexpired')?.status).toBe(0);
    expect(login('pwexpired', newPassword)?.status).toBe(1);
  });

  it('change together or not at all', () => {
    const { login, passwords } = setUp();
    // The entry for trading carries the login password as its old one. The first check passes and
    // the second fails, and the login below shows that the first password was not written either.
    const both = new Map([
      ['login', change(loginPassword)],
      ['trading', change(loginPassword)],
    ] as const);
    expect(passwords.change('sara', both).done).toBe(false);
    expect(login('sara')?.status).toBe(1);
  });

  it.each([
    ['the same again', sent(loginPassword)],
    ['an empty one', sent(clientHash('', 'ABCDEFGH'))],
    ['what is no hash', sent('Fresh1234')],
    ['a simple one', { text: 'fresh', isHashed: false }],
  ])('refuse %s', (_what, newOne) => {
    const { passwords } = setUp();
    // The old password is the right one, in the same form as the new one, so that the refusal is
    // due to the new one alone.
    const old = newOne.isHashed ? sent(loginPassword) : { text: 'Demo1234', isHashed: false };
    expect(passwords.change('sara', new Map([['login', { old, new: newOne }]])).done).toBe(false);
  });

  it('survive a restart', () => {
    const { passwords, users } = setUp();
    passwords.change('sara', new Map([['login', change(loginPassword)]]));
    const restarted = setUp();
    // Goes through JSON text as a saved state would, so anything in the snapshot that JSON can't
    // carry would be lost here.
    restarted.users.restore(JSON.parse(JSON.stringify(users.snapshot())));
    expect(restarted.login('sara', newPassword)?.status).toBe(1);
  });

  it('are replaced by mail after a code', () => {
    const { help, lastNote, login } = setUp();
    const otpId = help.askForCode('sara', undefined);
    expect(help.resetPassword(otpId, lastNote('700123'))).toBe(true);
    // The newest note is now the new password, no longer the code. Logging in with it gives 8,
    // since the reset obliges the user to choose his own.
    const mailed = clientHash(lastNote('700123') ?? '', 'ABCDEFGH');
    expect(login('sara', mailed)?.status).toBe(8);
  });

  it('activate an account by the code that its login sent', () => {
    const { help, login } = setUp();
    // This login is what sends the activation code; without it there would be nothing to check the
    // digits against.
    login('activate');
    expect(help.activate('activate', '000000')).toBe(false);
    expect(help.activate('activate', '123456')).toBe(true);
    expect(login('activate')?.status).toBe(1);
  });
});

describe('the trading password', () => {
  const [never, once, always] = [1, 2, 3];

  it.each([
    [never, [true, true, true]],
    [once, [false, true, true]],
    [always, [false, true, false]],
  ])('is asked for as mode %i says', (mode, expected) => {
    const { sessions, tradingPassword: gate } = setUp();
    const session = sessions.open('700123');
    // One session gets a request without the password, one with it and one without again. The last
    // tells the modes apart: mode 2 remembers the password, mode 3 wants it each time.
    const requests = [{}, { tradingPassword, isPasswordHashed: 1 }, {}];
    expect(requests.map(data => gate.admits(session, mode, data))).toEqual(expected);
  });
});

describe('sessions', () => {
  it('end five minutes after their line broke, with every key', () => {
    const { clock, sessions } = setUp();
    const session = sessions.open('700123');
    const keys = [sessions.issueSessionId(session), sessions.issueTokens(session, 900).accessToken];
    const priceToken = sessions.issuePriceToken(session);
    // The five minutes count from here: at 299 seconds the keys still work, at 300 none does.
    sessions.awaitLine(session);
    clock.advance(299_000);
    expect(keys.map(key => sessions.bearer(key))).toEqual([session, session]);
    clock.advance(1000);
    expect([...keys.map(key => sessions.bearer(key)), sessions.priceToken(priceToken)]).toEqual([
      undefined,
      undefined,
      undefined,
    ]);
  });

  it('renew tokens, and again for a client whose answer got lost', () => {
    const { clock, sessions } = setUp();
    const session = sessions.open('700128');
    const first = sessions.issueTokens(session, 60);
    // The access token lives 60 seconds and is void at that very moment, while the refresh token
    // issued with it still works.
    clock.advance(60_000);
    expect(sessions.accessToken(first.accessToken)).toBeUndefined();
    const second = sessions.renewTokens(first.refreshToken);
    expect(sessions.accessToken(second?.accessToken ?? '')).toBe(session);
    // The first refresh token is accepted a second time although it was already exchanged; another
    // 60 seconds later only its successor is.
    expect(sessions.renewTokens(first.refreshToken)).toBeDefined();
    clock.advance(60_000);
    expect(sessions.renewTokens(first.refreshToken)).toBeUndefined();
    expect(sessions.renewTokens(second?.refreshToken ?? '')).toBeDefined();
  });
});
