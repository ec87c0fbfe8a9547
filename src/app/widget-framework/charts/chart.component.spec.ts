import { TestBed } from '@angular/core/testing';
import { Theme } from '@app/constants/screens';
import { ThemeService } from '@app/core/theme/theme.service';
import { ChartOptions, withSafeTooltip } from './chart-options';
import { CHART_LIBRARY, ChartComponent } from './chart.component';

const options: ChartOptions = ({ accent }) => ({ color: accent, tooltip: {}, series: { type: 'line', data: [1, 2] } });

describe('ChartComponent', () => {
  const chart = { dispatchAction: vi.fn(), setOption: vi.fn(), on: vi.fn(), resize: vi.fn(), dispose: vi.fn() };
  const page = document.documentElement;
  let resized = (): void => undefined;

  beforeEach(() => {
    vi.clearAllMocks();
    const observe = class {
      constructor(callback: () => void) {
        resized = callback;
      }
      observe = vi.fn();
      disconnect = vi.fn();
    };
    vi.stubGlobal('ResizeObserver', observe);
    page.style.setProperty('--accent', 'blue');
  });

  afterEach(() => {
    vi.unstubAllGlobals();
    page.removeAttribute('style');
  });

  async function show(load: () => Promise<unknown>) {
    TestBed.configureTestingModule({ providers: [{ provide: CHART_LIBRARY, useValue: load }] });
    const fixture = TestBed.createComponent(ChartComponent);
    fixture.componentRef.setInput('options', options);
    fixture.componentRef.setInput('label', 'Value of the portfolio');
    document.body.append(fixture.nativeElement as HTMLElement);
    await fixture.whenStable();
    return fixture;
  }

  it('draws in the colours of the theme, follows its place and ends with its component', async () => {
    const fixture = await show(() => Promise.resolve({ init: () => chart }));
    expect(chart.setOption.mock.lastCall?.[0]).toMatchObject({ color: 'blue', tooltip: { renderMode: 'richText' } });
    page.style.setProperty('--accent', 'red');
    const themes = TestBed.inject(ThemeService);
    themes.replaceThemeClass(themes.isDarkTheme() ? Theme.LIGHT : Theme.DARK, themes.activeTheme, true);
    await fixture.whenStable();
    expect(chart.setOption.mock.lastCall?.[0]).toMatchObject({ color: 'red' });
    resized();
    expect(chart.resize).toHaveBeenCalledOnce();
    chart.dispose.mockClear();
    fixture.destroy();
    expect(chart.dispose).toHaveBeenCalledOnce();
  });

  it('offers another try when the library can not be loaded', async () => {
    const load = vi
      .fn()
      .mockRejectedValueOnce(new Error('no line'))
      .mockResolvedValue({ init: () => chart });
    const fixture = await show(load);
    (fixture.nativeElement as HTMLElement).querySelector('button')?.click();
    await fixture.whenStable();
    expect(chart.setOption).toHaveBeenCalledOnce();
  });

  it('leads the arrow keys from point to point, and speaks each', async () => {
    const fixture = await show(() => Promise.resolve({ init: () => chart }));
    fixture.componentRef.setInput('points', { count: 2, textOf: (index: number) => `Close ${index}` });
    await fixture.whenStable();
    const element = fixture.nativeElement as HTMLElement;
    const spoken: unknown[] = [];
    for (const key of ['ArrowLeft', 'ArrowLeft', 'ArrowLeft', 'End', 'x']) {
      element.querySelector('[role=application]')?.dispatchEvent(new KeyboardEvent('keydown', { key }));
      await fixture.whenStable();
      spoken.push(element.querySelector('[aria-live]')?.textContent);
    }
    expect(spoken).toEqual(['Close 1', 'Close 0', 'Close 0', 'Close 1', 'Close 1']);
    expect(chart.dispatchAction).toHaveBeenLastCalledWith({ type: 'showTip', seriesIndex: 0, dataIndex: 1 });
  });

  it('leaves a chart without a tooltip as it is', () => {
    expect(withSafeTooltip({ series: [] })).toEqual({ series: [] });
  });
});
