import { PriceSubscriptionLevels as Level } from '@protocol/codes/market-data';
import { findExchangesToSign } from './unsigned-agreements';

const packaged = [
  { exchange: 'NSDQ', agreementRequiredRealTime: 1 },
  { exchange: 'NYSE', agreementRequiredRealTime: 1 },
  { exchange: 'GLF', agreementRequiredRealTime: 0 },
];

describe('exchanges that the user has to sign for', () => {
  it.each([
    ['without delay', ['NSDQ'], { NSDQ: Level.LevelOne }, ['NSDQ']],
    ['late', ['NSDQ'], { NSDQ: Level.Delayed }, []],
    ['without need to sign', ['GLF'], { GLF: Level.LevelTwo }, []],
    ['with the order books of the US', ['TOTAL_VIEW', 'NYSE'], { NYSE: Level.LevelTwo }, ['NYSE', 'TOTAL_VIEW']],
    ['without any order book of the US', ['TOTAL_VIEW'], { NYSE: Level.LevelOne, GLF: Level.LevelTwo }, []],
  ])('prices %s', (_case, unsigned, levels: Readonly<Record<string, Level>>, expected) => {
    const agreements = [...unsigned.map(exchange => ({ exchange, status: 0 })), { exchange: 'AMEX', status: 1 }];
    const markets = { exchangeList: Object.keys(levels), levelOf: (code: string) => levels[code] ?? Level.Delayed };
    expect(findExchangesToSign(agreements, packaged, markets)).toEqual(expected);
  });
});
