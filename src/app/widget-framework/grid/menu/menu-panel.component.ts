import { Component, input, viewChild } from '@angular/core';
import { MatMenu, MatMenuContent, MatMenuItem, MatMenuTrigger } from '@angular/material/menu';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { MenuEntry } from '../grid-owner';

/** One level of a menu that is described by data; submenus hold another of these. */
@Component({
  selector: 'app-menu-panel',
  imports: [IconComponent, MatMenu, MatMenuContent, MatMenuItem, MatMenuTrigger],
  template: `
    <!-- It takes the focus itself when nothing in it can be chosen, unless it remembers an entry of its last opening. -->
    <mat-menu #own (closed)="own.resetActiveItem()">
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
              [disabled]="!!entry.disabled || !subMenu.length"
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
              [disabled]="!!entry.disabled"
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
  readonly menu = viewChild.required(MatMenu);

  protected choose({ action, staysOpen }: MenuEntry, click: Event): void {
    if (staysOpen) click.stopPropagation();
    action?.();
  }
}
