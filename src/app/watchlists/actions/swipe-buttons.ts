import { GridSwipeType, SwipeButton } from '@app/widget-framework/grid/rows/swipe-button';

export enum SwipeAction {
  Delete = 'DELETE',
  Buy = 'B',
  Sell = 'S',
}

type ButtonTexts = Readonly<Record<'BUY' | 'SELL' | 'SUBSCRIBE' | 'REDEEM' | 'REMOVE_FROM_WATCHLIST', string>>;
type IsFund = (row: unknown) => boolean;

/** What a finger uncovers beside a row; only from their own lists customers can take symbols. */
export function swipeButtons(isOwnList: boolean, isFund: IsFund, texts: ButtonTexts): readonly SwipeButton[] {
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
    ...trades(texts.BUY, texts.SELL, row => !isFund(row)),
    ...trades(texts.SUBSCRIBE, texts.REDEEM, isFund),
  ];
}

function trades(buy: string, sell: string, isOffered: (row: unknown) => boolean): readonly SwipeButton[] {
  const common = { swipeType: GridSwipeType.RightSwipe, isOffered };
  return [
    { buttonKey: SwipeAction.Buy, buttonText: buy, buttonClass: 'btn-primary-green', ...common },
    { buttonKey: SwipeAction.Sell, buttonText: sell, buttonClass: 'btn-primary-red', ...common },
  ];
}
