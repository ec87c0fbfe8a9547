import { Directionality } from '@angular/cdk/bidi';
import { Component, DOCUMENT, ElementRef, Injector, afterNextRender, inject, signal, viewChild } from '@angular/core';
import { MatMenuTrigger } from '@angular/material/menu';
import { injectTexts } from '@app/core/localization/inject-texts';
import { CellContextMenuEvent } from 'ag-grid-community';
import { GridColumnEvent, GridOwner, MenuEntry } from '../grid-owner';
import { GroupFolding, columnEntries } from './column-menu';
import { cellMenuEntries, ownerColumnEntries } from './menu-entries';
import { MenuPanelComponent } from './menu-panel.component';

/** In the page. */
export interface Point {
  readonly x: number;
  readonly y: number;
}

/** The menu of cells and columns, opened where the pointer or the keyboard is. */
@Component({
  selector: 'app-grid-menu',
  imports: [MatMenuTrigger, MenuPanelComponent],
  template: `
    <button
      type="button"
      class="origin"
      [attr.aria-label]="texts.MORE"
      tabindex="-1"
      [style.left.px]="origin().x"
      [style.top.px]="origin().y"
      [matMenuTriggerFor]="panel.menu()"
      (focus)="returnFocus()"
    ></button>
    <app-menu-panel #panel [entries]="entries()" />
  `,
  styles: `
    :host {
      position: absolute;
      top: 0;
      left: 0;
    }
    .origin {
      position: absolute;
      pointer-events: none;
    }
  `,
})
export class GridMenuComponent {
  private readonly directionality = inject(Directionality);
  private readonly document = inject(DOCUMENT);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  protected readonly texts = injectTexts();
  private readonly trigger = viewChild.required(MatMenuTrigger);

  protected readonly entries = signal<readonly MenuEntry[]>([]);
  protected readonly origin = signal<Point>({ x: 0, y: 0 });
  private focused: Element | null = null;

  /** What the owner offers for a cell, at the pointer. */
  openForCell(owner: GridOwner, event: CellContextMenuEvent): void {
    this.open(cellMenuEntries(owner, event, this.texts), pointOf(event.event));
  }

  /** Below the header of the column. */
  openForColumn(event: GridColumnEvent, groups: GroupFolding, header: Element): void {
    const { texts } = this;
    const owner = event.context.componentParent ?? {};
    const usual = owner.removeDefaultMenuItems ? [] : columnEntries(event, groups, texts);
    this.open([...usual, ...ownerColumnEntries(owner, event, texts)], this.below(header));
  }

  /** For what is no grid, where the event has happened: at the pointer, or below a button that was pressed by a key. */
  openAt(entries: readonly MenuEntry[], event: Event): void {
    const isPointed = event instanceof MouseEvent && (event.clientX !== 0 || event.clientY !== 0);
    this.open(entries, isPointed ? pointOf(event) : this.below(event.target as Element));
  }

  /** Where reading starts. */
  private below(element: Element): Point {
    const { left, right, bottom } = element.getBoundingClientRect();
    return { x: this.directionality.valueSignal() === 'rtl' ? right : left, y: bottom };
  }

  private open(entries: readonly MenuEntry[], { x, y }: Point): void {
    if (!entries.length) return;
    const { left, top } = this.element.getBoundingClientRect();
    this.entries.set(entries);
    this.origin.set({ x: x - left, y: y - top });
    this.focused = this.document.activeElement;
    afterNextRender(
      () => {
        this.trigger().openMenu();
      },
      { injector: this.injector },
    );
  }

  /** The menu gives the focus back to its trigger; it belongs to the cell or the header. */
  protected returnFocus(): void {
    if (this.focused instanceof HTMLElement) this.focused.focus({ preventScroll: true });
  }
}

function pointOf(event: Event | null | undefined): Point {
  if (event instanceof MouseEvent) return { x: event.clientX, y: event.clientY };
  const touch = (event as TouchEvent | null | undefined)?.touches[0];
  return { x: touch?.clientX ?? 0, y: touch?.clientY ?? 0 };
}
