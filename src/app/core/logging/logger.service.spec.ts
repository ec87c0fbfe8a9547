/*
 * Sends entries through the real logger and log server, with console, fetch and timers replaced,
 * and looks at what reaches the console and the request bodies. The fake fetch notes each body and
 * then fails, so dropping a batch is covered as well. Timers must run before the bodies are read,
 * as the server collects entries for a while first.
 */
import { TestBed } from '@angular/core/testing';
import { CONSOLE, FETCH } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { LoggerService } from './logger.service';

describe('LoggerService', () => {
  const bodies: string[] = [];
  const console = fakeConsole();
  let logger: LoggerService;

  beforeEach(() => {
    vi.useFakeTimers();
    bodies.length = 0;
    const fetch = (_: string, init: RequestInit) => {
      bodies.push(init.body as string);
      return Promise.reject(new Error('unreachable'));
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: console },
        { provide: FETCH, useValue: fetch },
      ],
    });
    logger = TestBed.inject(LoggerService);
  });

  afterEach(() => vi.useRealTimers());

  it('sends nothing before the configuration says so', () => {
    logger.logInfo('App will Logout', 'AuthService');
    vi.runAllTimers();
    expect(bodies).toEqual([]);
    expect(console.lines).toContain('[AuthService] App will Logout');
  });

  it('sends entries in one batch, without secrets, and drops it when the server is away', () => {
    logger.loggerURL = '/log';
    logger.serverLogEnabled = true;
    // SESN_ID and accessToken are dropped by name while the data is turned into text.
    logger.logError('Login failed', 'AuthService', { SESN_ID: 'S-1', accessToken: 'T-2', status: 3 });
    logger.logInfo('App will Logout', 'AuthService');
    vi.runAllTimers();
    expect(bodies).toHaveLength(1);
    expect(bodies[0]).toContain('App will Logout');
    expect(bodies[0] + console.lines.join()).not.toMatch(/S-1|T-2/);
  });

  it.each([
    ['a damaged message', { start: '{"HED":{"MSG_GRP":6,"SESN_ID":"S-81F2"x,"CL_REQ_ID":"k3f"' }],
    ['a message that was cut', { start: '{"MSG_GRP":6,"CL_REQ_ID":"k3f","PRC_SESN_TKN":"S-81' }],
    ['a message within a message', { text: JSON.stringify({ id: 'k3f', response: '{"SESN_ID":"S-81F2"}' }) }],
    ['an address', new Error('No answer: /images?id=k3f&sessionId=S-81F2&size=2')],
    ['a header', 'k3f refused, Authorization: Bearer S-81F2'],
    ['the browser itself', unreadable('{"id":"k3f","SESN_ID":"S-81F2"x}')],
  ])('masks the secrets in %s', (_, data) => {
    logger.loggerURL = '/log';
    logger.serverLogEnabled = true;
    // The fake console is shared by the tests, so lines from earlier ones must go.
    console.lines.length = 0;
    logger.logError('Unreadable', 'Parser', data);
    // The same secret once more as the message, which takes another way: it is masked as plain
    // text, not field by field.
    logger.logError(data instanceof Error ? data.message : JSON.stringify(data), 'Parser');
    vi.runAllTimers();
    expect(bodies.join() + console.lines.join()).not.toContain('S-81');
    // The id beside the secret has to survive, or masking would eat too much. A SyntaxError is
    // left out: its quoted text goes as a whole, id included.
    if (!(data instanceof SyntaxError)) expect(bodies.join()).toContain('k3f');
  });
});

function unreadable(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch (error) {
    return error;
  }
}
