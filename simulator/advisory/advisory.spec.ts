import type { PortfolioDetailsAnswer } from '@protocol/services/advisory-records';
import { TestWorld } from '../price-server/testing/test-world';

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
    expect(await held()).toEqual([]);
  });

  it('refuses what nobody can build, another one’s draft and too little money', async () => {
    expect(await create({ isSharia: 1, shariaSymbolList: 'NSDQ~NONE' })).toMatchObject({ actionStatus: -1 });
    expect((await ask('/15/7', { draftId: 1, amount: 5000 })).DAT).toMatchObject({ actionStatus: -1 });
    const { draftPortfolioId: draftId } = await create({ modelPortfolioId: 'M1' });
    expect((await ask('/15/7', { draftId, amount: 999 })).DAT).toMatchObject({ actionStatus: -1 });
  });
});
