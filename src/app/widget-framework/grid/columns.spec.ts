import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LocalizationService } from '@app/core/localization/localization.service';
import { Translations } from '@app/core/localization/translations';
import {
  change,
  changeInPercent,
  code,
  count,
  date,
  millions,
  money,
  orderedPrice,
  percent,
  price,
  quantity,
  readCell,
  side,
} from './columns';
import { GridColumn } from './grid-column';

interface Row {
  readonly value?: unknown;
  readonly decimalPlaces?: number;
  readonly updatedLastTradePrice?: number;
  readonly stockEntity?: { readonly decimalPlaces: number };
}

describe('columns', () => {
  it.each<[string, GridColumn<Row>, Row, string, string?]>([
    ['a price', price('value', 'LAST'), { value: 1250.5, decimalPlaces: 3 }, '1,250.500'],
    ['a price whose decimals are not known', price('value', 'LAST'), { value: 12.345, decimalPlaces: -10 }, '12.35'],
    ['the price of an order', price('value', 'LAST'), { value: 58, stockEntity: { decimalPlaces: 1 } }, '58.0'],
    [
      'the price of a refused order',
      orderedPrice('value', 'LAST'),
      { value: 63.77, stockEntity: { decimalPlaces: 1 } },
      '63.77',
    ],
    ['no price', price('value', 'LAST'), { value: 0 }, '--'],
    [
      'a price that the row is said not to have',
      price('value', 'LAST', { valueGetter: () => null }),
      { value: 3 },
      '--',
    ],
    ['a fall', change('value', 'CHANGE'), { value: -2.5, updatedLastTradePrice: 9 }, '\u22122.50', 'red-text'],
    ['a rise', changeInPercent('value', 'CHANGE'), { value: 1.5 }, '+1.50%', 'green-text'],
    ['no change', change('value', 'CHANGE'), { value: 0, updatedLastTradePrice: 9 }, '0.00', 'blue-text'],
    ['a fall that is read as none', change('value', 'CHANGE'), { value: -0.001 }, '0.00', 'blue-text'],
    [
      'a loss that is read as none',
      money('value', 'GAIN_LOSS', { decimals: 2, isColoured: true }),
      { value: -0.001 },
      '0.00',
    ],
    ['a change before the first price', change('value', 'CHANGE'), { value: 0, updatedLastTradePrice: 0 }, '--'],
    ['none', count('value', 'VOLUME'), { value: 0 }, '0'],
    ['a count that has not come', count('value', 'VOLUME', { isUnsetAtZero: true }), { value: 0 }, '--'],
    ['parts of a share', quantity('value', 'QUANTITY'), { value: 1000.125 }, '1,000.125'],
    ['a turnover', millions('value', 'TURNOVER'), { value: 2_500_000 }, '2.50 M'],
    ['a loss', money('value', 'GAIN_LOSS', { decimals: 1, isColoured: true }), { value: -3 }, '\u22123.0', 'red-text'],
    ['a gain', percent('value', 'GAIN_LOSS_PER', { isColoured: true }), { value: 1003 }, '+1,003.00%', 'green-text'],
    ['a day of a back end', date('value', 'EXPIRY_DATE'), { value: '20240229' }, '29-02-2024'],
    ['a state', code('value', 'ORDER_STS_', 'STATUS'), { value: '2' }, 'Filled'],
    ['a state without a text', code('value', 'ORDER_STS_', 'STATUS'), { value: '9' }, '--'],
    ['a purchase', side('value'), { value: 'BUY' }, 'Buy', 'green-text'],
    ['a sale', side('value'), { value: '2' }, 'Sell', 'red-text'],
  ])('write %s', (_, column, row, text, classes = '') => {
    const language = { ORDER_STS_50: 'Filled', BUY: 'Buy', ORD_SIDE_50: 'Sell' } as unknown as Translations;
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue(language);
    expect(readCell(column, row, TestBed.inject(Injector))).toEqual({ text, classes });
  });
});
