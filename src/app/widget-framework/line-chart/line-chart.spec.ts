/*
 * Tests the small price line with stubbed stores and a fake clock. The component waits 150 ms
 * before it asks for prices, so the tests move the clock by 200 ms and then look at the drawn path
 * or count the requests.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { ChartDataStore } from '@app/stores/market-data/charts/chart-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { LineChartTopPanelComponent } from './line-chart-top-panel.component';

describe('LineChartTopPanelComponent', () => {
  const getChartData = vi.fn(() => of([{ close: 12 }, { close: 14 }, { close: 10 }]));

  beforeEach(() => {
    vi.useFakeTimers();
    // The mock outlives each test; clearing drops its calls but keeps the prices it returns.
    getChartData.mockClear();
    TestBed.configureTestingModule({
      providers: [
        { provide: ChartDataStore, useValue: { getChartData } },
        { provide: ExchangeDataStore, useValue: { getOrAddStock: () => ({ live: () => ({ change: 1 }) }) } },
      ],
    });
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  function create() {
    const chart = TestBed.createComponent(LineChartTopPanelComponent);
    chart.componentRef.setInput('options', { exgSym: ['GLF', '1010'], period: '1D', frequency: '15MN' });
    chart.detectChanges();
    return chart;
  }

  it('draws the way of the price in the colour of its change', () => {
    const chart = create();
    vi.advanceTimersByTime(200);
    chart.detectChanges();
    // The period 1D has been translated to the span 1DY; the frequency goes through unchanged.
    expect(getChartData).toHaveBeenCalledWith(['GLF', '1010'], '1DY', '15MN', expect.anything());
    const line = (chart.nativeElement as HTMLElement).querySelector('path.rise');
    // Three points in a width of 100 lie 50 apart. Closes range from 10 to 14, so 12 lies halfway
    // at 10, 14 at the top at 0, and 10 at the bottom at 20.
    expect(line?.getAttribute('d')).toBe('M0.0 10.0L50.0 0.0L100.0 20.0');
  });

  it('asks for nothing when it is gone at once', () => {
    // Destroyed before the 150 ms are over, which ends the timer.
    create().destroy();
    vi.advanceTimersByTime(200);
    expect(getChartData).not.toHaveBeenCalled();
  });

  it('asks once, however often it is given the same symbol', () => {
    const chart = create();
    vi.advanceTimersByTime(200);
    // A new object with equal content: only the comparison by key keeps it from starting a second
    // request.
    chart.componentRef.setInput('options', { exgSym: ['GLF', '1010'], period: '1D', frequency: '15MN' });
    chart.detectChanges();
    vi.advanceTimersByTime(200);
    expect(getChartData).toHaveBeenCalledTimes(1);
  });
});
