import { inject } from '@angular/core';
import { CanActivateFn, Params, Router } from '@angular/router';
import { OrderSides } from '@protocol/codes/orders';
import { viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DynamicRouterDataService } from '@app/core/navigation/dynamic-router-data.service';
import { ViewParameters } from '@app/core/navigation/navigation.service';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';

type AddressedOrder = Partial<
  Pick<OrderTicketEntity, 'clientOrderId' | 'isAmendOrder' | 'securityAccountNumber' | 'side'>
>;

/**
 * What the address of a ticket on phones tells of its order, which itself is handed over only once. Whoever loads the page
 * anew goes on with the same side and portfolio; of an order that is changed the address names the order alone.
 */
export function addressOfOrder(order: AddressedOrder): ViewParameters {
  const { clientOrderId: changedOrder, isAmendOrder, securityAccountNumber, side } = order;
  return isAmendOrder ? { changedOrder } : { side: side ?? undefined, securityAccountNumber };
}

export function orderInAddress({ securityAccountNumber, side }: Params): {
  readonly securityAccountNumber?: string | undefined;
  readonly side?: OrderSides | undefined;
} {
  return {
    securityAccountNumber: typeof securityAccountNumber === 'string' ? securityAccountNumber : undefined,
    side: readSide(side),
  };
}

export function readSide(side: unknown): OrderSides | undefined {
  const sides = [OrderSides.Buy, OrderSides.Sell, OrderSides.ShortSell, OrderSides.BuyToCover];
  return sides.find(known => known === side);
}

/**
 * Without the order that it was to change, a ticket knows no more than a symbol, and would buy it. Its address leads to the
 * order as it stands now, and from there to whatever can still be changed.
 */
export const leadToChangedOrder: CanActivateFn = ({ queryParams, routeConfig }) => {
  const clientOrderId: unknown = queryParams['changedOrder'];
  const isHanded = inject(DynamicRouterDataService).routeData?.childPath === routeConfig?.path;
  if (typeof clientOrderId !== 'string' || isHanded) return true;
  const order = `/${String(viewList[WidgetTypes.OrderDetail].url)}`;
  return inject(Router).createUrlTree([order], { queryParams: { clientOrderId } });
};
