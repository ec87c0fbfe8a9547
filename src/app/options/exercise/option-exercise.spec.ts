import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { HoldingType } from '@protocol/codes/accounts';
import { OrderTicketCommunicationType } from '@app/constants/order-tickets';
import { NotificationTypes } from '@app/core/events/notification-types';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OptionExerciseComponent } from './option-exercise.component';

it('closes the window of an exercise that was found late, and no other', async () => {
  const desk = new TradingDesk();
  desk.list('C100', { assetClass: AssetClassTypes.Options });
  const place = { exchangeCode: 'GLF', symbolCode: 'C100', securityAccountNumber: 'S1', holdingType: HoldingType.Long };
  const dialogs = TestBed.inject(MatDialog);
  const { componentInstance } = dialogs.open(OptionExerciseComponent, { data: place });
  await expect.poll(() => componentInstance.orderEntity.symbolCode).toBe('C100');
  const tell = (invokedOutletId: string | undefined) => {
    const type = OrderTicketCommunicationType.OrderSubmit;
    desk.bus.notify(NotificationTypes.OrderTicketCommunication, { type, invokedOutletId, isLate: true });
  };
  tell('another');
  expect(dialogs.openDialogs).toHaveLength(1);
  tell(componentInstance.outletId);
  await expect.poll(() => dialogs.openDialogs.length).toBe(0);
});
