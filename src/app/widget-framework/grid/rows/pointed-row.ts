/**
 * Tells in which row the user is: where his keys have led him, or where he has clicked last. A focus that comes back
 * from a window that was closed is no choice of his.
 */
export function followPointedRow(element: HTMLElement, signal: AbortSignal, point: (rowId: string) => void): void {
  const tell = ({ target }: Event): void => {
    const rowId = target instanceof Element ? target.closest('[row-id]')?.getAttribute('row-id') : undefined;
    if (rowId) point(rowId);
  };
  element.addEventListener('mousedown', tell, { signal });
  element.addEventListener(
    'focusin',
    event => {
      if (event.relatedTarget instanceof Node && element.contains(event.relatedTarget)) tell(event);
    },
    { signal },
  );
}
