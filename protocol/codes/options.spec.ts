import { OptionStrategyType, readContractCode, readStrategyId, strategyId } from './options';

const { CoveredCall, LongCall, LongStraddle, LongStrangle } = OptionStrategyType;
const contracts = ['ACME\\25G18\\105', 'ACME\\25S18\\95'];

describe('Names of option strategies', () => {
  it.each([
    [LongStraddle, ['ACME\\25G18\\97.5', 'ACME\\25S18\\97.5'], 'ACME20250718_STRADDLE_97.5'],
    [LongStrangle, contracts, 'ACME20250718_STRANGLE_95/105'],
    [CoveredCall, contracts.slice(0, 1), 'ACME\\25G18\\105_COVERED_CALL'],
    [LongCall, contracts.slice(0, 1), ''],
  ])('strategy %s of %o is %s', (strategy, codes, id) => {
    expect(strategyId(strategy, 'ACME', codes)).toBe(id);
  });

  it('tell which contracts belong together', () => {
    const strangle = { strategy: LongStrangle, underlying: 'ACME', expiry: '20250718', strikes: ['95', '105'] };
    expect(readStrategyId('ACME20250718_STRANGLE_105/95')).toEqual(strangle);
    expect(readStrategyId('ACME\\25G18\\105_COVERED_CALL')).toBeUndefined();
    expect(readContractCode('ACME1\\25X19\\97.5')).toMatchObject({ root: 'ACME1', expiry: '20251219', strike: '97.5' });
  });
});
