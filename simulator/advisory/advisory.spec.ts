import type {
  AdvisoryChart,
  PortfolioDetailsAnswer,
  PortfolioPerformanceAnswer,
} from '@protocol/services/advisory-records';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import type { TradingAccounts } from '../accounts/create-accounts';
import { yearFigures } from '../market/returns';
import { TestWorld } from '../price-server/testing/test-world';
import { auditBooks } from '../testing/books-audit';

describe('advisory back end', () => {
  const world = new TestWorld();
  afterAll(() => world.close());
  const nina = world.logIn('700126').bearer;

  async function ask(path: string, DAT: object = {}, bearer = nina) {
    const { body } = await world.request('POST', `/rovo${path}`, bearer, { HED: {}, DAT });
    return (body as { response: { HED: { RES_STS: number }; DAT: Readonly<Record<string, unknown>> } }).response;
  }
  const create = async (choice: object) => (await ask('/15/1', choice)).DAT;

  it('knows each customer by one number, and only those who are entitled', async () => {
    const { customerNumber } = (await ask('/15/16', { userName: 'nina' })).DAT;
    expect((await ask('/15/16', { userName: 'nina' })).DAT).toEqual({ customerNumber });
    expect((await ask('/15/10', {}, 'invented')).HED.RES_STS).toBe(-3);
    expect((await ask('/15/10', {}, world.logIn('700123').bearer)).HED.RES_STS).toBe(0);
  });

  it.each([
    ['a model', { modelPortfolioId: 'M2', modelPortfolioName: 'Growth' }],
    ['markets and sectors', { isSharia: 0, geoInvestmentUniverse: 'US', investmentSectors: '45,35' }],
  ])('builds a portfolio from %s that is worth its amount, once', async (_, choice) => {
    const { draftPortfolioId: draftId, backTest } = await create(choice);
    expect(Object.keys(backTest as object)).toContain('1YR');
    const details = (await ask('/15/9', { draftId, amount: 5000 })).DAT as unknown as PortfolioDetailsAnswer;
    const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);
    expect(sum(details.tickerBreakdowns.map(({ allocation }) => allocation))).toBeCloseTo(5000, 2);
    expect(sum(details.tickerBreakdowns.map(({ weight }) => weight))).toBeCloseTo(100, 2);
    expect(sum(Object.values(details.industryBreakdown))).toBeCloseTo(100, 2);

    const { portfolioId } = (await ask('/15/7', { draftId, amount: 5000 })).DAT;
    expect((await ask('/15/7', { draftId, amount: 5000 })).DAT).toMatchObject({ actionStatus: 1, portfolioId });
    const held = async () => (await ask('/15/17', { isVirtual: 1 })).DAT['portfolioList'] as readonly object[];
    expect(await held()).toMatchObject([{ portfolioId, value: 5000, returnPercentage: 0 }]);
    await ask('/15/15', { portfolioId, isVirtual: 1 });
    expect(await held()).toMatchObject([{ status: 2 }]);
    world.clock.advance(60_000);
    expect(await held()).toEqual([]);
  });

  it('tells the same return of a year as the store', async () => {
    const { backTest } = await create({ modelPortfolioId: 'M2' });
    const { head, data } = (backTest as Record<string, AdvisoryChart>)['1YR'] ?? { head: [], data: [] };
    const benchmark = head.at(-1) ?? '';
    expect(Number(data.at(-1)?.[benchmark]) / 100 - 1).toBeCloseTo(yearFigures(world.market, benchmark).return, 4);
  });

  it.each(['M1', 'M5'])(
    'tells the gain of %s as its chart shows it, on the amount that is left without it',
    async id => {
      const answer = (await ask('/15/3', { modelPortfolioId: id })).DAT as unknown as PortfolioPerformanceAnswer;
      const { holdingData, performanceData, pnlData } = answer;
      const putIn = holdingData.reduce((sum, { VAL }) => sum + VAL, 0) - pnlData.total;
      expect(putIn).toBeCloseTo(10_000, 2);
      expect(pnlData.total / putIn).toBeCloseTo(Number(performanceData.data.at(-1)?.['value']) / 100 - 1, 4);
    },
  );

  it('gives the same draft to who asks again, until it has become a portfolio', async () => {
    const choice = { investmentSectors: '20', riskClassId: 1 };
    const { draftPortfolioId: draftId } = await create(choice);
    expect(await create(choice)).toMatchObject({ draftPortfolioId: draftId });
    expect(await create({ ...choice, riskClassId: 3 })).not.toMatchObject({ draftPortfolioId: draftId });
    const { portfolioId } = (await ask('/15/7', { draftId, amount: 1000 })).DAT;
    expect(await create(choice)).not.toMatchObject({ draftPortfolioId: draftId });
    await ask('/15/15', { portfolioId, isVirtual: 1 });
    world.clock.advance(60_000);
  });

  it('refuses what nobody can build, another one’s draft and too little money', async () => {
    expect(await create({ isSharia: 1, shariaSymbolList: 'NSDQ~NONE' })).toMatchObject({ actionStatus: -1 });
    expect((await ask('/15/7', { draftId: 1, amount: 5000 })).DAT).toMatchObject({ actionStatus: -1 });
    const { draftPortfolioId: draftId } = await create({ modelPortfolioId: 'M1' });
    expect((await ask('/15/7', { draftId, amount: 999 })).DAT).toMatchObject({ actionStatus: -1 });
  });

  describe('with real money', () => {
    const { accounts, orders } = world.environment;
    let draftId: unknown;
    let requests = 0;

    const order = (more: object = {}, userId = '700126') =>
      orders.handle({
        userId,
        type: TradingRequestTypes.NewInvestmentOrder,
        requestId: `built-${++requests}`,
        data: {
          investmentStrategy: draftId,
          portfolioID: 'S1303',
          investmentAmount: 5000,
          exchangeCode: 'ROVO',
          ...more,
        },
      });
    const summary = () => accounts.summaries(['S1303'])[0] ?? {};
    const worth = () => {
      const { books, valuation } = accounts as TradingAccounts;
      const { C532 } = books.data().cash;
      return C532 && valuation.cash(C532).netValue;
    };
    const listed = async () => (await ask('/15/17', { isVirtual: 0 })).DAT['portfolioList'] as readonly object[];

    beforeEach(async () => {
      ({ draftPortfolioId: draftId } = await create({ modelPortfolioId: 'M2', modelPortfolioName: 'Growth' }));
    });

    afterEach(() => {
      expect(auditBooks(world.environment)).toEqual([]);
    });

    it.each([
      ['a number that nobody has drafted', { investmentStrategy: 1 }],
      ['too little', { investmentAmount: 999 }],
      ['more than there is', { investmentAmount: 10_000_000 }],
      ['an account for other things', { portfolioID: 'S1302' }],
    ])('takes nothing for %s', (_, more) => {
      const before = summary();
      expect(order(more).responseStatus).toBe(0);
      world.clock.advance(60_000);
      expect(summary()).toEqual(before);
    });

    it('buys a draft once, holds its cash back, and gives all of it back in a sale', async () => {
      const [before, worthBefore] = [summary(), worth()];
      expect(order().responseStatus).toBe(1);
      expect(order().responseStatus).toBe(0);
      expect(await listed()).toMatchObject([{ status: 0, value: 5000 }]);
      world.clock.advance(60_000);
      expect(order().responseStatus).toBe(0);
      expect((await ask('/15/7', { draftId, amount: 5000 })).DAT['portfolioId']).toBe(`R${String(draftId)}`);
      expect(await listed()).toMatchObject([{ status: 1, value: 5000, returnPercentage: 0 }]);
      expect(Number(summary()['buyingPower'])).toBeCloseTo(Number(before['buyingPower']) - 5000, 2);
      expect(worth()).toBe(worthBefore);
      expect(auditBooks(world.environment)).toEqual([]);

      const portfolioId = `R${String(draftId)}`;
      const { decisionData, performanceData } = (await ask('/15/3', { modelPortfolioId: portfolioId }))
        .DAT as unknown as PortfolioPerformanceAnswer;
      // The year before is not his.
      expect(decisionData).toEqual([{ date: performanceData.data.at(-1)?.['date'], text: 'Bought' }]);
      const sell = async (securityAccountNumber: string) =>
        (await ask('/15/15', { portfolioId, isVirtual: 0, securityAccountNumber })).DAT['actionStatus'];
      expect([await sell('S1001'), await sell('S1302'), await sell('S1302')]).toEqual([-1, 1, 1]);
      expect(await listed()).toMatchObject([{ status: 2 }]);
      world.clock.advance(60_000);
      expect([await listed(), await sell('S1302')]).toEqual([[], 1]);
      const [sale] = orders.investments(['S1303']);
      expect(sale).toMatchObject({ symbol: `${String(draftId)}.ROVO`, side: '2', filledQty: 5000, filledValue: 5000 });
      expect([summary()['buyingPower'], worth()]).toEqual([before['buyingPower'], worthBefore]);
    });

    it('brings the money to the account that the customer has named', async () => {
      order();
      world.clock.advance(60_000);
      const cashOf = (account: string) => Number(accounts.summaries([account])[0]?.['buyingPower']);
      const [dollars, dinars] = [cashOf('S1303'), cashOf('S1301')];
      await ask('/15/15', { portfolioId: `R${String(draftId)}`, securityAccountNumber: 'S1301' });
      world.clock.advance(60_000);
      const texts = accounts
        .ledger('C532')
        .map(({ description }) => (typeof description === 'string' ? description : description.EN));
      expect(texts).toContain('Sale of Growth');
      expect(texts.filter(text => text.startsWith('Growth: Sell ')).length).toBeGreaterThan(1);
      expect(cashOf('S1303')).toBeCloseTo(dollars, 2);
      expect(cashOf('S1301') - dinars).toBeCloseTo(5000 * world.market.rate('USD', 'KWD'), 2);
    });
  });

  it('opens an account in dollars and one for built portfolios for who has neither, once', () => {
    const { accounts } = world.environment;
    const open = (userId: string) => accounts.createCashAccount(userId, 'USD');
    expect([open('700127').refused, open('700127').refused]).toEqual([false, true]);
    const built = accounts.portfolios('700127').filter(({ accountCategory }) => accountCategory === 11);
    expect([built.length, accounts.customer('700127')?.cashAccounts.length]).toEqual([1, 2]);
    expect([open('700124').refused, open('700126').refused]).toEqual([false, true]);
    expect(accounts.portfolios('700124').some(({ accountCategory }) => accountCategory === 11)).toBe(false);
  });
});
