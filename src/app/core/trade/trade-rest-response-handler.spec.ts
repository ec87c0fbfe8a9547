import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, throwError } from 'rxjs';
import { CONSOLE } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { LoggerService } from '../logging/logger.service';
import { TradeProtocolParser } from './trade-protocol-parser';
import { TradeRestResponseHandler } from './trade-rest-response-handler';

describe('Answers of the trade back end', () => {
  let console: ReturnType<typeof fakeConsole>;

  beforeEach(() => {
    console = fakeConsole();
    TestBed.configureTestingModule({ providers: [{ provide: CONSOLE, useValue: console }] });
  });

  it.each([
    ['a good answer', () => Promise.resolve({ data: { response: { HED: { RES_STS: 1 }, DAT: {} } } }), true, []],
    ['a good answer as it is', () => Promise.resolve({ data: { HED: { RES_STS: 1 }, DAT: {} } }), true, []],
    [
      'a refusal by its status',
      () =>
        firstValueFrom(
          throwError(() => new HttpErrorResponse({ status: 401, error: { response: { HED: { RES_STS: 0 } } } })),
        ),
      true,
      ['Error occurred while getting trade response'],
    ],
    [
      'no envelope',
      () => Promise.resolve({ data: { response: 'x' } }),
      false,
      ['Error occurred while processing trade response'],
    ],
    ['no body', () => Promise.resolve({ data: null }), false, ['Error occurred while processing trade response']],
    [
      'a failed request',
      () => Promise.reject(new Error('offline')),
      false,
      ['Error occurred while getting trade response'],
    ],
  ])('settle over REST with %s', async (_case, request, isRead, logged) => {
    const response = await TestBed.inject(TradeRestResponseHandler).generateTradeResponse(request());
    expect(response !== undefined).toBe(isRead);
    expect(console.lines.map(line => line.replace(/^\[\w+\] | (Error:|{).*$/g, ''))).toEqual(logged);
  });

  it('leave no token in the log when a login can not be read', async () => {
    const error = { text: '{"response":{"DAT":{"ACS_TKN":"secret' };
    const failure = new HttpErrorResponse({ error, url: 'https://host/user-login' });
    const request = firstValueFrom(throwError(() => failure));
    await TestBed.inject(TradeRestResponseHandler).generateTradeResponse(request);
    expect(console.lines.join()).toContain('https://host/user-login');
    expect(console.lines.join()).not.toContain('secret');
  });

  it.each([
    ['a login, which may hold a token', '{"HED":{"VER":"1","MSG_GRP":5,"MSG_TYP":101,"SESN_ID":"secret', false],
    ['what nobody knows', 'secret', false],
    ['anything else', '{"HED":{"VER":"1","MSG_GRP":1,"MSG_TYP":101},"DAT":{"ORD_', true],
  ])('that are broken show in the log only their start, and nothing of %s', (_case, text, isShown) => {
    expect(new TradeProtocolParser(TestBed.inject(LoggerService)).processTradeResponse(text)).toBeUndefined();
    expect(console.lines).toHaveLength(1);
    expect(console.lines[0]).not.toContain('secret');
    expect(console.lines[0]?.includes('ORD_')).toBe(isShown);
  });
});
