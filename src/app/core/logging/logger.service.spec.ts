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
    logger.logError('Login failed', 'AuthService', { SESN_ID: 'S-1', accessToken: 'T-2', status: 3 });
    logger.logInfo('App will Logout', 'AuthService');
    vi.runAllTimers();
    expect(bodies).toHaveLength(1);
    expect(bodies[0]).toContain('App will Logout');
    expect(bodies[0] + console.lines.join()).not.toMatch(/S-1|T-2/);
  });
});
