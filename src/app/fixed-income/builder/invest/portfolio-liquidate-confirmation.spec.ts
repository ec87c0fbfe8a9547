/*
 * Opens the liquidation window for a portfolio in USD, confirms it and compares the request that
 * goes out. The sale has to name the security account whose cash account is in the portfolio's
 * currency.
 */
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { RovoService } from '@app/core/advisory/rovo.service';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { PortfolioLiquidateConfirmationComponent } from './portfolio-liquidate-confirmation.component';

it('sells a portfolio into the account in its currency, also where another one has the same number', async () => {
  const sendToRovo = vi.fn(() => Promise.resolve({ header: {}, data: { actionStatus: 1 } }));
  const portfolio = {
    portfolioId: 'P1',
    name: 'Mine',
    isVirtual: 0,
    currency: 'USD',
    value: 5000,
    returnPercentage: 1,
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: MatDialogRef, useValue: { close: vi.fn() } },
      { provide: MAT_DIALOG_DATA, useValue: portfolio },
      { provide: RovoService, useValue: { sendToRovo } },
    ],
  });
  const desk = new TradingDesk();
  // Both entries have cash account C1, so a search by that number alone would stop at S1. Only the
  // currency tells them apart, and USD leads to S2.
  TestBed.inject(TradeUserDataStore).userEntity.portfolioList = [
    { securityAccountNumber: 'S1', cashAccountNumber: 'C1', cashAccountCurrency: 'KWD' },
    { securityAccountNumber: 'S2', cashAccountNumber: 'C1', cashAccountCurrency: 'USD' },
  ];
  await (await desk.open(PortfolioLiquidateConfirmationComponent)).componentInstance.liquidate();
  const sale = { portfolioId: 'P1', isVirtual: 0, securityAccountNumber: 'S2' };
  // The whole object is compared, so a name or a value of the portfolio sent along would fail here
  // too.
  expect(sendToRovo).toHaveBeenCalledWith(RovoRequestTypes.PortfolioLiquidate, sale, undefined);
});
