import { formatNumber } from '@app/core/formatting/number-text';
import { PayoffPoint } from '@app/stores/trading/options/payoff';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';

/** What each price of the underlying at expiry brings; a break-even has exactly 0. */
export interface PayoffLine {
  readonly points: readonly PayoffPoint[];
  readonly decimals: number;
  readonly texts: { readonly breakEven: string; readonly profit: string; readonly loss: string };
}

const DOT = 7;

/** A line, green where the order wins and red where it loses, with a dot where it turns. */
export function payoffChart({ points, decimals, texts }: PayoffLine): ChartOptions {
  const prices = points.map(([price]) => price);
  const part = (isWithin: (result: number) => boolean) =>
    points.map(([price, result]) => [price, isWithin(result) ? result : null]);
  const turns = points.filter(([, result]) => result === 0);
  return ({ gain, loss, text, label }) => ({
    grid: { left: 8, right: 16, top: 20, bottom: 4, outerBoundsMode: 'same' },
    tooltip: {
      trigger: 'item',
      formatter: item => {
        const [price = 0, result = 0] = [[item].flat()[0]?.value ?? []].flat().map(Number);
        if (result === 0) return `${texts.breakEven}: ${formatNumber(price, decimals)}`;
        return `${formatNumber(price, decimals)}: ${formatNumber(result, 2)}`;
      },
    },
    xAxis: {
      type: 'value',
      min: prices[0],
      max: prices.at(-1),
      splitNumber: 4,
      axisLabel: { showMinLabel: false, showMaxLabel: false },
    },
    yAxis: { type: 'value', name: texts.profit, nameTextStyle: { color: label, align: 'left' }, splitNumber: 3 },
    series: [
      line(
        part(result => result >= 0),
        gain,
      ),
      line(
        part(result => result <= 0),
        loss,
      ),
      {
        type: 'scatter',
        symbolSize: DOT,
        itemStyle: { color: text },
        label: {
          show: true,
          position: 'top',
          color: text,
          formatter: ({ value }) => formatNumber([value].flat()[0] as number, decimals),
        },
        data: turns.map(([price]) => [price, 0]),
      },
    ],
  });
}

function line(data: (number | null)[][], color: string) {
  return {
    type: 'line' as const,
    data,
    symbolSize: DOT,
    showSymbol: false,
    lineStyle: { color, width: 2 },
    itemStyle: { color },
    areaStyle: { color, opacity: 0.12 },
  };
}
