import { Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { FakeWindows } from '@app/core/dialogs/testing';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { AlertsDataStore } from '@app/stores/market-data/alerts/alerts-data-store';
import { UserState } from '@auth/user-state';
import { WatchlistOperation } from '../page/watchlist-messages';
import { CreateWatchlistComponent } from './create-watchlist.component';
import { ManageWatchlistsComponent } from './manage-watchlists.component';

describe('Managing watchlists', () => {
  const userState = UserState.getInstance();
  let answer: DialogBoxResult | undefined;
  let fixture: ComponentFixture<unknown>;
  let said: unknown[];
  let operations: (WatchlistOperation | null)[];

  beforeEach(() => {
    const windows = new FakeWindows(() => answer);
    TestBed.configureTestingModule({ providers: [provideRouter([]), windows.provider] });
    TestBed.inject(PreferenceService).setStringPrefArray(Preferences.SharedWatchlist, [
      { id: '1', watchListName: 'Sukuk', type: 'fixedIncomeWL' },
      { id: '2', watchListName: 'Mine' },
      { id: '3', watchListName: 'Banks' },
    ]);
    const texts = { WATCHLIST_DELETE_CONFIRM: '|NAME|?' };
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue(texts as never);
    Object.assign(userState, { defaultExchangeList: ['GLF'] });
    [said, operations] = [[], []];
    const events = TestBed.inject(NotificationService);
    events.listen(NotificationTypes.SnackBar, message => said.push(message?.panelClass), true);
    events.listen(NotificationTypes.CreateEditWatchlist, operation => operations.push(operation), true);
  });

  afterEach(() => Object.assign(userState, { defaultExchangeList: [] }));

  const names = () =>
    TestBed.inject(SharedWatchlists)
      .lists()
      .map(({ watchListName }) => watchListName);
  const all = (selector: string) => [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>(selector)];

  async function show(component: Type<unknown>): Promise<void> {
    fixture = TestBed.createComponent(component);
    Object.assign(fixture.componentInstance as object, { outletId: 'widget2' });
    await fixture.whenStable();
  }

  async function submit(name: string, place = 0): Promise<void> {
    const field = all('input')[place] as HTMLInputElement;
    field.value = name;
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    all('form')[place]?.dispatchEvent(new Event('submit', { cancelable: true }));
    await fixture.whenStable();
  }

  it('makes a list for the area that has asked, unless any list has the name, also one that is not shown', async () => {
    await show(CreateWatchlistComponent);
    for (const name of ['  ', ' sukuk ', ' Energy ']) await submit(name);
    expect(said).toEqual(['snack-warning', 'snack-fail', 'snack-success']);
    expect(names()).toEqual(['Sukuk', 'Mine', 'Banks', 'Energy']);
    expect(operations).toMatchObject([{ isCreateMode: true, watchlist: { id: '4' }, invokedOutletId: 'widget2' }]);
  });

  it('renames a list, also in its alerts, and keeps what was typed when another has the name', async () => {
    const inAlerts = vi.spyOn(TestBed.inject(AlertsDataStore), 'followRenamedList').mockResolvedValue(true);
    await show(ManageWatchlistsComponent);
    await submit('SUKUK');
    expect((all('input')[0] as HTMLInputElement).value).toBe('SUKUK');
    await submit('Yours');
    expect((all('input')[0] as HTMLInputElement).value).toBe('');
    expect(said).toEqual(['snack-fail', 'snack-success']);
    expect(names()).toEqual(['Sukuk', 'Yours', 'Banks']);
    expect(inAlerts.mock.calls).toEqual([['Mine', 'Yours']]);
  });

  it('deletes a list only when that is confirmed, and never the last one', async () => {
    await show(ManageWatchlistsComponent);
    const remove = async (button: HTMLElement | undefined) => {
      button?.click();
      await fixture.whenStable();
    };
    await remove(all('.icon-btn')[1]);
    expect(names()).toHaveLength(3);
    answer = DialogBoxResult.First;
    await remove(all('.icon-btn')[1]);
    await remove(all('.icon-btn')[0]);
    expect(names()).toEqual(['Sukuk', 'Mine']);
  });

  it('moves lists with the keyboard', async () => {
    await show(ManageWatchlistsComponent);
    all('.segments button')[1]?.click();
    await fixture.whenStable();
    const press = async (index: number, key: string) => {
      all('li button')[index]?.dispatchEvent(new KeyboardEvent('keydown', { key, altKey: true }));
      await fixture.whenStable();
    };
    await press(1, 'ArrowUp');
    await press(0, 'ArrowUp');
    await press(1, 'ArrowDown');
    const order = TestBed.inject(PreferenceService).getPrefAsStringArray(Preferences.SortedWatchlistIds);
    expect(order).toEqual(['3', 'GLF', '2']);
  });
});
