/*
 * Drives `Faults` with a virtual clock and records what gets through. Each test plans a fault,
 * passes messages by name and compares the order in `arrived`, so a lost message shows as a gap
 * and a late one as a changed position. Nothing waits in real time: late deliveries run when the
 * test advances the clock.
 */
import { VirtualClock } from '../clock/virtual-clock';
import { Faults } from './faults';

describe('planned faults', () => {
  const setUp = () => {
    const clock = new VirtualClock(0);
    const faults = new Faults(clock);
    const arrived: string[] = [];
    const pass = (type: string, text: string): void => faults.pass(type, () => arrived.push(text));
    return { clock, faults, arrived, pass };
  };

  it('hit only the next answers of their type', () => {
    const { faults, arrived, pass } = setUp();
    faults.plan('1/101', 'lose', 2, 0);
    // The plan for two swallows "first" and "second" and is then deleted, so "third" passes.
    for (const text of ['first', 'second', 'third']) pass('1/101', text);
    faults.plan('5/101', 'lose', 9, 0);
    faults.plan('5/101', 'lose', 0, 0); // takes that back
    pass('5/101', 'other');
    expect(arrived).toEqual(['third', 'other']);
  });

  it('hit one kind of common data, or all of them', () => {
    const { faults, arrived, pass } = setUp();
    faults.plan('99/12', 'lose', 1, 0);
    faults.plan('99', 'lose', 1, 0);
    // The first 99/12 uses up its own plan and 99/11 falls back to the one for 99. Both are spent
    // when 99/12 comes again, so it arrives.
    for (const type of ['99/12', '99/11', '99/12']) pass(type, type);
    expect(arrived).toEqual(['99/12']);
    faults.refuse('99/11', 1, 'Closed');
    expect([faults.refusal('99/12'), faults.refusal('99/11')]).toEqual([undefined, 'Closed']);
  });

  it('delay an answer while others pass', () => {
    const { clock, faults, arrived, pass } = setUp();
    faults.plan('1/101', 'delay', 1, 8000);
    pass('1/101', 'late');
    pass('1/101', 'next');
    clock.advance(8000);
    expect(arrived).toEqual(['next', 'late']);
  });

  it('let news overtake an answer, and deliver one twice', () => {
    const { clock, faults, arrived, pass } = setUp();
    faults.plan('1/101', 'overtake', 1, 500);
    faults.pass(
      '1/101',
      () => arrived.push('answer'),
      () => arrived.push('news'),
    );
    clock.advance(500);
    faults.plan('1/101', 'repeat', 1, 500);
    pass('1/101', 'next');
    clock.advance(500);
    expect(arrived).toEqual(['news', 'answer', 'next', 'next']);
  });

  it('swap two answers, and give up waiting when there is no second', () => {
    const { clock, faults, arrived, pass } = setUp();
    faults.plan('41', 'reorder', 1, 500);
    pass('41', 'one');
    pass('41', 'two');
    // The timer of the first swap is still pending here. It releases only the answer it was set
    // for, so it leaves "three" to the second timer.
    faults.plan('41', 'reorder', 1, 500);
    pass('41', 'three');
    clock.advance(500);
    expect(arrived).toEqual(['two', 'one', 'three']);
  });
});
