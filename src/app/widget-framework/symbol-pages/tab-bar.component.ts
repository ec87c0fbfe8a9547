/*
 * Draws a button for each tab and reports clicks, but does not change the active tab itself: that
 * comes back through activeTab from the parent. Once another tab is active, two things follow in
 * the rendered row: the active button is scrolled into view, and it takes the focus if the focus
 * was lost.
 */
import { Component, DOCUMENT, ElementRef, afterRenderEffect, inject, input, output, viewChild } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { DomChangeDirective } from '../dom-change/dom-change.directive';
import { ScrolledRowComponent } from '../scrolled-row/scrolled-row.component';
import { TabItem } from './tab-item';

/** The tabs of a page, in one row that scrolls where it has no room. */
@Component({
  selector: 'app-tab-bar',
  imports: [DomChangeDirective, ScrolledRowComponent],
  template: `
    <app-scrolled-row>
      <nav
        class="tabs"
        [class.tabs--phone]="isMobileDevice"
        [attr.data-active]="activeTab()?.id"
        (appDomChange)="showActiveTab()"
      >
        @for (tab of tabs(); track tab.id) {
          @let isActive = tab.id === activeTab()?.id;
          <button
            type="button"
            [class.active]="isActive"
            [attr.aria-current]="isActive ? 'page' : null"
            [title]="texts[tab.label]"
            (click)="selected.emit(tab)"
          >
            {{ texts[tab.label] }}
            @if (tab.enableNewChip) {
              <span class="chip chip--new">{{ texts.NEW }}</span>
            }
          </button>
        }
      </nav>
    </app-scrolled-row>
  `,
  styles: `
    :host {
      display: block;
      flex: none;
    }
    .tabs button {
      flex: none;
    }
    .tabs button:focus-visible {
      box-shadow: var(--focus-ring-inset); /* the row would cut off one around it */
    }
    .tabs button.active::after {
      bottom: 0;
    }
    .tabs--phone button {
      height: var(--h-control-large);
    }
  `,
})
export class TabBarComponent<Tab extends Pick<TabItem, 'id' | 'label' | 'enableNewChip'>> {
  /**
   * The ids must differ: buttons are tracked by them, and two tabs with the active id would both
   * be marked.
   */
  readonly tabs = input.required<readonly Tab[]>();
  /**
   * Compared by id alone, so a copy of the tab serves as well. Without one no button is marked.
   */
  readonly activeTab = input<Tab>();
  /**
   * A click on the active tab is reported too, so the listener has to cope with it.
   */
  readonly selected = output<Tab>();

  private readonly deviceInformationService = inject(DeviceInformationService);
  protected readonly texts = injectTexts();
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly row = viewChild.required(ScrolledRowComponent);

  constructor() {
    const document = inject(DOCUMENT);
    // Id from the run before. It is undefined at first, so a page that opens does not pull the
    // focus to its tabs: undefined to 1 does nothing, 1 to 2 may move it.
    let shown: Tab['id'] | undefined;
    // Runs after rendering because the query below needs the active class on the new button
    // already.
    afterRenderEffect(() => {
      const id = this.activeTab()?.id;
      const hasLeft = shown !== undefined && shown !== id;
      shown = id;
      // A link within the tab before is gone with it: who uses the keyboard alone would begin anew else.
      if (hasLeft && document.activeElement === document.body) {
        // Scrolling is left to showActiveTab. If no tab is active any more, nothing is found and
        // the focus stays.
        this.element.querySelector<HTMLElement>('.active')?.focus({ preventScroll: true });
      }
    });
  }

  protected get isMobileDevice(): boolean {
    return this.deviceInformationService.isMobileDevice;
  }

  /** The row has other tabs, or another one is active. */
  protected showActiveTab(): void {
    // The query gives null while no tab is active, and the row receives that as it is.
    this.row().show(this.element.querySelector('.active'));
  }
}
