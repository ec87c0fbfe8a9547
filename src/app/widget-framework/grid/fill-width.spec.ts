import { fillView } from './fill-width';

describe('fillView', () => {
  it.each([
    ['ends with a whole column', [100, 80, 90, 90], 300, [110, 90, 100, 90]],
    ['leaves a column alone that is wider than the screen', [400, 80], 300, [400, 80]],
  ])('%s', (_name, widths, gridWidth, expected) => {
    expect(fillView(widths, gridWidth)).toEqual(expected);
  });
});
