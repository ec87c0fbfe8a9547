import { GridApi } from 'ag-grid-community';
import { iconElement } from '@app/widget-framework/icon/icon-element';
import { PanEvent } from './pan-gesture';
import { GridSwipeType, RowSwipe, SwipeButton } from './swipe-button';

/** A row opens once the finger has gone this far. */
const OPENING_PX = 60;
const SIDES = {
  [GridSwipeType.LeftSwipe]: { mark: 'swiped-left', id: 'right', place: 'right-side' },
  [GridSwipeType.RightSwipe]: { mark: 'swiped-right', id: 'left', place: 'left-side' },
} as const;

export interface SwipingGrid<Row> {
  readonly api: GridApi<Row> | undefined;
  readonly swipperButtonsConfigArray: readonly SwipeButton[];
}

/** Buttons at both ends of a row that a swipe uncovers. */
export class RowSwipes<Row> {
  isSwipeAreaVisible = false;
  private previousSwippedRow: Element | undefined;
  /** The finger that closed a row does not open its other side. */
  private hasClosed = false;

  constructor(
    private readonly grid: SwipingGrid<Row>,
    private readonly element: HTMLElement,
    private readonly pressed: (swipe: RowSwipe<Row>) => void,
  ) {}

  /** Gives its buttons to every row on screen that has none yet. */
  addContainers(): void {
    const buttons = this.grid.swipperButtonsConfigArray;
    if (!buttons.length) return;
    for (const row of this.element.querySelectorAll<HTMLElement>('.ag-grid-scrolling-container > .ag-row')) {
      for (const type of [GridSwipeType.LeftSwipe, GridSwipeType.RightSwipe]) {
        const side = SIDES[type];
        const own = buttons.filter(({ swipeType }) => swipeType === type);
        if (own.length && !row.querySelector(`:scope > .${side.place}`)) row.append(this.container(row, own, side));
      }
    }
  }

  /** Follows a finger: one row is open at a time, and a swipe back only closes it. */
  follow({ target, direction, deltaX, ended }: PanEvent): void {
    const row = target.closest('.ag-row');
    if (!row) return;
    const { mark } = SIDES[direction];
    if (row.classList.contains('swiped')) {
      if (!row.classList.contains(mark)) {
        this.removeSwippedArea(row);
        this.hasClosed = true;
      }
    } else if (!this.hasClosed) {
      if (this.previousSwippedRow) this.removeSwippedArea(this.previousSwippedRow);
      this.previousSwippedRow = row;
      if (this.hasButtons(direction) && Math.abs(deltaX) >= OPENING_PX) row.classList.add('swiped', mark);
    }
    this.isSwipeAreaVisible = ended && row.classList.contains('swiped');
    if (ended) this.hasClosed = false;
  }

  /** Takes the buttons away, for others to come. */
  removeContainers(): void {
    for (const container of this.element.querySelectorAll('.swiped-button-container')) container.remove();
  }

  removeSwippedArea(row: Element): void {
    row.classList.remove('swiped', 'swiped-left', 'swiped-right');
  }

  private hasButtons(direction: GridSwipeType): boolean {
    return this.grid.swipperButtonsConfigArray.some(({ swipeType }) => swipeType === direction);
  }

  private container(row: HTMLElement, buttons: readonly SwipeButton[], { id, place }: { id: string; place: string }) {
    const index = row.getAttribute('row-index') ?? '';
    const container = row.ownerDocument.createElement('div');
    container.id = `swipper-div_${index}_${id}`;
    container.className = `swiped-button-container ${place}`;
    container.append(...buttons.map(button => this.button(row, index, button)));
    return container;
  }

  private button(row: HTMLElement, index: string, description: SwipeButton): HTMLButtonElement {
    const { buttonKey, buttonText, buttonIcon = '', buttonLabel, buttonClass = '' } = description;
    const button = row.ownerDocument.createElement('button');
    button.id = `row_index_${index}_${buttonKey}`;
    button.type = 'button';
    button.className = `swipe-btn ${buttonClass}`.trim();
    if (buttonLabel) button.ariaLabel = buttonLabel;
    button.append(buttonText ?? iconElement(row.ownerDocument, buttonIcon));
    button.addEventListener('click', event => {
      event.stopPropagation();
      this.removeSwippedArea(row);
      // The element keeps its row while the list is sorted anew around it; its index does not.
      const rowNode = this.grid.api?.getRowNode(row.getAttribute('row-id') ?? '');
      this.pressed({ rowElement: button, clickedButton: buttonKey, rowNode });
    });
    return button;
  }
}
