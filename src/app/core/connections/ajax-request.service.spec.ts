/*
 * Checks what a request sends and what becomes of its answer. A fake fetch gives one prepared
 * response, and the service is created with it, so each test needs just one call of send.
 */
import { TestBed } from '@angular/core/testing';
import { FETCH } from '../platform/browser';
import { AjaxRequestService } from './ajax-request.service';

describe('AjaxRequestService', () => {
  function send(status: number, body: string, url = 'https://host/x') {
    // A constructed Response has an empty, read-only url, so an own property is put over it to
    // play the address after redirects.
    const response = Object.defineProperty(new Response(body, { status }), 'url', { value: url });
    const fetch = vi.fn().mockResolvedValue(response);
    TestBed.configureTestingModule({ providers: [{ provide: FETCH, useValue: fetch }] });
    const request = { baseUrl: 'https://host/', endpoint: '/x', method: 'POST', body: { a: 1 } };
    return { fetch, answer: TestBed.inject(AjaxRequestService).sendHttpRequest(request) };
  }

  it('sends cookies and JSON', () => {
    const { fetch } = send(200, '{}');
    const expected = { method: 'POST', body: '{"a":1}', credentials: 'include' };
    expect(fetch).toHaveBeenCalledWith('https://host/x', expect.objectContaining(expected));
  });

  it.each([
    ['the body', 200, '{"b":2}', undefined, { b: 2 }],
    ['the body of a failure', 500, '{"reason":"down"}', undefined, { reason: 'down' }],
    ['nothing when it ended at a login page', 200, '<html>', 'https://host/OAuth2/login', undefined],
  ])('gives %s', async (_name, status, body, url, expected) => {
    await expect(send(status, body, url).answer).resolves.toEqual(expected);
  });

  it('rejects when a failure says nothing', async () => {
    // Status and empty body together make it reject: the 500 above has a body, which is given
    // back.
    await expect(send(502, '').answer).rejects.toThrow('HTTP 502');
  });
});
