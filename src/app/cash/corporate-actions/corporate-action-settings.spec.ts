/*
 * Runs the settings component against a `TradingDesk`, which keeps its requests until the test
 * answers them. `open` answers the first inquiry with the given data and header, waits until the
 * page has text, and hands back the component with two readers for its state. The cases then cover
 * a save that fails, an answer with one list missing, and a refusal.
 */
import {
  NotificationDeliveryChannel as Channel,
  NotificationPeriod as Period,
} from '@protocol/codes/corporate-actions';
import { TradeRecord } from '@protocol/trade/data';
import { TradeRequests } from '@protocol/trade/requests';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { CorporateActionSettingsComponent } from './corporate-action-settings.component';

const { CorporateActionsNotifications, SaveCANotificationConfiguration } = TradeRequests;
const refusal = { responseStatus: 0, rejectReason: 'Not now' };

describe('CorporateActionSettingsComponent', () => {
  async function open(data: TradeRecord, header = {}) {
    const desk = new TradingDesk();
    const fixture = await desk.open(CorporateActionSettingsComponent);
    desk.answer(desk.requests(CorporateActionsNotifications)[0], data, header);
    const settings = fixture.componentInstance;
    const page = fixture.nativeElement as HTMLElement;
    await expect.poll(() => page.textContent).not.toBe('');
    // A function, so that each call reads the signals anew, also after a reload.
    const chosen = () => [settings.selectedTimeIntervals(), settings.selectedNotificationTypes()];
    return { desk, settings, page, chosen, boxes: () => page.querySelectorAll('mat-checkbox').length };
  }

  it('shows again what holds when a change could not be saved', async () => {
    const kept = { notificationScheduleList: [Period.OneDay], notificationChannelsList: [Channel.Popup] };
    const { desk, settings, chosen } = await open(kept);
    settings.onSelectTimeInterval(Period.OneWeek);
    settings.onSelectNotificationType(Channel.Popup);
    // Both saves start before any answer: only one request may leave, so `more` stays empty.
    const done = Promise.all([settings.save(), settings.save()]);
    const [sent, ...more] = desk.requests(SaveCANotificationConfiguration);
    // `OneWeek` joins `OneDay`, while choosing `Popup` a second time takes it away and leaves an
    // empty list.
    expect([sent?.values, more]).toEqual([[[Period.OneDay, Period.OneWeek], []], []]);
    desk.answer(sent, { notificationConfigResponseStatus: 0 });
    // The failed save makes the component ask again; this second answer brings back what was kept.
    await expect.poll(() => desk.requests(CorporateActionsNotifications).length).toBe(2);
    desk.answer(desk.requests(CorporateActionsNotifications)[1], kept);
    await done;
    expect([desk.messages, chosen()]).toEqual([['SAVED_FILURE'], [[Period.OneDay], [Channel.Popup]]]);
  });

  it('chooses nothing by half an answer', async () => {
    // The channels are missing, so `OneDay` is not taken either, though all seven boxes are there.
    const { boxes, chosen } = await open({ notificationScheduleList: [Period.OneDay] });
    expect([boxes(), chosen()]).toEqual([7, [[], []]]);
  });

  it('has nothing to save without an answer, or it would turn everything off', async () => {
    const { boxes, page } = await open({}, refusal);
    expect([boxes(), page.textContent]).toEqual([0, expect.stringContaining('Not now')]);
    expect(page.textContent).not.toContain('SAVE');
  });
});
