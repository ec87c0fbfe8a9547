/*
 * Drives PageClock through real exchange entities: a test fills ExchangeDataStore, lets the clock
 * follow a market and compares the texts and days that come back. The offsets come from the
 * timeZoneOffset set on the exchanges. Where the moment matters, CLOCK is replaced before the
 * first inject, since TestBed takes no providers after it.
 */
import { TestBed } from '@angular/core/testing';
import { writeLocalDate } from '@app/core/formatting/date-pattern';
import { CLOCK } from '@app/core/platform/browser';
import { UserState } from '@auth/user-state';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { PageClock } from './page-clock.service';

describe('PageClock', () => {
  it('names the clock of a market where the header shows another one', () => {
    // Minutes from UTC. GLF and KSA share 180, so KSA gets no name while GLF is followed: zoneOf
    // compares offsets, not codes.
    const exchanges = { GLF: 180, KSA: 180, NSDQ: -300, BOM: 330, ALL: 0 };
    const store = TestBed.inject(ExchangeDataStore);
    for (const [code, timeZoneOffset] of Object.entries(exchanges)) {
      store.getOrAddExchange(code).setValues({ timeZoneId: code, timeZoneOffset });
    }
    const clock = TestBed.inject(PageClock);
    clock.follow('GLF');
    const zones = () => Object.keys(exchanges).map(code => clock.zoneOf(code));
    expect(zones()).toEqual(['', '', 'GMT\u22125', 'GMT+5:30', 'GMT']);
    const filled = (code: string) => clock.writeTime('20260304141500', code);
    expect([filled('GLF'), filled('NSDQ')]).toEqual(['04-03-2026 17:15:00', '04-03-2026 17:15:00 (09:15 GMT\u22125)']);
    clock.follow('NSDQ');
    expect(zones()).toEqual(['GMT+3', 'GMT+3', '', 'GMT+5:30', 'GMT']);
  });

  it('begins a day at the midnight of its market, while the page stays open', () => {
    let now = Date.UTC(2026, 2, 4, 20, 59);
    TestBed.configureTestingModule({ providers: [{ provide: CLOCK, useValue: { now: () => now } }] });
    const market = TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF');
    market.setValues({ timeZoneId: 'GLF', timeZoneOffset: 180 });
    const clock = TestBed.inject(PageClock);
    clock.follow('GLF');
    expect(clock.day()).toBe('GLF 20260304');
    // One minute takes GLF from 23:59 to 00:00. The variable is no signal, so the computed day
    // keeps its old value until the exchange gets a message and wakes.
    now += 60_000;
    market.setValues({ marketTime: '210000' });
    market.wake();
    expect(clock.day()).toBe('GLF 20260305');
  });

  it('has for lists that end today the day of its market, where that has begun before the one of the device', () => {
    const time = Date.UTC(2026, 2, 4, 21, 43);
    TestBed.configureTestingModule({ providers: [{ provide: CLOCK, useValue: { now: () => time } }] });
    TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').setValues({ timeZoneId: 'GLF', timeZoneOffset: 180 });
    const clock = TestBed.inject(PageClock);
    clock.follow('GLF');
    const minutesToUtc = vi.spyOn(Date.prototype, 'getTimezoneOffset');
    // With 300 the device is 180 + 300 = 480 minutes behind, so 21:43 UTC moves to 05:43 and reads
    // 00:43 there. With -330 it is ahead: the sum of -150 counts as 0, and it reads 03:13.
    const days = [300, 0, -180, -330].map(offset => {
      minutesToUtc.mockReturnValue(offset);
      return writeLocalDate(new Date(clock.today()), 'YYYYMMDD HHmm');
    });
    // Restored before the check, so that a failure can't leave the prototype patched.
    minutesToUtc.mockRestore();
    expect(days).toEqual(['20260305 0043', '20260305 0043', '20260305 0043', '20260305 0313']);
  });

  it("goes by the user's own market where no header shows one", () => {
    const userState = UserState.getInstance();
    Object.assign(userState, { exchangeList: ['NSDQ', 'GLF'], defaultExchangeList: [] });
    const clock = TestBed.inject(PageClock);
    expect(clock.exchangeCode).toBe('NSDQ');
    // The default list comes before exchangeList, and the getter reads both anew.
    userState.defaultExchangeList = ['GLF'];
    expect(clock.exchangeCode).toBe('GLF');
    expect(clock.chosenExchange).toBe('GLF');
    clock.follow('GLF');
    userState.defaultExchange = 'NSDQ';
    expect([clock.exchangeCode, clock.chosenExchange]).toEqual(['GLF', 'NSDQ']);
  });
});
