/** Other devices have asked for the menu by then. */
const HELD_MS = 700;
/** A finger never lies quite still. */
const SLOP_PX = 10;

/** Asks for the menu of what a finger rests on, until the signal aborts: an iPhone doesn't do so by itself. */
export function askForMenuOnLongPress(element: HTMLElement, signal: AbortSignal): void {
  let start: PointerEvent | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let hasAsked = false;
  const end = () => {
    clearTimeout(timer);
  };
  const ask = () => {
    if (!start?.target) return;
    const { clientX, clientY, target } = start;
    hasAsked = true;
    target.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true, clientX, clientY }));
  };
  const onDown = (event: PointerEvent) => {
    end();
    start = event;
    hasAsked = false;
    if (event.pointerType === 'touch') timer = setTimeout(ask, HELD_MS);
  };
  const onMove = ({ clientX, clientY }: PointerEvent) => {
    if (start && Math.hypot(clientX - start.clientX, clientY - start.clientY) > SLOP_PX) end();
  };
  /** The finger that goes up must not press what has opened below it. */
  const onTouchEnd = (event: Event) => {
    if (hasAsked) event.preventDefault();
  };
  element.addEventListener('pointerdown', onDown, { signal, passive: true });
  element.addEventListener('pointermove', onMove, { signal, passive: true });
  element.addEventListener('touchend', onTouchEnd, { signal });
  for (const type of ['pointerup', 'pointercancel', 'contextmenu']) element.addEventListener(type, end, { signal });
  signal.addEventListener('abort', end);
}
