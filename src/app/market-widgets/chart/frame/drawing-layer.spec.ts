/*
 * Checks on a real klinecharts chart that DrawingLayer forgets its tool when an unfinished drawing
 * is deleted.
 */
import { dispose, init } from 'klinecharts';
import { keepSizes } from '../../../../testing/drawn-chart';
import { DrawingLayer } from './drawing-layer';

describe('DrawingLayer', () => {
  keepSizes();

  beforeEach(() => {
    // Stands in for the canvas: each property reads as a function that returns a width of zero,
    // enough for drawing calls and measured text. The set trap must return true, or assignments
    // would throw in strict mode.
    const context = new Proxy({}, { get: () => () => ({ width: 0 }), set: () => true });
    vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(context as CanvasRenderingContext2D);
  });

  afterEach(() => {
    vi.restoreAllMocks();
  });

  it('lets go of a tool when its drawing is deleted before all points are placed', () => {
    const place = document.createElement('div');
    const chart = init(place);
    if (!chart) throw new Error('There is no chart');
    const layer = new DrawingLayer(chart, () => 'red', vi.fn());

    layer.start({ name: 'segment' });
    expect(layer.placing()).toBe('segment');
    const [overlay] = chart.getOverlays();
    // Called by hand, as no pointer places a point here; deleteChosen needs a chosen drawing.
    overlay?.onSelected?.({ chart, overlay }); // as after the first point
    layer.deleteChosen();

    expect(chart.getOverlays()).toEqual([]);
    expect(layer.placing()).toBeUndefined();
    dispose(place);
  });
});
