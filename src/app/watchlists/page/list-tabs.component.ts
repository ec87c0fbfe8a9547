/*
 * Draws one button for each list and a last one that asks for a new list, in a row that scrolls
 * sideways. No choice is kept here: a click just emits the clicked list, and the mark moves once
 * the parent hands in another selected list. The new id then reaches data-active on the nav, whose
 * appDomChange output is bound to the scrolling of the marked button into view.
 */
import { Component, ElementRef, inject, input, output } from '@angular/core';
import { DomChangeDirective } from '@app/widget-framework/dom-change/dom-change.directive';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { OfferedList } from '../lists/offered-list';

/** All lists side by side, for phones whose customer wants them so. */
@Component({
  selector: 'app-list-tabs',
  imports: [DomChangeDirective, IconComponent],
  template: `
    <nav class="tabs" [attr.data-active]="selected().id" (appDomChange)="showActiveTab()">
      @for (list of lists(); track list.type + list.id) {
        @let isActive = list.id === selected().id;
        <button
          type="button"
          [id]="list.id"
          [class.active]="isActive"
          [attr.aria-current]="isActive || null"
          (click)="chosen.emit(list)"
        >
          {{ list.displayWLName }}
        </button>
      }
      <button type="button" id="createWL" (click)="newWanted.emit()">
        <app-icon name="plus icon--small" />
        {{ texts.NEW_WATCHLIST }}
      </button>
    </nav>
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
    }
    .tabs {
      overflow: auto hidden;
      scrollbar-width: none;
    }
    .tabs button {
      flex: none;
      height: var(--h-control-large);
    }
  `,
})
export class ListTabsComponent {
  readonly lists = input.required<readonly OfferedList[]>();
  readonly selected = input.required<OfferedList>();
  readonly chosen = output<OfferedList>();
  readonly newWanted = output();

  protected readonly texts = injectTexts();
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected showActiveTab(): void {
    // Block "nearest" avoids moving the page up or down for a tab that is already visible, while
    // inline "center" leaves neighbours on both sides in reach.
    this.element.querySelector('.active')?.scrollIntoView({ block: 'nearest', inline: 'center' });
  }
}
