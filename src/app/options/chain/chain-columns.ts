import { CellClassParams, ValueGetterParams } from 'ag-grid-community';
import { OptionStrategyType, OptionType, hasTwoLegs, strategyTerms } from '@protocol/codes/options';
import { TranslationKey } from '@app/core/localization/translations';
import { contractOf } from '@app/stores/market-data/options/chain-strikes';
import { OptionChainRowEntity } from '@app/stores/market-data/quotes/option-chain-row-entity';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { columnOf } from '@app/widget-framework/grid/column-of';
import { changeInPercent, count, price } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { isInTheMoney, openInterestOf, strikeText, bothLegs } from './strategy-rows';

type Column = GridColumn<OptionChainRowEntity>;
type Cell = Pick<ValueGetterParams<OptionChainRowEntity>, 'data'>;

const width = 64;
const isUnsetAtZero = true;

/** Of a contract, in the same order for calls and puts: nobody shall take an ask for a bid. */
const fields = {
  bestBidPrice: price<StockEntity>('bestBidPrice', 'BID', { width }),
  bestAskPrice: price<StockEntity>('bestAskPrice', 'ASK', { width }),
  lastTradePrice: price<StockEntity>('lastTradePrice', 'LAST', { width, cellRenderer: 'price' }),
  perChange: changeInPercent<StockEntity>('perChange', 'CHG_PER', { width: 76 }),
  openInterest: count<StockEntity>('openInterest', 'OPEN_INTEREST', {
    isUnsetAtZero,
    width: 90,
    cellClass: 'num muted',
  }),
};
export type ChainField = keyof typeof fields;

export const chainFields = Object.keys(fields) as readonly ChainField[];
/** Of a narrow screen at first. */
export const phoneFields: readonly ChainField[] = ['bestBidPrice', 'bestAskPrice'];

/** Two contracts together have a price, but none that they were traded at the day before. */
const fieldsOfTwo = chainFields.filter(field => field !== 'perChange');

export function fieldsOf(strategy: OptionStrategyType): readonly ChainField[] {
  return hasTwoLegs(strategy) ? fieldsOfTwo : chainFields;
}

export function nameOf(field: ChainField): TranslationKey | undefined {
  return fields[field].lanKey;
}

/** From so many columns on, the strikes stay in view beside them. */
const MANY_COLUMNS = 3;

/** What a table shows for a strategy. `price` is that of the underlying. */
export function columnsOf(
  strategy: OptionStrategyType,
  visible: readonly ChainField[],
  price: () => number | undefined,
): readonly Column[] {
  const shown = fieldsOf(strategy).filter(field => visible.includes(field));
  const strike: Column = {
    colId: 'callObject.strikePrice',
    lanKey: 'STRIKE_PRICE',
    valueGetter: strikeOfCell,
    width: 74,
    cellAriaRole: 'rowheader', // told with each price
    headerClass: 'num strike',
    cellClass: 'num strong strike',
    staysInView: shown.length >= MANY_COLUMNS,
  };
  const ofType = (type: OptionType) => shown.map(field => contractColumn(type, field, price));
  if (hasTwoLegs(strategy)) return [strike, ...shown.map(sumColumn)];
  const [type] = strategyTerms[strategy].contracts;
  if (strategyTerms[strategy].isWritten && type) return [strike, ...ofType(type)];
  const calls: Column = { lanKey: 'CALL', headerClass: 'side', children: ofType(OptionType.Call) };
  const puts: Column = { lanKey: 'PUT', headerClass: 'side', children: ofType(OptionType.Put) };
  return [calls, strike, puts];
}

function contractColumn(type: OptionType, field: ChainField, price: () => number | undefined): Column {
  const isCall = type === OptionType.Call;
  const column = columnOf<OptionChainRowEntity, 'callObject' | 'putObject'>(
    isCall ? 'callObject' : 'putObject',
    fields[field],
  );
  const isBlue = ({ data }: CellClassParams<OptionChainRowEntity>) =>
    !!data && isInTheMoney(contractOf(data, type), isCall, price());
  return { ...column, cellClassRules: { ...column.cellClassRules, 'option-blue-background': isBlue } };
}

function sumColumn(field: ChainField): Column {
  const valueGetter = ({ data }: Cell) => {
    if (!data || field === 'perChange') return undefined;
    return field === 'openInterest' ? openInterestOf(data) : bothLegs(data, field);
  };
  return { ...columnOf('putObject', fields[field]), valueGetter };
}

function strikeOfCell({ data }: Cell): string {
  return data ? strikeText(data) : '';
}
