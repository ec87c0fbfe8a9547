import { GridApi, IRowNode } from 'ag-grid-community';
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
        const hasOwn = buttons.some(({ swipeType }) => swipeType === type);
        const hasContainer = row.querySelector(`:scope > .${SIDES[type].place}`);
        if (hasOwn && !hasContainer) row.append(this.container(row, type));
      }
    }
  }

  /** Follows a finger: one row is open at a time, and a swipe back only closes it. */
  follow({ target, direction, deltaX, ended }: PanEvent): void {
    const row = target.closest<HTMLElement>('.ag-row');
    if (!row) return;
    const { mark, place } = SIDES[direction];
    if (row.classList.contains('swiped')) {
      if (!row.classList.contains(mark)) {
        this.removeSwippedArea(row);
        this.hasClosed = true;
      }
    } else if (!this.hasClosed) {
      if (this.previousSwippedRow) this.removeSwippedArea(this.previousSwippedRow);
      this.previousSwippedRow = row;
      const buttons = Math.abs(deltaX) >= OPENING_PX ? this.buttonsOf(row, direction) : [];
      if (buttons.length) {
        row.querySelector(`:scope > .${place}`)?.replaceChildren(...buttons);
        row.classList.add('swiped', mark);
      }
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

  /** Made again when they are uncovered: what a row offers may only be known by then. */
  private buttonsOf(row: HTMLElement, direction: GridSwipeType): HTMLButtonElement[] {
    const data: unknown = this.rowNodeOf(row)?.data;
    return this.grid.swipperButtonsConfigArray
      .filter(({ swipeType, isOffered }) => swipeType === direction && (!isOffered || isOffered(data)))
      .map(button => this.button(row, button));
  }

  private container(row: HTMLElement, type: GridSwipeType): HTMLElement {
    const { id, place } = SIDES[type];
    const container = row.ownerDocument.createElement('div');
    container.id = `swipper-div_${row.getAttribute('row-index') ?? ''}_${id}`;
    container.className = `swiped-button-container ${place}`;
    container.append(...this.buttonsOf(row, type));
    return container;
  }

  private button(row: HTMLElement, description: SwipeButton): HTMLButtonElement {
    const index = row.getAttribute('row-index') ?? '';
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
      this.pressed({ rowElement: button, clickedButton: buttonKey, rowNode: this.rowNodeOf(row) });
    });
    return button;
  }

  /** The element keeps its row while the list is sorted anew around it; its index does not. */
  private rowNodeOf(row: Element): IRowNode<Row> | undefined {
    return this.grid.api?.getRowNode(row.getAttribute('row-id') ?? '');
  }
}
