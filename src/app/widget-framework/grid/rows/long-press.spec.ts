/*
 * Checks when a resting finger leads to a contextmenu event, with fake timers in place of waiting.
 * Pointer events start at a cell and bubble to the element that listens, as does the event asked
 * for.
 */
import { askForMenuOnLongPress } from './long-press';

describe('askForMenuOnLongPress', () => {
  const element = document.createElement('div');
  const cell = element.appendChild(document.createElement('span'));
  const asked = vi.fn();
  let listening: AbortController;

  const touch = (type: string, clientX = 50) => {
    cell.dispatchEvent(new PointerEvent(type, { bubbles: true, pointerType: 'touch', clientX, clientY: 20 }));
  };

  beforeEach(() => {
    vi.useFakeTimers();
    asked.mockClear();
    // One signal ends the listeners of the code and of the test, so none pile up on the shared
    // element.
    listening = new AbortController();
    askForMenuOnLongPress(element, listening.signal);
    element.addEventListener('contextmenu', asked, { signal: listening.signal });
  });
  afterEach(() => {
    listening.abort();
    vi.useRealTimers();
  });

  it('asks once for what the finger rests on', () => {
    touch('pointerdown');
    // Three pixels are within the slop of 10, and the menu is still asked for where the finger
    // came down, at 50.
    touch('pointermove', 53);
    vi.advanceTimersByTime(2000);
    expect(asked).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ target: cell, clientX: 50, clientY: 20 }));
  });

  it.each([
    ['goes up', () => touch('pointerup')],
    ['scrolls', () => touch('pointercancel')],
    ['swipes', () => touch('pointermove', 80)],
    ['leaves with the list', () => listening.abort()],
  ])('asks for nothing when the finger %s', (_, act) => {
    touch('pointerdown');
    act();
    vi.advanceTimersByTime(2000);
    expect(asked).not.toHaveBeenCalled();
  });

  it('leaves it to devices that ask by themselves', () => {
    touch('pointerdown');
    // Still before the 700 ms of the timer, which the device's own event then clears.
    vi.advanceTimersByTime(500);
    cell.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true }));
    vi.advanceTimersByTime(2000);
    expect(asked).toHaveBeenCalledTimes(1);
  });
});
