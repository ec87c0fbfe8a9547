/*
 * Draws a list of entries as a Material menu and nests itself for each entry with a submenu. The
 * entries come in from outside, and the menu instance is handed out so that a trigger can open it.
 * A click runs the entry's action; an entry with a submenu opens that instead, and its action is
 * not called. One rule decides both which buttons are disabled and whether the menu needs a label
 * that explains why nothing can be chosen.
 */
import { Component, computed, input, viewChild } from '@angular/core';
import { MatMenu, MatMenuContent, MatMenuItem, MatMenuTrigger } from '@angular/material/menu';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { MenuEntry } from '../grid-owner';

/** One level of a menu that is described by data; submenus hold another of these. */
@Component({
  selector: 'app-menu-panel',
  imports: [IconComponent, MatMenu, MatMenuContent, MatMenuItem, MatMenuTrigger],
  template: `
    <!-- It takes the focus itself when nothing in it can be chosen, unless it remembers an entry of its last opening. -->
    <mat-menu #own [aria-label]="explanation()" (closed)="own.resetActiveItem()">
      <ng-template matMenuContent>
        @for (entry of entries(); track $index) {
          @if (entry.isSwitch && !entries()[$index - 1]?.isSwitch) {
            <hr />
          }
          @if (entry.subMenu; as subMenu) {
            <app-menu-panel #inner [entries]="subMenu" />
            <button
              mat-menu-item
              [class]="entry.cssClasses ?? []"
              [disabled]="!canChoose(entry)"
              [matMenuTriggerFor]="inner.menu()"
            >
              @if (entry.icon) {
                <app-icon [name]="entry.icon" />
              }
              {{ entry.name }}
            </button>
          } @else {
            <button
              mat-menu-item
              [class]="entry.cssClasses ?? []"
              [disabled]="!canChoose(entry)"
              [role]="entry.checked === undefined ? 'menuitem' : entry.isSwitch ? 'menuitemcheckbox' : 'menuitemradio'"
              [attr.aria-checked]="entry.checked"
              [attr.lang]="entry.lang"
              (click)="choose(entry, $event)"
            >
              @if (entry.icon) {
                <app-icon [name]="entry.icon" />
              }
              <span class="grow">{{ entry.name }}</span>
              @if (entry.checked) {
                <app-icon name="uni-check icon--small" />
              }
            </button>
          }
        }
      </ng-template>
    </mat-menu>
  `,
  styles: ':host { display: none }',
})
export class MenuPanelComponent {
  readonly entries = input.required<readonly MenuEntry[]>();
  /**
   * The panel around this one reads it for the trigger of the submenu's button.
   */
  readonly menu = viewChild.required(MatMenu);

  private readonly texts = injectTexts();

  /**
   * The template reaches only members of the class, not functions beside it.
   */
  protected readonly canChoose = canChoose;
  /** The keyboard passes over what can't be chosen, and would find nothing at all. */
  protected readonly explanation = computed(() => {
    const entries = this.entries();
    // An empty label leaves the menu to its entries: one that can be chosen is enough, and without
    // entries there is nothing to name.
    if (!entries.length || entries.some(canChoose)) return '';
    // With two disabled entries named A and B the placeholder becomes "A, B".
    return this.texts.NOT_POSSIBLE_NOW.replace('|ACTIONS|', entries.map(({ name }) => name).join(', '));
  });

  protected choose({ action, staysOpen }: MenuEntry, click: Event): void {
    // The menu closes on clicks that bubble up to its panel, so one that is stopped here leaves it
    // open.
    if (staysOpen) click.stopPropagation();
    action?.();
  }
}

function canChoose({ disabled, subMenu }: MenuEntry): boolean {
  // Without a submenu the length is undefined, which is not 0, so the entry can be chosen; an
  // empty submenu would open onto nothing.
  return !disabled && subMenu?.length !== 0;
}
