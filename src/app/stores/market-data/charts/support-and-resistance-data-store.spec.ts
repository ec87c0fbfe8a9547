import { TestBed } from '@angular/core/testing';
import { PriceSurroundings } from '../testing';
import { SupportAndResistanceDataStore } from './support-and-resistance-data-store';

const band = (levelValue: number) => ({ type: 0, min: levelValue - 1, max: levelValue + 1, levelValue });

describe('SupportAndResistanceDataStore', () => {
  it('fills each set by its own answer, whichever comes first', () => {
    const price = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: price.providers });
    const store = TestBed.inject(SupportAndResistanceDataStore);
    const get = (frequency: string, request = true) =>
      store.getSupportAndResistanceData('NSDQ', 'ACME', request, undefined, frequency);

    expect(get('1DY', false)).toBeUndefined();
    const [daily, hourly] = [get('1DY'), get('1HR')];
    expect(get('1DY')).toBe(daily);
    let updates = 0;
    daily?.updateNotifier.subscribe(() => updates++);
    const tokens = price.requests.map(({ parameters }) => parameters.token ?? '');
    expect(price.requests.map(({ parameters }) => parameters.frequency)).toEqual(['1DY', '1HR']);
    tokens.toReversed().forEach((TKN, index) => {
      price.receive({ MT: 99, TYP: 11, TKN, STC: 200, BANDS: [band(index)] });
    });
    expect([daily?.dataArray, hourly?.dataArray, updates]).toEqual([[band(1)], [band(0)], 1]);
  });
});
