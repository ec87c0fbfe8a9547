import { ChartOptions } from '@app/widget-framework/charts/chart-options';

/** The larger of both values fills so much of the arc. */
const FILLED = 80;
const ring = { radius: '96%', center: ['50%', '54%'], startAngle: 225, endAngle: -45 };

/** Today's value and the usual one as two rings of an arc. */
export function gauge(value: number, average: number): ChartOptions {
  const largest = Math.max(value, average);
  const share = (part: number) => (largest > 0 ? (Math.max(part, 0) * FILLED) / largest : 0);
  return ({ accent, orange, gridLine, ground }) => ({
    series: {
      ...ring,
      type: 'gauge',
      pointer: { show: false },
      progress: { show: true, overlap: false, width: 8, itemStyle: { borderColor: ground, borderWidth: 1 } },
      axisLine: { lineStyle: { width: 18, color: [[1, gridLine]] } },
      splitLine: { show: false },
      axisTick: { show: false },
      axisLabel: { show: false },
      title: { show: false },
      detail: { show: false },
      data: [
        { value: share(value), itemStyle: { color: accent } },
        { value: share(average), itemStyle: { color: orange } },
      ],
    },
  });
}
