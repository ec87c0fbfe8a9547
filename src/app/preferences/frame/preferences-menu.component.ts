/*
 * Draws the settings pages as rows in cards and opens the page whose row is clicked. `groups`
 * takes the rows from `preferenceGroups` and drops those that `isOffered` turns down. A click
 * leaves the row's path with the surrounding area before it navigates, and the template compares
 * against that path to mark the row when the list is shown again.
 */
import { Component, Injector, computed, inject, runInInjectionContext } from '@angular/core';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { PreferencePage, preferenceGroups } from './preference-groups';
import { PreferencesComponent } from './preferences.component';

/** The settings page: what can be set, a card for each group. */
@Component({
  selector: 'app-preferences-menu',
  imports: [IconComponent],
  template: `
    @for (group of groups(); track group.label) {
      <section class="preferences-card-container widget-frame--card" [attr.aria-labelledby]="'settings-' + group.label">
        <h2 class="widget-header" [id]="'settings-' + group.label">{{ texts[group.label] }}</h2>
        @for (row of group.subPref; track row.path) {
          <button
            type="button"
            class="menu__item"
            [class.last-opened]="row.path === area?.openedPage()"
            (click)="onSubPref(row)"
          >
            <app-icon [name]="row.icon" />
            <span>{{ texts[row.label] }}</span>
            <app-icon name="uni-angle-right" />
          </button>
        }
      </section>
    }
  `,
  styleUrl: './preferences-menu.component.scss',
})
export class PreferencesMenuComponent extends BaseWidgetComponent {
  private readonly injector = inject(Injector);
  /**
   * Optional, so the menu also works outside the area; no row is marked then.
   */
  protected readonly area = inject(PreferencesComponent, { optional: true });

  protected readonly groups = computed(() =>
    preferenceGroups.map(({ label, subPref }) => ({ label, subPref: subPref.filter(page => this.isOffered(page)) })),
  );

  protected onSubPref({ path, label }: PreferencePage): void {
    // Kept in the area because the menu itself goes when a page takes its place.
    this.area?.openedPage.set(path);
    void this.navigationService.navigateToChildView('preferences', { page: path, headerTitle: this.texts[label] });
  }

  private isOffered({ isOffered = () => true }: PreferencePage): boolean {
    // A page's condition may call `inject`, which needs an injection context that a `computed`
    // doesn't provide. A page without a condition is offered.
    return runInInjectionContext(this.injector, isOffered);
  }
}
