/*
 * Tests which exchange the overview shows, what it announces when another one is chosen, and how
 * full the rings of its gauge are. Before each test a stage is set with two exchanges, of which
 * just GLF has a main index, and one list collects both kinds of event in the order in which they
 * come. The rings are tested on the plain function, without showing the component.
 */
import { TestBed } from '@angular/core/testing';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { CHART_LIBRARY } from '@app/widget-framework/charts/chart.component';
import { UserState } from '@auth/user-state';
import { WidgetStage } from '../../../testing/widget-stage';
import { gauge } from './gauge';
import { MarketOverviewComponent } from './market-overview.component';

describe('MarketOverviewComponent', () => {
  let stage: WidgetStage<MarketOverviewComponent>;
  let events: unknown[];

  beforeEach(() => {
    stage = new WidgetStage(MarketOverviewComponent);
    // TestBed takes overrides only until its injector is made, so this stands before the first
    // inject. The charts then get no library to draw with.
    TestBed.overrideProvider(CHART_LIBRARY, { useValue: () => Promise.reject(new Error('No canvas')) });
    events = [];
    const index = { exchangeCode: 'GLF', symbolCode: 'GALL', constituentsExchange: 'GLF', isMainIndex: '1' };
    stage.price.loadSegments({
      EXG: ['GLF', 'SND'].map(exchangeCode => ({ exchangeCode, dispExgCode: exchangeCode, longDesc: exchangeCode })),
      ID: [index],
    });
    // SND is listed first here, yet GLF comes first on the page, as the component sorts by
    // dispExgCode.
    Object.assign(UserState.getInstance(), { defaultExchange: null, defaultExchangeList: ['SND', 'GLF'] });
    const { ExchangeChange, SymbolChange } = NotificationTypes;
    for (const type of [ExchangeChange, SymbolChange] as const) {
      TestBed.inject(NotificationService).listen(type, event => events.push(event), true);
    }
  });

  it('shows the first exchange in place of one that is not offered, and moves nobody', async () => {
    UserState.getInstance().defaultExchange = 'ELSEWHERE';
    await stage.show(['GLF', '1010']);
    expect(stage.text).toContain('GLF');
    expect(stage.text).not.toContain('ELSEWHERE');
    expect(events).toEqual([]);
  });

  it.each([
    { exchange: 'GLF', announced: ['GLF', expect.objectContaining({ symbolCode: 'GALL' })] },
    { exchange: 'SND', announced: ['SND'] },
  ])('leads to the index of $exchange, if there is one', async ({ exchange, announced }) => {
    await stage.show(['GLF', '1010']);
    (stage.fixture.componentInstance as unknown as Chooser).onSelectedExchangeChange(exchange);
    expect(events).toEqual(announced);
    expect(UserState.getInstance().defaultExchange).toBe(exchange);
  });

  it.each([
    [50, 100, [40, 80]],
    [100, 50, [80, 40]],
    [0, 0, [0, 0]],
  ])('fills the rings for %d and %d by %j', (value, average, filled) => {
    const option = gauge(value, average)({ accent: '', orange: '', gridLine: '', ground: '' } as never);
    const { data } = option.series as { readonly data: readonly { readonly value: number }[] };
    // The larger of the two fills 80 and the other its share of that: 50 / 100 * 80 = 40.
    expect(data.map(each => each.value)).toEqual(filled);
  });
});

/**
 * The handler is protected in the component, so the test calls it through this shape.
 */
interface Chooser {
  onSelectedExchangeChange(exchangeCode: string): void;
}
