/*
 * Turns dividend rows into the options of a bar chart, one bar per row in the order given. Days,
 * amounts and rows share an index, by which the tooltip finds its texts; two dividends paid on one
 * day therefore stay separate bars.
 */
import { formatPriceValue } from '@app/core/formatting/number-text';
import { DividendRow } from '@app/stores/trading/advanced-portfolio/dividend-rows';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { dateText } from '@app/widget-framework/texts/cell-texts';

/** What each dividend has brought, the first one first. */
export function dividendBars(rows: readonly DividendRow[], decimals: number): ChartOptions {
  const days = rows.map(({ paymentDate }) => dateText(paymentDate));
  const amounts = rows.map(({ receivedValue = 0 }) => receivedValue);
  return ({ gain }) => ({
    grid: { left: 8, right: 8, top: 8, bottom: 4, containLabel: true },
    tooltip: {
      trigger: 'item',
      formatter: point => {
        // The chart may pass one point or an array of them; `flat` makes both a list, and the
        // first counts.
        const dataIndex = [point].flat()[0]?.dataIndex ?? -1;
        return `${rows[dataIndex]?.stockName ?? ''}\n${days[dataIndex]}\n${formatPriceValue(amounts[dataIndex], decimals)}`;
      },
    },
    xAxis: { type: 'category', data: days, axisLabel: { hideOverlap: true } },
    yAxis: { type: 'value', splitNumber: 3 },
    series: { type: 'bar', barMaxWidth: 32, data: amounts, color: gain },
  });
}
