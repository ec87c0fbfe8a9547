import { TestBed } from '@angular/core/testing';
import { percentText } from '@app/core/formatting/number-text';
import { noteCharts } from '../../../testing/drawn-chart';
import { DayLine, LinesForm } from './day-lines';
import { DayLinesComponent } from './day-lines.component';

const DAY_MS = 86_400_000;
const START = Date.UTC(2026, 2, 1);
const line = (name: string, values: Readonly<Record<number, number | null>>): DayLine => ({
  name,
  id: name,
  colour: 'var(--accent)',
  points: Object.entries(values).map(([day, value]) => [START + (Number(day) - 1) * DAY_MS, value]),
});

describe('DayLinesComponent', () => {
  const chart = noteCharts<{ readonly series: readonly { readonly data: readonly unknown[] }[] }>();

  async function show(lines: readonly DayLine[], legend?: LinesForm['legend']) {
    const fixture = TestBed.createComponent(DayLinesComponent);
    const inputs = { lines, label: 'Returns', form: { write: (value: number) => percentText(value), legend } };
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    const element = fixture.nativeElement as HTMLElement;
    const place = element.querySelector('[role=application]');
    const press = async (key: string) => {
      place?.dispatchEvent(new KeyboardEvent('keydown', { key }));
      await fixture.whenStable();
      return element.querySelector('[aria-live]')?.textContent;
    };
    return { element, fixture, place, press };
  }

  const own = line('Own', { 2: 1, 3: null, 4: -2 });
  const index = line('Index', { 1: 0, 2: 3, 3: 4, 5: null });

  it('leads arrow keys through every day with a value, whichever line has it, and speaks no gap', async () => {
    const { place, press } = await show([{ ...own, marks: [{ time: START + DAY_MS, text: 'Bought' }] }, index]);
    expect(place?.getAttribute('aria-label')).toBe('Returns, Own: −2.00%, Index: 4.00%');
    expect(await press('ArrowLeft')).toBe('04-03-2026, Own: −2.00%');
    expect(await press('ArrowLeft')).toBe('03-03-2026, Index: 4.00%');
    expect(chart.dispatchAction).toHaveBeenLastCalledWith({ type: 'showTip', seriesIndex: 1, dataIndex: 2 });
    expect(await press('ArrowLeft')).toBe('02-03-2026, Bought, Own: 1.00%, Index: 3.00%');
    expect(await press('Home')).toBe('01-03-2026, Index: 0.00%');
  });

  it('reads a single line by the name of the chart alone', async () => {
    const { place, press } = await show([own]);
    expect(place?.getAttribute('aria-label')).toBe('Returns, −2.00%');
    expect(await press('End')).toBe('04-03-2026, −2.00%');
  });

  it('neither draws nor speaks a line that is hidden, and still tells what it has come to', async () => {
    const { element, fixture, press } = await show([own, index], 'switches');
    element.querySelector('button')?.click();
    await fixture.whenStable();
    expect(chart.setOption.mock.lastCall?.[0].series.map(({ data }) => data.length)).toEqual([0, 4]);
    expect(await press('End')).toBe('03-03-2026, Index: 4.00%');
    expect(element.querySelector('dl')?.textContent).toContain('−2.00%');
  });

  it('colours what lines have gained or lost, and claims nothing of one without values', async () => {
    const { element } = await show([own, index, line('New', {})], 'gains');
    const results = [...element.querySelectorAll('dd')].map(({ textContent, className }) => [textContent, className]);
    expect(results).toEqual([
      ['−2.00%', 'num red-text'],
      ['+4.00%', 'num green-text'],
      ['--', 'num'],
    ]);
  });
});
