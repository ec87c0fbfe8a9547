import { RowSwipes } from './row-swipes';
import { GridSwipeType, SwipeButton } from './swipe-button';

const { LeftSwipe, RightSwipe } = GridSwipeType;
const remove: SwipeButton = { buttonKey: 'DELETE', swipeType: LeftSwipe, buttonText: 'x' };
const buy: SwipeButton = { buttonKey: 'B', swipeType: RightSwipe, buttonText: 'B' };

describe('RowSwipes', () => {
  const element = document.createElement('div');
  const rowMarks = () =>
    [...element.querySelectorAll('.ag-row')].map(row => row.className.replace('ag-row', '').trim());
  const rowAt = (index: number) => element.querySelectorAll('.ag-row')[index] ?? element;

  /** Swipes in steps, as fingers do. */
  function swipe(swipes: RowSwipes<unknown>, index: number, ...path: number[]): void {
    path.forEach((deltaX, step) => {
      const direction = deltaX < 0 ? LeftSwipe : RightSwipe;
      swipes.follow({ target: rowAt(index), direction, deltaX, ended: step === path.length - 1 });
    });
  }

  function swipesWith(...buttons: SwipeButton[]): RowSwipes<unknown> {
    const rows = '<div class="ag-row"></div>'.repeat(2);
    element.innerHTML = `<div class="ag-grid-scrolling-container">${rows}</div>`;
    return new RowSwipes({ api: undefined, swipperButtonsConfigArray: buttons }, element, () => {});
  }

  it('opens a row from 60 pixels on, where there are buttons', () => {
    const swipes = swipesWith(remove);
    swipe(swipes, 0, -59);
    swipe(swipes, 0, 80);
    expect(rowMarks()).toEqual(['', '']);
    swipe(swipes, 0, -20, -60);
    expect(rowMarks()).toEqual(['swiped swiped-left', '']);
    expect(swipes.isSwipeAreaVisible).toBe(true);
  });

  it('keeps one row open, and closes it by a swipe back that opens nothing', () => {
    const swipes = swipesWith(remove, buy);
    swipe(swipes, 0, -70);
    swipe(swipes, 1, -70);
    expect(rowMarks()).toEqual(['', 'swiped swiped-left']);
    swipe(swipes, 1, 20, 70, 90);
    expect(rowMarks()).toEqual(['', '']);
    swipe(swipes, 1, 70);
    expect(rowMarks()).toEqual(['', 'swiped swiped-right']);
  });

  it('uncovers what the row offers', () => {
    const swipes = swipesWith({ ...buy, isOffered: () => false }, { ...buy, buttonText: 'Order' });
    swipes.addContainers();
    swipe(swipes, 0, 70);
    expect([...rowAt(0).querySelectorAll('button')].map(({ textContent }) => textContent)).toEqual(['Order']);
  });

  it('gives each row only the containers that it has buttons for, once', () => {
    const swipes = swipesWith(remove);
    swipes.addContainers();
    swipes.addContainers();
    expect(element.querySelectorAll('.right-side')).toHaveLength(2);
    expect(element.querySelectorAll('.left-side')).toHaveLength(0);
  });
});
