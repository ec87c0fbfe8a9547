import { TestBed } from '@angular/core/testing';
import { NotificationTypes } from './notification-types';
import { NotificationService } from './notification.service';

const { ExchangeChange, PortfolioCurrencyChanged } = NotificationTypes;

describe('NotificationService', () => {
  let bus: NotificationService;
  let heard: unknown[];
  const hear = (payload: unknown) => void heard.push(payload);

  beforeEach(() => {
    bus = TestBed.inject(NotificationService);
    heard = [];
  });

  it('gives a new listener the latest payload, or null when there is none', () => {
    bus.listen(ExchangeChange, hear);
    bus.notify(ExchangeChange, 'GLF');
    bus.listen(ExchangeChange, hear);
    expect(heard).toEqual([null, 'GLF', 'GLF']);
  });

  it.each([
    { keys: ExchangeChange, count: undefined },
    { keys: [ExchangeChange, PortfolioCurrencyChanged], count: 2 },
  ])('leaves out what was sent before when asked to skip $count', ({ keys, count }) => {
    bus.notify(ExchangeChange, 'old');
    bus.listen(keys as typeof ExchangeChange, hear, true, count);
    bus.notify(ExchangeChange, 'new');
    expect(heard).toEqual(['new']);
  });

  it('forgets payloads and listeners in a reset', () => {
    bus.listen(ExchangeChange, hear, true);
    bus.notify(ExchangeChange, 'before');
    bus.unsubscribeNotifications();
    bus.notify(ExchangeChange, 'after');
    expect(heard).toEqual(['before']);
  });

  it('keeps a standing listener through resets until he leaves', () => {
    const listening = bus.listenAlways(ExchangeChange, hear, true);
    bus.unsubscribeNotifications();
    bus.unsubscribeNotifications();
    bus.notify(ExchangeChange, 'once');
    listening.unsubscribe();
    bus.notify(ExchangeChange, 'unheard');
    bus.unsubscribeNotifications();
    bus.notify(ExchangeChange, 'unheard');
    expect(heard).toEqual(['once']);
  });
});
