/*
 * Walks through the rendered form once: an earlier agreement is withdrawn, the request is
 * accepted, and the button locks. `TradingDesk` takes the requests and gives the answers, so the
 * test decides when saving ends.
 */
import { TestBed } from '@angular/core/testing';
import { TradeRequests } from '@protocol/trade/requests';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { BracketOrderPreferenceComponent } from './bracket-order-preference.component';

describe('BracketOrderPreferenceComponent', () => {
  it('lets who has agreed take it back, and nobody else save without agreeing', async () => {
    const desk = new TradingDesk();
    const { userEntity } = TestBed.inject(TradeUserDataStore);
    // Must come before the form opens, which reads these values only when it is created.
    Object.assign(userEntity, { agreedToStopLossTakeProfit: 1, takeProfitLimit: 10, stopLossLimit: 5 });
    const fixture = await desk.open(BracketOrderPreferenceComponent);
    const told: boolean[] = [];
    fixture.componentInstance.eventEmitter.subscribe(isUsed => told.push(isUsed));
    const page = fixture.nativeElement as HTMLElement;
    const button = page.querySelector<HTMLButtonElement>('[type=submit]');

    page.querySelector<HTMLElement>('input[type=checkbox]')?.click();
    await fixture.whenStable();
    button?.click();
    const [sent] = desk.requests(TradeRequests.BracketOrderConfig);
    expect(sent?.value).toEqual({ takeProfitLimit: 10, stopLossLimit: 5, agreedToStopLossTakeProfit: 0 });
    desk.answer(sent, { status: 1 });
    // The entity and the output follow a few promises after the answer, hence the polling.
    await expect.poll(() => [told, userEntity.agreedToStopLossTakeProfit]).toEqual([[false], 0]);
    await fixture.whenStable();
    // Neither the box nor the entity holds an agreement any more, so `canSave` is false.
    expect([button?.disabled, desk.messages]).toEqual([true, ['SETTINGS_SAVED']]);
  });
});
