import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { OptionStrategyType, OptionType, readContractCode } from '@protocol/codes/options';
import { OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { OptionOrderSubmissionType, OrderSubmissionType as Submission } from '@app/constants/order-submission-types';
import { HoldingRecord, OrderRecord } from '@protocol/trade/records';
import { OrderToSend } from '@app/core/trade/request-populater/order-to-send';
import { acmeContract } from '../../../testing/acme-contract';
import { useHeadlessClient } from '../../../testing/headless-client';
import { TradingCustomer } from '../../../testing/trading-customer';
import { ExchangeDataStore } from '../market-data/quotes/exchange-data-store';
import { AccountSummaryDataStore } from './accounts/account-summary-data-store';
import { OptionOrderEntity } from './orders/option-order-entity';
import { ExchangeRateDataStore, rateFor } from './rates/exchange-rate-data-store';

const { Buy, BuyToCover, Sell, ShortSell } = OrderSides;
const { FILLED } = OrderStatus;
const { Limit, Market } = OrderTypes;

/** Funds and strategies are taken up within the first of these times, and settled within the second. */
const TAKEN_UP_MS = 1000;
const SETTLEMENT_MS = 31_000;

describe('The books of the client, by product,', () => {
  const { brokerage, client } = useHeadlessClient();

  const enter = async (userName: string): Promise<TradingCustomer> => {
    await client.logIn(userName);
    return new TradingCustomer(brokerage, userName);
  };

  const share = {
    orderSubmissionType: Submission.NormalOrder,
    side: Buy,
    orderType: Limit,
    tifType: TifTypes.DAY_ORDER,
  };
  const dollars = { ...share, securityAccountNumber: 'S1002' };
  const investment = { side: Buy, securityAccountNumber: 'S1003', exchangeCode: 'CFSFUNDS' };

  /** Trades at once: the price is well on the other side of the market. */
  async function trade(customer: TradingCustomer, symbol: string, order: OrderToSend): Promise<OrderRecord> {
    const [exchangeCode, symbolCode] = symbol.split('~');
    const isPurchase = order.side === Buy || order.side === BuyToCover;
    const orderPrice = await customer.priceNear(symbol, isPurchase ? 1.02 : 0.98);
    const placed = await customer.submit({ exchangeCode, symbolCode, orderPrice, ...order });
    await customer.agree(placed, { orderStatus: FILLED });
    return placed;
  }

  it('follow shares, parts of shares, short sales, coins and metals', async () => {
    const sara = await enter('sara');
    await trade(sara, 'NSDQ~ACME', { ...share, securityAccountNumber: 'S1001', orderQuantity: 13 });
    const part = { isFractionalTrading: true, byOrderQuantity: false, orderType: Market, orderPrice: '--' };
    await trade(sara, 'NSDQ~ACME', { ...dollars, ...part, orderVal: 77.77 });
    await trade(sara, 'NYSE~ALHI', { ...dollars, side: ShortSell, orderQuantity: 11 });
    await trade(sara, 'NYSE~ALHI', { ...dollars, side: BuyToCover, orderQuantity: 41 });
    await trade(sara, 'BINANCE~BEEKUSD', {
      ...dollars,
      orderSubmissionType: Submission.CryptoOrder,
      orderQuantity: 12.5,
    });
    await trade(sara, 'ZURAVER~XAU', { ...dollars, orderSubmissionType: Submission.SpotOrder, orderQuantity: 1 });
  });

  it('take as many dinars for dollar shares as their confirmation tells', async () => {
    const sara = await enter('sara');
    const balance = () => TestBed.inject(AccountSummaryDataStore).getAccount('S1001')?.balance ?? NaN;
    await sara.agree(); // the balances are there
    const before = balance();
    const placed = await trade(sara, 'NSDQ~ACME', { ...share, securityAccountNumber: 'S1001', orderQuantity: 13 });
    const netOrderValue = Number(sara.orderOf(placed)?.netOrderValue);
    const rate = TestBed.inject(ExchangeRateDataStore).getCurrencyRate('KWD', 'USD', rateFor(Buy));
    expect(before - balance()).toBeCloseTo(netOrderValue * rate, 2);
  });

  it('follow funds, strategies and bonds', async () => {
    const sara = await enter('sara');
    const fund = { ...investment, symbolCode: 'FASIAA', investmentId: 'S1003-FASIAA' };
    const strategy = { ...investment, symbolCode: 'SBASIA', investmentId: 'S1003-SBASIA' };
    const orders = [
      { ...fund, orderSubmissionType: Submission.TopUpFundOrder, investmentAmount: 1000.55 },
      {
        ...fund,
        orderSubmissionType: Submission.RedeemFundOrder,
        side: Sell,
        orderQuantity: 10.5,
        isPartialRedeem: true,
      },
      { ...investment, orderSubmissionType: Submission.NewFundOrder, symbolCode: 'FBANKB', investmentAmount: 2000 },
      { ...strategy, orderSubmissionType: Submission.TopUpInvestmentOrder, investmentAmount: 1500 },
      { ...strategy, orderSubmissionType: Submission.RedeemInvestmentOrder, side: Sell, orderQuantity: 5000 },
    ];
    for (const order of orders) {
      const placed = await sara.submit(order);
      await sara.agree(placed, { orderStatus: OrderStatus.PENDING_NEW });
      for (const shift of [TAKEN_UP_MS, SETTLEMENT_MS]) await brokerage.control('clock', { shift });
      await sara.agree(placed, { orderStatus: FILLED });
    }
    const bond = { ...share, orderSubmissionType: Submission.FixedIncomeOrder, securityAccountNumber: 'S1004' };
    const { positionId = '' } = await trade(sara, 'BOND~B1', { ...bond, investmentAmount: 20_000 });
    await trade(sara, 'BOND~B1', { ...bond, side: Sell, positionId, investmentAmount: 10_000 });
    await trade(sara, 'BOND~B1', { ...bond, side: Sell, positionId, investmentAmount: 10_000 });
  });

  it('follow options, also those that belong together', async () => {
    const sara = await enter('sara');
    const stock = (exchange: string, symbol: string) =>
      TestBed.inject(ExchangeDataStore).getOrAddStock([exchange, symbol]);
    const leg = (contract: string, orderSide: OrderSides) => ({ orderSide, stockEntity: stock('OPRA', contract) });
    const { holdings } = await brokerage.control<{ holdings: readonly HoldingRecord[] }>('read', { user: 'sara' });
    const codes = holdings.map(({ symbol = '' }) => symbol);
    const heldPut = codes.find(code => readContractCode(code)?.optionType === OptionType.Put) ?? '';
    const [call, dearCall] = [100, 105].map(strike => acmeContract(OptionType.Call, strike)) as [string, string];
    const put = acmeContract(OptionType.Put, 100);
    const { CoveredCall, LongCall, LongPut, LongStraddle } = OptionStrategyType;
    const orders = [
      { selectedStrategy: LongCall, orderPrice: 30, legsList: [leg(dearCall, Buy)] },
      { selectedStrategy: LongPut, orderPrice: 0.5, legsList: [leg(heldPut, Sell)] },
      { selectedStrategy: LongStraddle, orderPrice: 40, legsList: [leg(call, Buy), leg(put, Buy)] },
      { selectedStrategy: CoveredCall, orderPrice: 0.5, legsList: [leg(dearCall, ShortSell)] },
      { selectedStrategy: CoveredCall, orderPrice: 20, legsList: [leg(dearCall, BuyToCover)] },
    ];
    const terms = { ...dollars, orderSubmissionType: OptionOrderSubmissionType.orderSubmit, orderQuantity: 1 };
    for (const order of orders) {
      const baseObject = stock('NSDQ', 'ACME');
      const instrument = { exchangeCode: 'NSDQ', symbolCode: 'ACME', optionEntity: { baseObject } };
      const placed = await sara.submit(new OptionOrderEntity({ ...terms, ...instrument, ...order }));
      await sara.agree(placed, { orderStatus: FILLED });
    }
  });

  it('follow positions that are traded on a deposit', async () => {
    const huda = await enter('huda');
    const difference = { ...share, orderSubmissionType: Submission.CFDOrder, securityAccountNumber: 'S1205' };
    const currencies = { ...share, orderSubmissionType: Submission.ForexOrder, securityAccountNumber: 'S1206' };
    await trade(huda, 'STCFD~XAU', { ...difference, orderQuantity: 0.25 });
    await trade(huda, 'STFX~EURUSD', { ...currencies, side: Sell, orderQuantity: 30_000 });
  });

  it('are those of whoever is logged in, also when he was away', async () => {
    const sara = await enter('sara');
    const symbol = { exchangeCode: 'GLF', symbolCode: '1011', securityAccountNumber: 'S1001' };
    const orderPrice = await sara.priceNear('GLF~1011', 0.97);
    const placed = await sara.submit({ ...share, ...symbol, orderQuantity: 1000, orderPrice });
    await brokerage.control('drop', { user: 'sara', channel: 'Trade', seconds: 1 });
    await brokerage.control('fill', { orderId: placed.clientOrderId, quantity: 333 });
    await vi.waitFor(() => sara.agree(placed, { filledQty: 333 }));
    await client.logOut();
    await client.authenticate('nina');
    await new TradingCustomer(brokerage, 'nina').agree();
  });
});
