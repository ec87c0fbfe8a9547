import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { SampleStock, money, signed, tone, whole } from './sample-stocks';

const number = { cellClass: 'num', headerClass: 'num' };

export const sampleColumns: GridColumn<SampleStock>[] = [
  { field: 'symbol', lanKey: 'SYMBOL', width: 90, cellClass: 'strong' },
  { field: 'last', lanKey: 'LAST', width: 90, ...number, valueFormatter: ({ value }) => money(value as number) },
  {
    field: 'change',
    lanKey: 'CHANGE',
    width: 90,
    headerClass: 'num',
    cellClass: ({ value }) => `num ${tone(value as number)}`,
    valueFormatter: ({ value }) => signed(value as number),
  },
  {
    field: 'volume',
    lanKey: 'VOLUME',
    width: 110,
    sort: 'desc',
    aggFunc: 'sum',
    ...number,
    valueFormatter: ({ value }) => whole(value as number),
  },
];
