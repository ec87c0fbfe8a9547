import { change, count, price, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { SampleStock } from './sample-stocks';

export const sampleColumns: GridColumn<SampleStock>[] = [
  text('symbol', 'SYMBOL', { width: 90, cellClass: 'strong' }),
  price('last', 'LAST', { width: 90 }),
  change('change', 'CHANGE', { width: 90 }),
  count('volume', 'VOLUME', { width: 110, sort: 'desc', aggFunc: 'sum' }),
];
