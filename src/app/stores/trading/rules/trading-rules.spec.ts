/*
 * Builds one config from exchange entries and rules, and reads it back through the lookups to fix
 * which source wins: the exchange, then `*`, with brokers above both. The same config serves every
 * case, which works because `withExecutingBrokers` copies the map it extends.
 */
import { TradingRuleTypes as Rule } from '@protocol/codes/trading-rules';
import { withExchanges, withRules } from '../user/exchange-config';
import { findRule, findRuleFor, holdsCode, withExecutingBrokers } from './trading-rules';

const config = withRules(
  withExchanges(new Map(), [{ exchange: 'NSDQ', configInfoList: [{ fieldType: '2', value: '1,2' }] }]),
  [
    { exchange: 'NYSE,NSDQ', ruleId: Rule.Amend, condition: '1,5' },
    { exchange: 'NYSE', ruleId: Rule.DefTif, condition: '1' },
    { exchange: 'GLF', ruleId: Rule.DefTifEx, condition: '{"1":"0","2":"6"}' },
    { exchange: 'SND', ruleId: Rule.DefTifEx, condition: 'function(t){ while (true) {} }' },
    { exchange: '*', ruleId: Rule.DefTif, condition: '0' },
    { exchange: '*', ruleId: Rule.DefTifEx, condition: "function(t){ return t == '1' ? 3 : 4; }" },
  ],
);

describe('rules of an exchange', () => {
  it('are its own, else those of all exchanges', () => {
    // NSDQ has entries of its own but no `DefTif`, so it falls through to `*` for this key alone.
    const tifs = ['NYSE', 'NSDQ', 'OPRA'].map(exchange => findRule(config, exchange, Rule.DefTif));
    expect(tifs).toEqual(['1', '0', '0']);
    expect(findRule(config, 'NSDQ', Rule.Amend)).toEqual(['1', '5']);
    expect(findRule(new Map(), 'NSDQ', Rule.Amend)).toBeUndefined();
  });

  // A value found at the exchange ends the search even if it yields nothing: SND's function can't
  // be read and gives undefined, though `*` has one that would give 3.
  it.each([
    ['its second key comes before the rules of all exchanges', 'NYSE', '1', '1'],
    ['a function of all exchanges is applied', 'OPRA', '1', 3],
    ['a table is looked up', 'GLF', '2', '6'],
    ['a table without the order type says nothing', 'GLF', 'P', undefined],
    ['an unreadable function says nothing', 'SND', '1', undefined],
  ])('may hang on the order type: %s', (_, exchange, orderType, value) => {
    expect(findRuleFor(config, exchange, Rule.DefTifEx, { subType: Rule.DefTif, param1: orderType })).toBe(value);
  });

  it('hold a code as an item of a list, or anywhere in a text', () => {
    const found = [
      holdsCode(['1', '15'], '5'),
      holdsCode('1,5', '5'),
      holdsCode(['1'], undefined),
      holdsCode(undefined, '1'),
    ];
    expect(found).toEqual([false, true, false, false]);
  });

  it('give way to what the brokers of a portfolio take', () => {
    const accounts = [
      { exchange: 'NSDQ', brokerId: '9' },
      { exchange: 'BOND', brokerId: '9' },
    ];
    // '09' and '9' match as numbers, the empty `tifType` replaces nothing, and broker 8 serves
    // none of the accounts. BOND has a broker but no entry in the config, and none is made for it.
    const brokers = [
      { exchange: 'NSDQ', brokerId: '09', side: '1,2,5,6', tifType: '' },
      { exchange: 'NSDQ', brokerId: '8', side: '1' },
      { exchange: 'BOND', brokerId: '9', side: '1' },
    ];
    const ofBrokers = withExecutingBrokers(config, accounts, brokers);
    expect(findRule(ofBrokers, 'NSDQ', Rule.OrderSide)).toBe('1,2,5,6');
    expect(findRule(config, 'NSDQ', Rule.OrderSide)).toBe('1,2');
    expect(ofBrokers.has('BOND')).toBe(false);
  });
});
