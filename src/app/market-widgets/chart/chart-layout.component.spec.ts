import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolPair } from '@protocol/price/symbol-key';
import { keepSizes } from '../../../testing/drawn-chart';
import { WidgetStage } from '../../../testing/widget-stage';
import { ChartLayoutComponent } from './chart-layout.component';
import { PRICE_CHART_LIBRARY } from './frame/price-chart.component';

const SHARE: SymbolPair = ['GLF', '1010'];
const JUNE_MS = Date.UTC(2026, 5, 1);
/**
 * Lines and signals are timed in seconds, while the library is given milliseconds, so the test
 * needs both.
 */
const JUNE = JUNE_MS / 1000;

/** A library without a canvas: it notes what shall be drawn. */
function notingLibrary(notes: Readonly<Record<string, unknown>>[]): object {
  // One drawing and a list of them are noted alike: `flat` unpacks a list and leaves a single
  // object as it is.
  const note = (drawn: object | readonly object[]) => {
    notes.push(...([drawn].flat() as Readonly<Record<string, unknown>>[]));
  };
  const known: Readonly<Record<string, unknown>> = {
    createIndicator: note,
    createOverlay: note,
    getDataList: () => [],
    getVisibleRange: () => ({ from: 0, to: 0 }),
    getYAxes: () => [],
  };
  // Any other method of the chart exists too and returns undefined, so the code under test can
  // call what it likes without an entry in `known`.
  const chart = new Proxy({}, { get: (_, name) => known[String(name)] ?? (() => undefined) });
  return { init: () => chart, dispose: () => undefined };
}

describe('ChartLayoutComponent', () => {
  keepSizes();

  it('draws the studies, lines and signals that the page around it hands in', async () => {
    const drawn: Readonly<Record<string, unknown>>[] = [];
    const stage = new WidgetStage(ChartLayoutComponent);
    TestBed.overrideProvider(PRICE_CHART_LIBRARY, { useValue: () => Promise.resolve(notingLibrary(drawn)) });
    stage.stock(SHARE, { dispCode: '1010', assetClass: AssetClassTypes.Equity });
    const line = { pointOne: { time: JUNE, price: 250 }, pointTwo: { time: JUNE + 60, price: 260 }, color: 'blue' };
    await stage.show(SHARE, {
      chartID: 'signals',
      populateStudies: [{ type: 'RSI', inputs: { Period: 9 } }],
      tsLineArray: [line],
      tsMarkerArray: [{ time: JUNE, channel: 255, bgColor: 'green' }],
    });
    // The library comes through a promise, so the drawings are not there at once and the check is
    // repeated until they are. The list must match in length and order, but each entry may have
    // more fields than are named here.
    await vi.waitFor(() => {
      expect(drawn).toMatchObject([
        { name: 'RSI', calcParams: [9] },
        {
          name: 'segment',
          points: [
            { timestamp: JUNE_MS, value: 250 },
            { timestamp: JUNE_MS + 60_000, value: 260 },
          ],
          styles: { line: { color: 'blue' } },
        },
        { name: 'signalMark', points: [{ timestamp: JUNE_MS, value: 255 }] },
      ]);
    });
  });
});
