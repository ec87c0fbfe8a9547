import { TestBed } from '@angular/core/testing';
import { CHART_LIBRARY } from '@app/widget-framework/charts/chart.component';

/** For what follows the size of its place: no place changes it in these tests. Called within `describe`. */
export function keepSizes(): void {
  beforeEach(() => {
    const observer = class {
      observe = vi.fn();
      unobserve = vi.fn();
      disconnect = vi.fn();
    };
    vi.stubGlobal('ResizeObserver', observer);
  });
  afterEach(() => {
    vi.unstubAllGlobals();
  });
}

/** Stands in for the library of charts, and notes what shall be drawn. Called within `describe`. */
export function noteCharts<Drawn>() {
  const chart = {
    setOption: vi.fn<(option: Drawn) => void>(),
    dispatchAction: vi.fn(),
    on: vi.fn(),
    resize: vi.fn(),
    dispose: vi.fn(),
  };
  keepSizes();
  beforeEach(() => {
    vi.clearAllMocks();
    const library = () => Promise.resolve({ init: () => chart });
    TestBed.configureTestingModule({ providers: [{ provide: CHART_LIBRARY, useValue: library }] });
  });
  return chart;
}
