import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { SnackBarMessage } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { SnackBarHost } from './snack-bar-host.service';

const { FiveSeconds, Infinite, SnakBarTimeout, TenSeconds } = TimeIntervals;

describe('Messages at the top of the screen', () => {
  let bus: NotificationService;

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({
      providers: [{ provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } }],
    });
    bus = TestBed.inject(NotificationService);
  });

  afterEach(() => vi.useRealTimers());

  async function pass(timeMs: number): Promise<void> {
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(timeMs);
    TestBed.tick();
  }

  const shown = (id = 'snack-bar') =>
    [...document.querySelectorAll(`app-snack-bar [id="${id}"] p`)].map(line => line.textContent);

  it.each<[SnackBarMessage, number]>([
    [{ data: 'sent' }, SnakBarTimeout],
    [{ data: 'sent', duration: TenSeconds }, TenSeconds],
    [{ data: 'sent', interval: FiveSeconds, duration: TenSeconds }, FiveSeconds],
    [{ data: 'sent', interval: 0, duration: TenSeconds }, TenSeconds],
  ])('show %o for %i ms', async (message, timeMs) => {
    TestBed.inject(SnackBarHost).listen();
    bus.notify(NotificationTypes.SnackBar, message);
    await pass(timeMs - 100);
    expect(shown()).toEqual(['sent']);
    await pass(300);
    expect(shown()).toEqual([]);
  });

  it('replace each other, and stay without end until the user closes them', async () => {
    const closed: unknown[] = [];
    bus.listen(NotificationTypes.SnackBarClosed, payload => closed.push(payload), true);
    bus.notify(NotificationTypes.SnackBar, { data: 'sent before the frame stood' });
    TestBed.inject(SnackBarHost).listen();
    await pass(100);
    expect(shown()).toHaveLength(1);

    const lines = ['Price', 'Quantity', 'Portfolio'];
    bus.notify(NotificationTypes.SnackBar, { data: lines, panelClass: 'snack-warning', interval: Infinite });
    await pass(TenSeconds);
    expect([shown(), shown('snack-warning')]).toEqual([[], lines]);
    bus.notify(NotificationTypes.SnackBar, { data: [] });
    await pass(100);
    expect(shown('snack-warning')).toEqual([]);
    bus.notify(NotificationTypes.SnackBar, { data: lines, panelClass: 'snack-warning', interval: Infinite });
    await pass(100);

    document.querySelector<HTMLElement>('app-snack-bar button')?.click();
    await pass(100);
    expect(shown('snack-warning')).toEqual([]);
    expect(closed).toEqual([{ isClosed: true }]);
  });

  it('go with the user whom they were for', async () => {
    TestBed.inject(SnackBarHost).listen();
    bus.notify(NotificationTypes.SnackBar, { data: 'Your transfer', interval: Infinite });
    await pass(100);
    expect(shown()).toEqual(['Your transfer']);
    await TestBed.inject(SessionEndService).endSession();
    await pass(100);
    expect(shown()).toEqual([]);
  });

  it('give each text its own sign where they tell of different things', async () => {
    TestBed.inject(SnackBarHost).listen();
    bus.notify(NotificationTypes.SnackBar, { data: ['received', 'refused'], signs: ['snack-success', 'snack-fail'] });
    await pass(100);
    const texts = ['success', 'fail'].map(sign => document.querySelector(`app-snack-bar .snack-${sign}`)?.textContent);
    expect(texts.map(text => text?.trim())).toEqual(['received', 'refused']);
  });

  it('speak of a wrong field to whoever is in it already', async () => {
    TestBed.inject(SnackBarHost).listen();
    const field = document.body.appendChild(document.createElement('input'));
    field.focus();
    const said = [];
    for (const isWrong of [false, true]) {
      field.ariaInvalid = String(isWrong);
      bus.notify(NotificationTypes.SnackBar, { data: 'You can sell up to 150', isSpokenByField: true });
      await pass(100);
      said.push(document.querySelector('mat-snack-bar-container [aria-live]')?.ariaLive);
    }
    field.remove();
    expect(said).toEqual(['off', 'polite']);
  });
});
