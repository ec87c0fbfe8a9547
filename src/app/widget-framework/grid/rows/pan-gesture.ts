import { GridSwipeType } from './swipe-button';

/** A horizontal move of a finger, as it goes on and when it ends. */
export interface PanEvent {
  readonly target: Element;
  readonly direction: GridSwipeType;
  /** Pixels since the finger came down; negative to the left. */
  readonly deltaX: number;
  readonly ended: boolean;
}

/** Below this a touch is a tap. */
const SLOP_PX = 10;

/** Tells of horizontal pans on an element until the signal aborts. */
export function listenToPans(element: HTMLElement, signal: AbortSignal, heard: (event: PanEvent) => void): void {
  let start: PointerEvent | undefined;
  const tell = (event: PointerEvent, ended: boolean): void => {
    if (!start || !(start.target instanceof Element)) return;
    const deltaX = event.clientX - start.clientX;
    if (Math.abs(deltaX) < SLOP_PX || Math.abs(deltaX) < Math.abs(event.clientY - start.clientY)) return;
    const direction = deltaX < 0 ? GridSwipeType.LeftSwipe : GridSwipeType.RightSwipe;
    heard({ target: start.target, direction, deltaX, ended });
  };
  const listen = (
    type: 'pointerdown' | 'pointermove' | 'pointerup' | 'pointercancel',
    act: (e: PointerEvent) => void,
  ) => {
    element.addEventListener(type, act, { signal, passive: true });
  };
  listen('pointerdown', event => {
    start = event;
  });
  listen('pointermove', event => {
    tell(event, false);
  });
  listen('pointerup', event => {
    tell(event, true);
    start = undefined;
  });
  listen('pointercancel', () => {
    start = undefined;
  });
}
