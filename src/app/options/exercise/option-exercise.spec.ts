/*
 * Opens the exercise ticket as a Material dialog on a `TradingDesk` and watches it from outside:
 * by the number of open dialogs in the first test, by the text of its form in the second. Both
 * tests list the contract before they open the dialog, and both poll, since the component settles
 * some time after it was opened.
 */
import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { HoldingType } from '@protocol/codes/accounts';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { OrderTicketCommunicationType } from '@app/constants/order-tickets';
import { NotificationTypes } from '@app/core/events/notification-types';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { holdingRecord } from '@app/stores/trading/portfolio/testing';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OptionExerciseComponent } from './option-exercise.component';

it('closes the window of an exercise that was found late, and no other', async () => {
  const desk = new TradingDesk();
  desk.list('C100', { assetClass: AssetClassTypes.Options });
  const place = { exchangeCode: 'GLF', symbolCode: 'C100', securityAccountNumber: 'S1', holdingType: HoldingType.Long };
  const dialogs = TestBed.inject(MatDialog);
  const { componentInstance } = dialogs.open(OptionExerciseComponent, { data: place });
  // The messages below are sent only once the ticket holds its contract; `open` returns before
  // that.
  await expect.poll(() => componentInstance.orderEntity.symbolCode).toBe('C100');
  const tell = (invokedOutletId: string | undefined) => {
    const type = OrderTicketCommunicationType.OrderSubmit;
    desk.bus.notify(NotificationTypes.OrderTicketCommunication, { type, invokedOutletId, isLate: true });
  };
  // A late submission from another outlet has to leave the count at one. Only the message that
  // carries the component's own `outletId` may bring it to zero.
  tell('another');
  expect(dialogs.openDialogs).toHaveLength(1);
  tell(componentInstance.outletId);
  await expect.poll(() => dialogs.openDialogs.length).toBe(0);
});

it('says why not all contracts can be exercised', async () => {
  const desk = new TradingDesk();
  desk.list('C100', { assetClass: AssetClassTypes.Options });
  TestBed.inject(PortfolioDataStore); // listens from now on
  // Three contracts are held and one is bound by a pending sale, so 3 − 1 = 2 are left to
  // exercise. This gap is what the form has to explain.
  const holdingList = [holdingRecord('S1', 'GLF~C100', { qty: 3, sellPending: 1 })];
  const data = { isFullList: 1, securityAccountList: ['S1'], holdingList };
  desk.surroundings.answers.receive(TradeMetaGroups.Inquiry, InquiryResponseTypes.Portfolio, data);
  const place = { exchangeCode: 'GLF', symbolCode: 'C100', securityAccountNumber: 'S1', holdingType: HoldingType.Long };
  TestBed.inject(MatDialog).open(OptionExerciseComponent, { data: place });
  await expect
    .poll(() => document.querySelector('app-option-exercise form')?.textContent)
    .toContain('EXERCISE_OTHERS_BUSY');
});
