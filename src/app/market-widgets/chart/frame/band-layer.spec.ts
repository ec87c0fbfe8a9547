/*
 * Checks how spreadLabels places labels that are 13 pixels high.
 */
import { spreadLabels } from './band-layer';

describe('the labels of support and resistance', () => {
  // With 2 and 5 wanted, raising gives -8 and 5; sinking from the top then gives 13 and 26.
  it.each([
    { name: 'stay where there is room', wanted: [40, 90], feet: [40, 90] },
    { name: 'rise above the next one', wanted: [80, 85, 90], feet: [64, 77, 90] },
    { name: 'sink where there is no room above', wanted: [2, 5], feet: [13, 26] },
    { name: 'leave the first line to prices', wanted: [30, 90], top: 22, feet: [35, 90] },
  ])('$name', ({ wanted, top, feet }) => {
    expect(spreadLabels(wanted, top)).toEqual(feet);
  });
});
