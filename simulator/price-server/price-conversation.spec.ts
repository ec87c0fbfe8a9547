/*
 * Tests the conversation that both price sockets have in common, using the meta socket: login by
 * token, session ids, the pulse and refusals. The lines call the conversation directly without a
 * network, so an answer can be checked as soon as the request returns. All tests share one world,
 * and each takes fresh tokens from it where it needs them.
 */
import { TestLine, TestWorld } from './testing/test-world';

const SARA = '700123';
const OMAR = '700124';

describe('price sockets', () => {
  const world = new TestWorld();
  afterAll(() => world.close());

  const connect = () => new TestLine(world.environment, '/meta');

  it('let in whoever brings the price token of a live session', () => {
    const { priceToken, session } = world.logIn(SARA);
    const line = connect();
    const answer = line.logIn(priceToken, { 19: SARA });
    expect(answer).toMatchObject({ MT: 1, STS: 1, EXCHANGES: { GLF: { PRMS: '1,2' }, SND: { PRMS: '0,0' } } });
    // Ending the session reaches the open line through the listener that its conversation
    // registered.
    world.environment.access.sessions.end(session, 'over');
    expect(line.closeCode).toBe(4401);
    // The token dies with its session, so a new line cannot use it either.
    expect(connect().logIn(priceToken)).toMatchObject({ STS: 0 });
  });

  it('give a returning client its former session id, and nobody else', () => {
    const first = connect().logIn(world.logIn(SARA).priceToken);
    const id = first['22'];
    // Each `logIn` opens another trade session, so the former id is tied to the user and not to
    // the session.
    expect(connect().logIn(world.logIn(SARA).priceToken, { 22: id })['22']).toBe(id);
    expect(connect().logIn(world.logIn(OMAR).priceToken, { 22: id })['22']).not.toBe(id);
  });

  it.each([
    ['a token of another user', () => ({ 134: world.logIn(OMAR).priceToken, 19: SARA })],
    ['no token', () => ({ 134: '' })],
    ['an invented token', () => ({ 134: 'PT-1' })],
  ])('refuse %s', (_name, login) => {
    // `toEqual` also makes sure that no session id or welcome data slips into a refusal.
    expect(connect().ask({ MT: 1, 9: '1', ...login() })).toEqual({ MT: 1, STS: 0, RSN: 'Unknown or expired token' });
  });

  it('answer the pulse before a login and close on anything else', () => {
    const line = connect();
    expect(line.ask('{"MT":0}')).toEqual({ MT: 0 });
    expect(line.closeCode).toBeUndefined();
    line.ask({ MT: 40, SYM: 'NSDQ~ACME' });
    expect(line.closeCode).toBe(4401);
    // The one text is the pulse: a request before the login closes the line without an answer.
    expect(line.texts).toHaveLength(1);
  });

  it.each([
    ['{"MT":40,', { STC: -1 }],
    ['[]', { STC: -1 }],
    ['{"MT":777,"TKN":"x"}', { MT: 777, TKN: 'x', STC: -1 }],
    ['{"MT":40,"TKN":"x","SYM":7}', { MT: 40, TKN: 'x', STC: -1 }],
    ['{"MT":40,"TKN":"x","SYM":"NSDQ~NOBODY"}', { MT: 40, TKN: 'x', STC: -119 }],
    ['{"MT":45,"TKN":"x","APM":{"FNC":"_price >"}}', { MT: 45, TKN: 'x', STC: -1 }],
    ['{"MT":99,"TKN":"x","TYP":3}', { MT: 99, TYP: 3, STC: -119 }],
    ['{"MT":61,"PRM":"KEY","APM":{"WEB":5}}', { MT: 61, STC: -1 }],
  ])('answer %s and stay open', (text, expected) => {
    // Already logged in and emptied of the login answer, so `ask` gives the answer to this text.
    const line = world.connect('/meta');
    expect(line.ask(text)).toMatchObject(expected);
    expect(line.closeCode).toBeUndefined();
  });
});
