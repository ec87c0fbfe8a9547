/*
 * Runs the address lookup against faked answers and against a request that never settles. Both
 * groups go through `look`, which sets up the injector and starts the request at once. The fake
 * console is shared by the cases, so its lines pile up and a check reads the last one.
 */
import { TestBed } from '@angular/core/testing';
import { CONSOLE, FETCH } from '../platform/browser';
import { FakeFiles, fakeConsole } from '../platform/testing';
import { ClientAddressLookup } from './client-address-lookup';

describe('ClientAddressLookup', () => {
  const console = fakeConsole();

  function look(fetchFile: typeof fetch, giveUpMs?: number) {
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: console },
        { provide: FETCH, useValue: fetchFile },
      ],
    });
    return TestBed.inject(ClientAddressLookup).look('/ipcheck', giveUpMs);
  }

  it.each([
    [{ '/ipcheck': { IP: '10.0.0.1' } }, { clientIP: '10.0.0.1' }],
    [{ '/ipcheck': {} }, null],
    [{}, null],
  ])('makes of %o the result %o', async (answers, result) => {
    expect(await look(new FakeFiles(answers).fetch)).toEqual(result);
  });

  it.each([
    [undefined, 2000],
    [0, 2000],
    [500, 500],
  ])('gives up, with a time of %s, after %i ms', async (giveUpMs, expectedMs) => {
    vi.useFakeTimers();
    let signal: AbortSignal | null | undefined;
    const result = look((_, init) => {
      signal = init?.signal;
      return new Promise<Response>(() => undefined);
    }, giveUpMs);
    // With 500 the clock first stops at 499 ms, where the request must still be running; one more
    // millisecond sets off the abort.
    await vi.advanceTimersByTimeAsync(expectedMs - 1);
    expect(signal?.aborted).toBe(false);
    await vi.advanceTimersByTimeAsync(1);
    vi.useRealTimers();
    expect(signal?.aborted).toBe(true);
    expect(await result).toBeNull();
    expect(console.lines.at(-1)).toContain('No response for IPCheck');
  });
});
