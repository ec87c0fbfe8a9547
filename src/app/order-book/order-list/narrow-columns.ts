import { DeviceInformationService } from '@app/core/device/device-information.service';
import { readCell } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { Cell } from '@app/widget-framework/texts/cell-texts';

/** What status, side, symbol, quantity and price need beside each other where a contract is among them. */
const LEAST_PHONE_WIDTH = 350;
/** Of tens of millions, or of a price above a thousand with three decimals. */
const FIGURES_WIDTH = 80;
/** Call or put doesn't stand alone in the last line. */
const LETTER_AT_END = / (?=\w$)/;

/** Phones are where everything is shown larger. */
export function isNarrowPhone(device: DeviceInformationService): boolean {
  return device.isMobileDevice && device.isResolutionBetween(0, LEAST_PHONE_WIDTH - 1);
}

/** Quantity and price would be out of view beside each other: what is ordered stands in two columns, line below line. */
export function stackedColumns<Row extends object>(columns: readonly GridColumn<Row>[]): GridColumn<Row>[] {
  const named = (...names: readonly string[]) => names.flatMap(name => columns.filter(({ lanKey }) => lanKey === name));
  const figures = { width: FIGURES_WIDTH, minWidth: FIGURES_WIDTH, cellClass: 'num has-two-lines' };
  const stacks: Readonly<Record<string, GridColumn<Row>>> = {
    SYMBOL: {
      ...linesOf(named('SIDE', 'SYMBOL')),
      lanKey: 'SIDE_AND_SYMBOL',
      cellClass: 'strong sym has-two-lines is-below-side',
      cellClassRules: named('SIDE')[0]?.cellClassRules,
    },
    QUANTITY: { ...linesOf(named('QUANTITY', 'PRICE')), lanKey: 'QUANTITY_AND_PRICE', ...figures },
  };
  const others = columns.filter(({ lanKey }) => lanKey !== 'SIDE' && lanKey !== 'PRICE');
  return others.map(column => ({ ...column, ...stacks[column.lanKey ?? ''] }));
}

function linesOf<Row extends object>(columns: readonly GridColumn<Row>[]): GridColumn<Row> {
  return {
    equals: () => false, // the value of the cell is that of one line alone
    valueFormatter: ({ data, context }: Cell) => {
      const injector = context?.baseGridComponent?.injector;
      if (!data || !injector) return '';
      const lines = columns.map(column => readCell(column, data as Row, injector).text);
      return lines.join(' \n').replace(LETTER_AT_END, '\u00a0');
    },
  };
}
