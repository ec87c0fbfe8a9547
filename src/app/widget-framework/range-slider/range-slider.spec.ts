import { TestBed } from '@angular/core/testing';
import { UserState } from '@auth/user-state';
import { SliderMode } from '@app/constants/controls';
import { RangeSliderComponent } from './range-slider.component';
import { RangeInputs, calculatePercentage } from './range-values';

const { DefaultMode, PercentageMode, RangeSliderMode, RelativeRangeSliderMode } = SliderMode;

describe('calculatePercentage', () => {
  const day = { mode: RangeSliderMode, lowVal: 10, highVal: 20 };
  const cases: readonly [string, Partial<RangeInputs>, object][] = [
    ['the middle', { ...day, refVal: 15 }, { percentage: 50, dispPercentage: '50.00%', sliderInactive: false }],
    ['texts', { mode: DefaultMode, lowVal: '10', highVal: '20', refVal: '15' }, { percentage: 50 }],
    ['the lowest price', { ...day, refVal: 10 }, { percentage: 0, dispPercentage: '--' }],
    ['a price beyond the highest', { ...day, refVal: 25 }, { closePercentage: 150 }],
    ['no range', { ...day, highVal: 10, refVal: 10 }, { sliderInactive: true, sliderInactiveVal: 10 }],
    ['no prices yet', { mode: RangeSliderMode }, { sliderInactive: true, closePercentage: 0 }],
    ['an opening', { ...day, refVal: 15, openVal: 18 }, { openPercentage: 80, midRageWidthPercentage: 30 }],
    ['an opening of 0', { ...day, refVal: 15, openVal: 0 }, { openPercentage: 0, midRageWidthPercentage: 50 }],
    ['no opening', { ...day, refVal: 15 }, { openPercentage: 0, midRageWidthPercentage: 50 }],
    ['a percentage', { mode: PercentageMode, refVal: 37.6 }, { percentage: 38, dispPercentage: '37.60%' }],
  ];

  it.each(cases)('places %s', (_, inputs, expected) => {
    expect(calculatePercentage({ decimalPlaces: 2, ...inputs })).toMatchObject(expected);
  });

  it.each([
    [100, 104, 14],
    [100, 130, 30],
    [100, 151, 40],
    [1_000_000, 2_000_000, 40],
  ])('shows the distance from %d to %d as a width of %d', (refVal, relativeVal, refValPercentage) => {
    const inputs = { mode: RelativeRangeSliderMode, decimalPlaces: 2, refVal, relativeVal };
    expect(calculatePercentage(inputs)).toMatchObject({ refValPercentage });
  });
});

describe('RangeSliderComponent', () => {
  function draw(inputs: Record<string, unknown>): HTMLElement {
    const slider = TestBed.createComponent(RangeSliderComponent);
    for (const [name, value] of Object.entries(inputs)) slider.componentRef.setInput(name, value);
    slider.detectChanges();
    return slider.nativeElement as HTMLElement;
  }

  afterEach(() => {
    UserState.getInstance().enableFaceLift = false;
  });

  it('draws the way from the opening to the last price in the workstation', () => {
    UserState.getInstance().enableFaceLift = true;
    const prices = {
      mode: RangeSliderMode,
      showNewRangeSlider: true,
      lowVal: 10,
      highVal: 20,
      refVal: 12,
      openVal: 17,
    };
    const way = draw(prices).querySelector<HTMLElement>('.fall');
    expect([way?.style.insetInlineStart, way?.style.width]).toEqual(['20%', '50%']);
  });

  it('says so where there are no prices yet', () => {
    UserState.getInstance().enableFaceLift = true;
    const slider = draw({ mode: RangeSliderMode, showNewRangeSlider: true, title: 'Day', lowVal: 0, highVal: 0 });
    expect(slider.textContent).toBe('--Day--');
    expect(slider.querySelector('.is-inactive')).not.toBeNull();
  });

  it('keeps a late price within the bar', () => {
    const bar = draw({ mode: DefaultMode, lowVal: 10, highVal: 20, refVal: 25 }).querySelector<HTMLElement>('.share');
    expect(bar?.style.width).toBe('100%');
  });
});
