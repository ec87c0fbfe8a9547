import { TestBed } from '@angular/core/testing';
import { AccountSummaryDataStore } from '../accounts/account-summary-data-store';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { TradingSurroundings } from '../testing';
import { PurchaseMoneyService } from './purchase-money.service';

it('counts no credit in pounds as dinars where there is no exchange rate', () => {
  TestBed.configureTestingModule({ providers: new TradingSurroundings().providers });
  const securityAccountNumber = 'S1';
  TestBed.inject(AccountSummaryDataStore).updateAccountSummaryList([{ securityAccountNumber, currency: 'GBP' }]);
  const marginableBuyingPower = { overNightMarginBuyingPower: 400, currency: 'GBP' };
  const order = new OrderTicketEntity({ securityAccountNumber, marginableBuyingPower });
  const amountIn = (currency: string) => TestBed.inject(PurchaseMoneyService).moneyFor(order, currency)?.amount;
  expect([amountIn('GBP'), amountIn('KWD')]).toEqual([400, undefined]);
});
