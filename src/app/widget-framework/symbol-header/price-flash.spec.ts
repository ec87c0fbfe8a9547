import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { priceFlash } from './price-flash';

describe('priceFlash', () => {
  beforeEach(() => {
    vi.useFakeTimers();
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  it('marks a price while it moves, and lets the mark fade once it rests', () => {
    const shown = signal({ of: 'ACME', price: 10 });
    const flash = TestBed.runInInjectionContext(() => priceFlash(shown));
    const after = (price: number, restMs: number, of = 'ACME') => {
      shown.set({ of, price });
      TestBed.tick();
      vi.advanceTimersByTime(restMs);
      return flash();
    };
    expect(after(10, 1000)).toBe('');
    expect([after(11, 200), after(12, 200), after(12, 200)]).toEqual(['moved-up', 'moved-up', 'settled-up']);
    expect(after(9, 0)).toBe('moved-down');
    expect(after(50, 0, 'OTHER')).toBe('');
  });
});
