/*
 * Shows commands as buttons in a dialog. `level` holds the title and entries in view and starts
 * with the data of the dialog. Choosing an entry with a submenu replaces `level` and keeps the
 * sheet open; any other entry closes the sheet and runs its action.
 */
import { Component, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MenuEntry } from '../grid/grid-owner';
import { IconComponent } from '../icon/icon.component';

export interface OptionsSheetData {
  /** What the finger has touched. */
  readonly title: string;
  readonly entries: readonly MenuEntry[];
}

/** What a finger chooses from, one command below the other. `OptionsSheet` opens it. */
@Component({
  selector: 'app-options-sheet',
  imports: [IconComponent],
  template: `
    <h2 class="menu__title">
      <bdi>{{ level().title }}</bdi>
    </h2>
    @for (entry of level().entries; track $index) {
      <button
        type="button"
        class="menu__item"
        [class]="entry.cssClasses ?? []"
        [disabled]="!!entry.disabled || entry.subMenu?.length === 0"
        (click)="choose(entry)"
      >
        @if (entry.icon) {
          <app-icon [name]="entry.icon" />
        }
        <span>{{ entry.name }}</span>
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
      padding-block: var(--sp-2);
    }
    h2 {
      margin: 0;
    }
    .menu__item {
      height: var(--row-phone);
    }
  `,
})
export class OptionsSheetComponent {
  private readonly sheet = inject(MatDialogRef);
  protected readonly level = signal(inject<OptionsSheetData>(MAT_DIALOG_DATA));

  /** The entries of a submenu take the place of the others. */
  protected choose({ action, name, subMenu }: MenuEntry): void {
    // A submenu goes before an action: an entry that has both only opens its submenu. An empty one
    // never gets here, as its button is disabled.
    if (subMenu) {
      this.level.set({ title: name, entries: subMenu });
      return;
    }
    // Closed first, so the sheet is on its way out even if the action throws or opens a dialog of
    // its own.
    this.sheet.close();
    action?.();
  }
}
