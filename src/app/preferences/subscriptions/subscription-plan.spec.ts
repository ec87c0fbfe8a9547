/*
 * Checks how a plan is computed from the offered package, the levels held and the levels chosen,
 * above all where TotalView changes other exchanges. Three sets of held levels serve as starting
 * points, and the cases write each change as the exchange with its old and new level. From the
 * same plans the tests derive fees, selectable levels, missing signatures and the way back to
 * delayed prices.
 */
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { FeedLevel, NO_LEVEL } from '@app/stores/trading/user/requested-levels.service';
import { delayedLevels, lacksAgreement, planSubscriptions } from './subscription-plan';

const { Delayed, LevelOne, LevelTwo, Subscribe, Unsubscribe } = PriceSubscriptionLevels;

const offer = (exchange: string, levelOfFeedSupported: number, one: number, two: number, agreement = 0) => ({
  exchange,
  levelOfFeedSupported,
  realTimeLevelOneFee: one,
  realTimeLevelTwoFee: two,
  agreementRequiredRealTime: agreement,
});
/**
 * The fees are chosen so that the sums tell the cases apart. TotalView is counted at 40, its level
 * two fee, and not at 12.
 */
const packaged = [
  offer('GLF', 2, 10, 25),
  offer('NSDQ', 2, 4, 15, 1),
  offer('NYSE', 2, 4, 15, 1),
  offer('AMEX', 2, 4, 15, 1),
  offer('TOTAL_VIEW', 2, 12, 40, 1),
  offer('STCFD', 2, 1, 2),
  offer('OPRA', 1, 2, 2, 1),
];
type Levels = Readonly<Record<string, FeedLevel>>;
/**
 * AMEX and OPRA are left out on purpose and count as having no level. The fee is 4 for NSDQ and 2
 * for STCFD, 6 in all.
 */
const base: Levels = { GLF: Delayed, NSDQ: LevelOne, NYSE: Delayed, TOTAL_VIEW: Unsubscribe, STCFD: LevelTwo };
/**
 * Only NSDQ has its books through TotalView; NYSE and AMEX are paid for at level one beside it.
 * That makes 40 + 4 + 4 + 2 = 50.
 */
const ofOne: Levels = { ...base, NSDQ: LevelTwo, NYSE: LevelOne, AMEX: LevelOne, TOTAL_VIEW: Subscribe };
/**
 * All three exchanges are included in TotalView and cost nothing more, so 40 + 2 = 42.
 */
const held: Levels = { ...base, NSDQ: LevelTwo, NYSE: LevelTwo, AMEX: LevelTwo, TOTAL_VIEW: Subscribe };

function plan(levels: Levels, chosen: Levels) {
  return planSubscriptions(packaged, exchange => levels[exchange] ?? NO_LEVEL, new Map(Object.entries(chosen)));
}

describe('planSubscriptions', () => {
  // Each row holds the levels held, the levels chosen, the expected changes and the fee before and
  // after. Dropping TotalView from held puts three exchanges back to level one: 3 × 4 + 2 = 14.
  it.each([
    ['nothing', base, {}, '', 6, 6],
    ['a level and back', base, { GLF: Delayed }, '', 6, 6],
    ['level two', base, { GLF: LevelTwo }, 'GLF 0>2', 6, 31],
    [
      'TotalView in place of level one',
      base,
      { TOTAL_VIEW: Subscribe },
      'NSDQ 1>2 NYSE 0>2 AMEX -1>2 TOTAL_VIEW 3>4',
      6,
      42,
    ],
    ['TotalView and back', base, { NYSE: LevelOne, TOTAL_VIEW: Unsubscribe }, 'NYSE 0>1', 6, 10],
    ['no TotalView any more', held, { TOTAL_VIEW: Unsubscribe }, 'NSDQ 2>1 NYSE 2>1 AMEX 2>1 TOTAL_VIEW 4>3', 42, 14],
    ['the exchanges that had no books of it', ofOne, { TOTAL_VIEW: Unsubscribe }, 'NSDQ 2>1 TOTAL_VIEW 4>3', 50, 14],
    ['TotalView kept', held, { NSDQ: Delayed, TOTAL_VIEW: Subscribe }, '', 42, 42],
  ])('counts %s', (_name, levels, chosen, changes, before, after) => {
    const planned = plan(levels, chosen);
    const shown = planned.changes.map(row => `${row.exchange} ${row.initialSelectedType}>${row.selectedType}`);
    expect([shown.join(' '), planned.originalPackageFee, planned.packageFee]).toEqual([changes, before, after]);
    // The changes alone must account for the whole difference, since the confirmation window gets
    // only them and the original fee. With TotalView added, NSDQ gives back 4 and TotalView adds
    // 40: 36, which is 42 - 6.
    const difference = planned.changes.reduce((sum, { fee, initialFee }) => sum + fee - initialFee, 0);
    expect(difference).toBe(after - before);
  });

  it('knows no sum where the brokerage names no fee', () => {
    const free = { exchange: 'GLF', levelOfFeedSupported: 1 };
    const planned = planSubscriptions([free], () => Delayed, new Map([['GLF', LevelOne]]));
    // An unnamed fee must not pass for a free one, so the new sum is NaN. The present sum stays 0
    // because delayed prices cost nothing.
    expect([planned.originalPackageFee, planned.packageFee]).toEqual([0, NaN]);
  });

  it('includes the exchanges alone whose books TotalView brings', () => {
    const included = (levels: Levels) => plan(levels, {}).rows.filter(row => row.isIncluded);
    // NYSE and AMEX are at level one there, so they are not included although TotalView is held.
    expect(included(ofOne).map(({ exchange }) => exchange)).toEqual(['NSDQ']);
    expect(included({ ...base, NSDQ: LevelTwo })).toEqual([]);
  });

  it('offers each market its levels', () => {
    // NSDQ, NYSE and AMEX offer no level two, which comes with TotalView. The option -1 appears
    // only where nothing is held yet, and STCFD has no delayed level.
    const options = plan(base, {}).rows.map(({ exchange, selectedSubTypes }) => [exchange, selectedSubTypes.join()]);
    expect(Object.fromEntries(options)).toEqual({
      GLF: '0,1,2',
      NSDQ: '0,1',
      NYSE: '0,1',
      AMEX: '-1,0,1',
      TOTAL_VIEW: '3,4',
      STCFD: '1,2',
      OPRA: '-1,0,1',
    });
  });

  it.each([
    ['a first real-time level', { OPRA: LevelOne }, ['OPRA']],
    ['a market that asks for none', { GLF: LevelTwo }, []],
    ['TotalView for all its exchanges', { TOTAL_VIEW: Subscribe }, ['TOTAL_VIEW']],
    ['a lower level', { NSDQ: Delayed }, []],
  ])('wants a signature for %s', (_name, chosen, unsigned) => {
    // False means that nothing has been signed. Subscribing to TotalView raises NSDQ, NYSE and
    // AMEX too, yet only TotalView itself asks for a signature.
    const missing = plan(base, chosen).changes.filter(row => lacksAgreement(row, false));
    expect(missing.map(({ exchange }) => exchange)).toEqual(unsigned);
  });

  it('lowers all real-time prices but those that have no late ones', () => {
    // The lowered levels go through the plan again like choices of the customer. STCFD has no
    // delayed level and keeps its level two, hence the fee of 2.
    const { changes, packageFee } = plan(held, Object.fromEntries(delayedLevels(plan(held, {}).rows)));
    expect(changes.map(({ exchange }) => exchange)).toEqual(['NSDQ', 'NYSE', 'AMEX', 'TOTAL_VIEW']);
    expect(packageFee).toBe(2);
  });

  // Listing one included exchange lowers TotalView and the others it includes as well, as their
  // books can't be given up singly. NYSE at level one is independent and goes down alone.
  it.each([
    ['TotalView alone', held, ['TOTAL_VIEW'], 'NSDQ 2>0 NYSE 2>0 AMEX 2>0 TOTAL_VIEW 4>3'],
    ['an exchange whose books come with it', held, ['NSDQ'], 'NSDQ 2>0 NYSE 2>0 AMEX 2>0 TOTAL_VIEW 4>3'],
    ['an exchange that is paid for beside it', ofOne, ['NYSE'], 'NYSE 1>0'],
    ['TotalView beside such ones', ofOne, ['TOTAL_VIEW'], 'NSDQ 2>0 TOTAL_VIEW 4>3'],
  ])('orders nothing in place of %s', (_name, levels, listed, changes) => {
    const { rows } = plan(levels, {});
    // NSDQ ends at delayed here, unlike when the customer just drops TotalView, where it falls
    // back to a paid level one.
    const lowered = delayedLevels(rows, ({ exchange }) => listed.includes(exchange));
    const planned = plan(levels, Object.fromEntries(lowered)).changes;
    expect(planned.map(row => `${row.exchange} ${row.initialSelectedType}>${row.selectedType}`).join(' ')).toBe(
      changes,
    );
  });
});
