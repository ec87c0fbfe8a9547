import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AccountCategory } from '@protocol/codes/accounts';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { AccountSummaryRecord, PortfolioRecord } from '@protocol/trade/records';
import { TradeRequests } from '@protocol/trade/requests';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { ExchangeRateDataStore } from '../rates/exchange-rate-data-store';
import { TradeInquiries } from '../response-handler/trade-inquiries.service';
import { TradingSurroundings, loadCurrencies } from '../testing';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { AccountSummaryDataStore } from './account-summary-data-store';
import { HoldingSummaries } from './holding-summaries';
import { TreasurySavings } from './treasury-savings.service';

const { CFD, EQUITY, FIXED_INCOME, FUTURES } = AccountCategory;

/** Two portfolios on one cash account in dinars, and two on one in dollars. */
const portfolioList: readonly PortfolioRecord[] = [
  {
    securityAccountNumber: 'S1',
    accountCategory: EQUITY,
    treasuryEnabled: 1,
    cashAccountNumber: 'C1',
    cashAccountCurrency: 'KWD',
  },
  { securityAccountNumber: 'S2', accountCategory: FIXED_INCOME, cashAccountNumber: 'C1', cashAccountCurrency: 'KWD' },
  { securityAccountNumber: 'S3', accountCategory: CFD, cashAccountNumber: 'C2', cashAccountCurrency: 'USD' },
  { securityAccountNumber: 'S4', accountCategory: FUTURES, cashAccountNumber: 'C1', cashAccountCurrency: 'KWD' },
];

function summary(securityAccountNumber: string, values: Partial<AccountSummaryRecord> = {}): AccountSummaryRecord {
  const portfolio = portfolioList.find(entry => entry.securityAccountNumber === securityAccountNumber);
  const { cashAccountNumber, cashAccountCurrency: currency } = portfolio ?? {};
  return { securityAccountNumber, cashAccountNumber, currency, ...values };
}

/** Holdings worth as much as the table says, in any currency. */
function holdingsWorth(values: Readonly<Record<string, number>>, interest = 0): HoldingSummaries {
  return {
    getHoldingSummary: portfolio => ({
      MARKET_VAL: values[portfolio] ?? 0,
      COST_VAL: 0,
      GAIN_LOSS: 0,
      GAIN_LOSS_PER: 0,
      ACC_INTEREST: interest,
    }),
    canConvert: () => true,
  };
}

describe('AccountSummaryDataStore', () => {
  let surroundings: TradingSurroundings;
  let store: AccountSummaryDataStore;
  let lent: number;
  let asked: unknown[];
  const receive = (...buyingPowerList: readonly AccountSummaryRecord[]) => {
    surroundings.answers.receive(TradeMetaGroups.Inquiry, InquiryResponseTypes.BuyingPower, { buyingPowerList });
  };

  beforeEach(() => {
    surroundings = new TradingSurroundings();
    [lent, asked] = [0, []];
    const ask = (_: TradeRequests, portfolios: unknown) => {
      asked.push(portfolios);
      const data = { portfolioRecords: [{ currency: 'USD', investmentAmount: lent }] };
      return Promise.resolve({ kind: 'answered', data });
    };
    TestBed.configureTestingModule({
      providers: [...surroundings.providers, { provide: TradeInquiries, useValue: { ask } }],
    });
    store = TestBed.inject(AccountSummaryDataStore);
    loadCurrencies();
    TestBed.inject(TradeUserDataStore).updateCustomer({ data: { userId: '1', portfolioList } });
    TestBed.inject(ExchangeRateDataStore).updateStore({
      data: { exchangeRateList: [
        { buyCurrency: 'USD', targetCurrency: 'KWD', buyRate: 0.3, sellRate: 0.4 },
        { buyCurrency: 'KWD', targetCurrency: 'USD', buyRate: 3, sellRate: 4 },
      ] },
    }); // prettier-ignore
  });

  it('shares the cash among the portfolios of a cash account, but only what a record tells', () => {
    const loaded: unknown[] = [];
    store.getDataLoadedObserver().subscribe(value => loaded.push(value));
    receive(summary('S1', { balance: 500, buyingPower: 400, unrealizedSales: 7 }), summary('S2'));
    receive(summary('S2', { buyingPower: 300 }));
    expect(store.getAccount('S1')).toMatchObject({ balance: 500, buyingPower: 300, unrealizedSales: 7 });
    expect(store.getAccount('S2')).toMatchObject({ balance: 500, buyingPower: 300, unrealizedSales: 0 });
    expect(store.cashAccountSummaryList.get('C1')).toEqual([store.getAccount('S1'), store.getAccount('S2')]);
    receive();
    expect(loaded).toEqual([{}, 1, 1]);
  });

  it('forgets the margin of positions that are closed, and keeps the money that can be spent', () => {
    receive(summary('S3', { balance: 10, buyingPower: 9, blockAmount: 4, cfdBlock: 5, marginLevel: 150 }));
    receive(summary('S3', { balance: 12 }));
    const free = { balance: 12, buyingPower: 9, blockAmount: 0, cfdBlock: 0, marginLevel: 0 };
    expect(store.getAccount('S3')).toMatchObject(free);
  });

  it('finds the cash account of a portfolio that was first told of without one', () => {
    receive({ securityAccountNumber: 'S1', buyingPower: 400 });
    receive(summary('S1', { balance: 500 }), summary('S2'));
    expect(store.getAccount('S2')).toMatchObject({ balance: 500, buyingPower: 400 });
    expect(store.getAccountNetWorth('C1', 'KWD')).toBe(500);
  });

  it('counts the money of each account that no record joins to another, in the currency of its portfolio', () => {
    const { userEntity } = TestBed.inject(TradeUserDataStore);
    userEntity.portfolioList = [
      { securityAccountNumber: 'S1', cashAccountCurrency: 'KWD' },
      { securityAccountNumber: 'S2', cashAccountCurrency: 'KWD' },
    ];
    receive({ securityAccountNumber: 'S1', balance: 10 }, { securityAccountNumber: 'S2', balance: 5 });
    expect(store.getSelectedPortfolioValuation('ALL', 'KWD').cash).toBe(15);
    expect([store.getAccount('S1')?.balance, store.getAccount('S1')?.currency]).toEqual([10, 'KWD']);
  });

  it('keeps the money of two currencies apart where both accounts have one number', () => {
    const dollars = { cashAccountNumber: 'C1', currency: 'USD' };
    receive(summary('S1', { balance: 500 }), summary('S3', { balance: 100, ...dollars }), summary('S2'));
    receive(summary('S3', { balance: 200, ...dollars }));
    expect(['S1', 'S2', 'S3'].map(number => store.getAccount(number)?.balance)).toEqual([500, 500, 200]);
    expect(store.getSelectedPortfolioValuation('ALL', 'KWD').cash).toBe(560);
    expect([store.getAccountNetWorth('C1', 'KWD'), store.getAccountNetWorth('C1', 'KWD', 'KWD')]).toEqual([560, 500]);
  });

  it.each([
    { name: 'the default and what others have beyond it', isDefault: 1, powers: [100, 250], all: 250 },
    { name: 'the default alone where others have less', isDefault: 1, powers: [100, 50], all: 100 },
    { name: 'what others have where the default is in debt', isDefault: 1, powers: [-300, 50], all: 50 },
    { name: 'the sum where no account is the default', isDefault: 0, powers: [100, 50], all: 150 },
  ])('buys for $name', ({ isDefault, powers: [first, second], all }) => {
    const dollars = { currency: 'USD' };
    receive(summary('S1', { buyingPower: first, isDefault, ...dollars }));
    receive(summary('S3', { buyingPower: second, ...dollars }));
    expect([store.getBuyingPowerRawValue('ALL', 'USD'), store.getBuyingPowerRawValue('All', 'USD')]).toEqual([
      all,
      all,
    ]);
  });

  it('takes the debt of one account off nothing that another can spend or move', () => {
    receive(summary('S1', { buyingPower: -50, cashForTransfer: 0, unrealizedSales: 30 }));
    receive(summary('S3', { buyingPower: 300, cashForTransfer: 300 }));
    expect([store.getBuyingPowerRawValue('S1', 'KWD'), store.getMovableCash('ALL', 'KWD')]).toEqual([0, 90]);
  });

  it('tells for how much a portfolio can buy in other money: its own pays for that at the selling rate', () => {
    const power = computed(() => store.getBuyingPowerRawValue('S1', 'USD'));
    expect(power()).toBe(0);
    receive(summary('S1', { buyingPower: 100 }));
    expect(power()).toBe(250);
    expect([store.getBuyingPowerDispValue('S1', 'USD'), store.getBuyingPowerDispValue('S1', 'KWD')]).toEqual([
      '250.00',
      '100.000',
    ]);
    expect(store.getBuyingPowerRawValue('S9', 'USD')).toBe(0);
    expect(store.withBuyingPower(portfolioList)[0]).toMatchObject({ buyingPower: 100, buyingPowerCurrency: 'KWD' });
    receive(summary('S1', { buyingPower: 99.9998 }));
    expect(store.getBuyingPowerDispValue('S1', 'KWD')).toBe('99.999'); // 100 would be refused
  });

  it('adds up what the customer owns, each cash account once, in one currency', () => {
    store.portfolioDataStore = holdingsWorth({ S1: 1000, S3: 20, ALL: 1020 });
    store.wealthPortfolioDataStore = holdingsWorth({ S2: 500, ALL: 500 }, 5);
    receive(summary('S1', { balance: 100 }), summary('S2', { balance: 100 }));
    receive(
      summary('S3', { balance: 10, cfdBlock: 10 }),
      summary('S4', { balance: 100, futureBlock: 20 }),
      summary('S9'),
    );
    expect(store.getTotalValuation('KWD')).toEqual({ cash: 103, holdings: 1020, wealth: 505, savings: 0, block: 23 });
    expect(store.getSelectedPortfolioValuation('ALL', 'KWD')).toEqual({
      cash: 103,
      holdings: 1020,
      wealth: 505,
      savings: 0,
      block: 0,
    });
    expect(store.getSelectedPortfolioValuation('S2', 'USD')).toMatchObject({ cash: 300, holdings: 0, wealth: 505 });
    expect(store.getSelectedPortfolioValuation('S8', 'USD')).toMatchObject({ cash: 0, holdings: 0, wealth: 0 });
    expect(store.getAccountNetWorth('ALL', 'KWD')).toBe(1628);
    expect(store.selectedCashAccNW).toBe(1628);
    expect(store.getAccountNetWorth('C1', 'KWD')).toBe(1605);
    store.resetDataStores(true);
    expect(store.getAccountNetWorth('C1', 'KWD')).toBe(0);
  });

  it('counts what is lent to the treasury as soon as the cash has left', async () => {
    receive(summary('S1', { balance: 500 }), summary('S2', { balance: 500 }));
    TestBed.inject(TreasurySavings).load();
    await new Promise(resolve => setTimeout(resolve));
    lent = 1000;
    receive(summary('S1', { balance: 200 }), summary('S2', { balance: 200 }));
    await new Promise(resolve => setTimeout(resolve));
    const worth = ['ALL', 'C1', 'C2'].map(account => store.getAccountNetWorth(account, 'KWD'));
    expect(worth).toEqual([500, 500, 0]);
    expect(store.getSelectedPortfolioValuation('S1', 'USD')).toMatchObject({ cash: 600, savings: 1000 });
    expect(store.getSelectedPortfolioValuation('S2', 'USD')).toMatchObject({ cash: 600, savings: 0 });
    expect(asked).toEqual([['S1'], ['S1']]);
  });

  it('tells neither savings nor margin nor buying power in a currency for which there is no rate', async () => {
    receive(summary('S1', { buyingPower: 100, marginLimit: 100 }));
    lent = 1000; // dollars
    TestBed.inject(TreasurySavings).load();
    await new Promise(resolve => setTimeout(resolve));
    const known = (currency: string) => [
      store.canConvertSavings('S1', currency),
      store.getBuyingPowerDispValue('S1', currency),
      store.getMarginAccountSummary('S1', { securityAccountNumber: 'S1', dayMarginEnabled: 1 }, currency)?.[0]?.value,
    ];
    expect([known('EUR'), known('KWD')]).toEqual([
      [false, '--', NaN],
      [true, '100.000', 100],
    ]);
  });

  it('needs no exchange rate for an account without money', () => {
    const pounds = { securityAccountNumber: 'S9', cashAccountNumber: 'C9', currency: 'GBP' };
    const told = () => [store.getBuyingPowerDispValue('ALL', 'KWD'), store.canConvertAll('ALL', 'KWD')];
    receive(summary('S1', { balance: 1000, buyingPower: 1000 }), pounds);
    expect(told()).toEqual(['1,000.000', true]);
    receive({ ...pounds, overNightMarginBuyingPower: 5 });
    expect(told()).toEqual(['--', false]);
  });

  it.each([
    { flags: { dayMarginEnabled: 1, overNightMarginEnabled: 1 }, first: ['MARGIN_LIMIT', 300], rows: 5 },
    { flags: { dayMarginEnabled: 1 }, first: ['MARGIN_LIMIT', 300], rows: 4 },
    { flags: { overNightMarginEnabled: 1 }, first: ['MARGIN_LIMIT', 300], rows: 4 },
    { flags: {}, first: [undefined, undefined], rows: undefined },
  ])('lists the margin of a portfolio with $flags', ({ flags, first, rows }) => {
    receive(summary('S1', { marginLimit: 100, marginLevel: 150 }));
    const record = { securityAccountNumber: 'S1', ...flags };
    const list = store.getMarginAccountSummary('S1', record, 'USD');
    expect([list?.[0]?.property, list?.[0]?.value, list?.length]).toEqual([...first, rows]);
    expect(store.getMarginAccountSummary('ALL', record, 'USD')).toBeUndefined();
  });

  it('lists what is blocked for positions on a deposit; a share stays what it is in every currency', () => {
    receive(summary('S3', { cfdBlock: 10, marginLevel: 150 }));
    const list = (accountCategory: AccountCategory) =>
      store.getDerivativeMarginAccountSummary('S3', { securityAccountNumber: 'S3', accountCategory }, 'KWD');
    expect(list(CFD)?.map(({ value }) => value)).toEqual([3, 0, 0, 150]);
    expect(list(EQUITY)).toBeUndefined();
  });
});
