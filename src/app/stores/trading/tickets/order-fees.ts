import { inject } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { FeatureConfig } from '@app/config/feature-config';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { setFields } from '@app/core/live/set-fields';
import { Charge } from '../orders/order-fields';
import { OrderEntity } from '../orders/order-entity';
import { OrderQuestion } from './order-question';

/** The question what an order costs on top of its value. The answer is written into the order. */
export function injectFeesQuestion(order: () => OrderEntity): OrderQuestion<TradeRequests.OrderCommision> {
  const commonHelperService = inject(CommonHelperService);
  return new OrderQuestion(TradeRequests.OrderCommision, data => {
    const { commission, vat, stampDuty } = data as Readonly<Record<string, Charge>>;
    const isFree = commonHelperService.isFeatureDisabledForCustomisation(FeatureConfig.StampDutyFee);
    setFields(order(), { commission, vat, stampDuty: isFree ? 0 : stampDuty });
  });
}
