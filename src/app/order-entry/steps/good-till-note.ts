import { TifTypes } from '@protocol/codes/orders';
import { Translations } from '@app/core/localization/translations';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';

/** What the brokerage does with orders that it watches itself. */
export function goodTillNote(
  { isInternalhandledGtcGtd, tifType }: Pick<OrderEntity, 'isInternalhandledGtcGtd' | 'tifType'>,
  texts: Translations,
): string | undefined {
  if (!isInternalhandledGtcGtd) return undefined;
  if (tifType === TifTypes.GOOD_TILL_DATE) return texts.INTERNAL_HANDLED_GTD_INFO_MSG;
  return tifType === TifTypes.GOOD_TILL_CANCEL ? texts.INTERNAL_HANDLED_GTC_INFO_MSG : undefined;
}
