import { TestBed } from '@angular/core/testing';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { StoreWatchlists } from '@app/core/preferences/store-watchlists.service';
import { WidgetStage } from '../../../testing/widget-stage';
import { StoreMyWatchlistsComponent } from './store-my-watchlists.component';

describe("The customer's own list in the store", () => {
  it('names the products that are no longer offered, and lets him take each of them out', async () => {
    const stage = new WidgetStage(StoreMyWatchlistsComponent);
    const watchlists = TestBed.inject(StoreWatchlists);
    for (const key of ['X~OPEN', 'X~GONE', 'X~OLD'] as const) watchlists.add(key);
    stage.stock(['X', 'GONE'], { shortDesc: 'Former Fund' });
    await stage.show(['X', 'OPEN']);
    expect(stage.text).not.toContain('REMOVE_INVALID_SYMBOLS');

    const { StoreScreener } = CommonDataRequestKind;
    const asked = stage.price.requests.find(({ kind }) => kind === StoreScreener)?.parameters.token;
    const WATCHLIST = [{ _exchange: 'X', _symbol: 'OPEN' }];
    stage.price.receive({ MT: 99, TYP: StoreScreener, TKN: asked, STC: 200, WATCHLIST });
    await stage.fixture.whenStable();
    expect(stage.text).toContain('REMOVE_INVALID_SYMBOLS Former Fund REMOVE OLD REMOVE');

    const list = stage.fixture.nativeElement as HTMLElement;
    list.querySelector<HTMLElement>('[aria-label="REMOVE: Former Fund"]')?.click();
    await stage.fixture.whenStable();
    expect(watchlists.selected()?.symbols).toEqual(['X~OPEN', 'X~OLD']);
    expect(stage.text).toContain('REMOVE_INVALID_SYMBOLS OLD REMOVE');
  });
});
