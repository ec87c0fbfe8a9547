import { IRowNode } from 'ag-grid-community';

/** Names of the gestures that open them. */
export enum GridSwipeType {
  LeftSwipe = 'panleft',
  RightSwipe = 'panright',
}

/** A button that appears when its row is swiped. */
export interface SwipeButton {
  readonly buttonKey: string;
  readonly swipeType: GridSwipeType;
  readonly buttonText?: string;
  /** Shown when there is no text; `buttonLabel` then names the button for screen readers. */
  readonly buttonIcon?: string;
  readonly buttonLabel?: string;
  readonly buttonClass?: string;
  /** Whether this row has it; without it every row has. */
  readonly isOffered?: (row: unknown) => boolean;
}

export interface RowSwipe<Row = unknown> {
  readonly rowElement: HTMLElement;
  readonly clickedButton: string;
  readonly rowNode: IRowNode<Row> | undefined;
}
