/*
 * Builds the buttons that lie behind a swiped grid row: removal for a left swipe, buy and sell for
 * a right one. The caller passes the translated texts and says whether the list is the customer's
 * own.
 */
import { GridSwipeType, SwipeButton } from '@app/widget-framework/grid/rows/swipe-button';

export enum SwipeAction {
  Delete = 'DELETE',
  Buy = 'B',
  Sell = 'S',
}

type ButtonTexts = Readonly<Record<'BUY' | 'SELL' | 'REMOVE_FROM_WATCHLIST', string>>;

/** What a finger uncovers beside a row; only from their own lists customers can take symbols. */
export function swipeButtons(isOwnList: boolean, texts: ButtonTexts): readonly SwipeButton[] {
  const red = 'btn-primary-red';
  const remove: SwipeButton = {
    buttonKey: SwipeAction.Delete,
    swipeType: GridSwipeType.LeftSwipe,
    buttonIcon: 'fa fa-trash',
    buttonLabel: texts.REMOVE_FROM_WATCHLIST,
    buttonClass: red,
  };
  const swipeType = GridSwipeType.RightSwipe;
  // For a list of somebody else the spread adds nothing: two buttons remain, and a left swipe has
  // none.
  return [
    ...(isOwnList ? [remove] : []),
    { buttonKey: SwipeAction.Buy, buttonText: texts.BUY, buttonClass: 'btn-primary-green', swipeType },
    { buttonKey: SwipeAction.Sell, buttonText: texts.SELL, buttonClass: red, swipeType },
  ];
}
