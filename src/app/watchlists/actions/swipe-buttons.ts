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
  return [
    ...(isOwnList ? [remove] : []),
    trade(SwipeAction.Buy, texts.BUY, 'btn-primary-green'),
    trade(SwipeAction.Sell, texts.SELL, red),
  ];
}

function trade(action: SwipeAction, buttonText: string, buttonClass: string): SwipeButton {
  return { buttonKey: action, buttonText, buttonClass, swipeType: GridSwipeType.RightSwipe };
}
