import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { FakeWindows } from '@app/core/dialogs/testing';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { PreferenceItemBase } from './preference-item-base';
import { PreferenceItemComponent } from './preference-item.component';
import { PreferenceItemsComponent } from './preference-items.component';
import { preferenceRoutes } from './preferences-widgets.module';
import { PreferencesComponent } from './preferences.component';

@Component({
  imports: [PreferenceItemComponent],
  template: '<app-preference-item [item]="this" title="Item">body</app-preference-item>',
})
class ItemComponent extends PreferenceItemBase {
  /**
   * What `keep` answers; false stands for typed input that can't be kept.
   */
  isSound = true;

  override keep(): boolean {
    return this.isSound;
  }
}

const loadItem = () => Promise.resolve(ItemComponent);

describe('Preferences', () => {
  let isStored: boolean;
  let saves: number;

  beforeEach(() => {
    // The mock reads `isStored` only when it is called, so a test can change the answer halfway
    // through.
    [isStored, saves] = [true, 0];
    TestBed.configureTestingModule({
      providers: [
        new FakeWindows().provider,
        provideRouter([
          { path: 'preferences', component: PreferencesComponent, children: preferenceRoutes },
          {
            path: 'several',
            component: PreferenceItemsComponent,
            children: ['outlet1', 'outlet3'].map(outlet => ({ path: '', outlet, loadComponent: loadItem })),
          },
        ]),
      ],
    });
    vi.spyOn(TestBed.inject(PreferenceService), 'saveNow').mockImplementation(() => {
      saves += 1;
      return Promise.resolve(isStored);
    });
  });

  // Spread into an array, so that `map` and an index work on it; it is empty when no route is
  // rendered.
  const all = (harness: RouterTestingHarness, selector: string) => [
    ...(harness.routeNativeElement?.querySelectorAll<HTMLElement>(selector) ?? []),
  ];

  it.each([
    ['/preferences', '/preferences'],
    ['/preferences?page=session', '/preferences/session?page=session'],
    ['/preferences?page=nothing', '/preferences?page=nothing'],
    ['/preferences/nothing', '/preferences'],
    ['/preferences/depth-levels', '/preferences/depth-levels'],
  ])('shows at %s what there is', async (address, shown) => {
    const harness = await RouterTestingHarness.create(address);
    await harness.fixture.whenStable();
    expect(TestBed.inject(Router).url).toBe(shown);
    // A letter after `s/` means a page: `/preferences/session` matches, while
    // `/preferences?page=session` would not, and counts as the list.
    const isList = !/s\/[a-z]/.test(shown);
    expect(all(harness, '.preferences-card-container').length > 0).toBe(isList);
    expect(all(harness, '.preference-item-head').length > 0).toBe(!isList);
  });

  it('opens the page of a row from which the customer comes back', async () => {
    const harness = await RouterTestingHarness.create('/preferences');
    const area = harness.routeNativeElement;
    // The area stays while its child routes change, so the same element can be checked after the
    // navigation. It needs a start other than 0 to show that `onActivate` resets it.
    if (area) area.scrollTop = 139;
    await harness.navigateByUrl('/preferences?page=session');
    expect(TestBed.inject(Router).url).toBe('/preferences/session?page=session');
    expect(area?.scrollTop).toBe(0);
    await harness.navigateByUrl('/preferences');
    // Replaced, so the click below navigates nowhere and only its arguments count.
    const open = vi.spyOn(TestBed.inject(NavigationService), 'navigateToChildView').mockResolvedValue(true);
    all(harness, '.menu__item')[0]?.click();
    expect(open).toHaveBeenCalledWith('preferences', expect.objectContaining({ page: 'general' }));
  });

  it('gives the first item of a page the way back, and none in a window', async () => {
    const harness = await RouterTestingHarness.create('/several');
    await harness.fixture.whenStable();
    const heads = all(harness, '.preference-item-head').map(head => head.querySelectorAll('button').length);
    // Outlets 1 and 3 are filled: the first head has its back button, the other has none.
    expect(heads).toEqual([1, 0]);
  });

  it('saves what was typed once, and says where it is kept', async () => {
    const said: unknown[] = [];
    // Only the panel class is noted, as it tells success from warning without depending on a
    // language.
    const hear = (message: { readonly panelClass?: string } | null) => said.push(message?.panelClass);
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, hear, true);
    const item = TestBed.createComponent(ItemComponent).componentInstance;
    item.isSound = false;
    await item.onClickSave();
    item.isSound = true;
    // The first call sets `isSaving` before it waits, so the second returns at once and nothing is
    // saved twice.
    await Promise.all([item.onClickSave(), item.onClickSave()]);
    isStored = false;
    await item.onClickSave();
    // The refused call saves nothing, the pair saves once with success, and the last saves once
    // with a warning: two saves, two messages.
    expect([saves, said]).toEqual([2, ['snack-success', 'snack-warning']]);
  });
});
