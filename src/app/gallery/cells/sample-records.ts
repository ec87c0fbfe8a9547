import { AssetClassTypes } from '@protocol/codes/instruments';
import { GridDisplayMode } from '@app/constants/grids';
import { GridColumn } from '@app/widget-framework/grid/grid-column';

/** Rows of several lists in one, so that each cell has something to show. */
export interface SampleRecord {
  readonly exchangeCode: string;
  readonly symbolCode: string;
  readonly label: string;
  readonly typeString: string;
  readonly typeClass: string;
  readonly status: string;
  readonly sentAt: string;
  readonly riskClass: number | null;
  readonly tick: number;
  readonly note: string;
  readonly fractional: boolean;
  readonly filledQty: number;
  readonly marketName: string;
  readonly assetClass: AssetClassTypes;
  readonly countryCode: string;
  readonly classification: number;
}

type Values = readonly [
  symbol: string,
  side: 'BUY' | 'SELL',
  status: number,
  riskClass: number | null,
  tick: number,
  note: string,
  marketName: string,
  assetClass: AssetClassTypes,
];

const records: readonly Values[] = [
  ['AVRB', 'BUY', 2, 1, 1, 'GTC', 'EURUSD', AssetClassTypes.Forex],
  ['TLMR', 'SELL', 3, 3, -1, 'null', 'Orbit', AssetClassTypes.TradermadeCrypto],
  ['SNDC', 'BUY', 4, 5, 0, 'DAY', 'Gold', AssetClassTypes.Commodity],
  ['DVRS', 'SELL', 5, null, 1, 'GTC', 'Kadria 30', AssetClassTypes.Index],
];

export const sampleRecords: readonly SampleRecord[] = records.map(
  ([symbol, side, status, riskClass, tick, note, marketName, assetClass], index) => ({
    exchangeCode: 'SMPL',
    symbolCode: assetClass === AssetClassTypes.TradermadeCrypto ? 'ORB/USD' : symbol,
    label: 'Cancel',
    typeString: side,
    typeClass: side === 'BUY' ? 'green-text' : 'red-text',
    status: String(status),
    sentAt: `2025101${index}093015`,
    riskClass,
    tick,
    note,
    fractional: index % 2 === 0,
    filledQty: 1250 * (index + 1),
    marketName,
    assetClass,
    countryCode: 'sa',
    classification: 2,
  }),
);

type Say = (english: string, arabic: string) => string;

export const recordColumns = (say: Say): GridColumn<SampleRecord>[] => [
  {
    field: 'marketName',
    lanKey: 'SYMBOL',
    width: 130,
    cellRenderer: 'symbol',
    cellRendererParams: { mode: GridDisplayMode.GMSMode },
  },
  { field: 'typeString', lanKey: 'SIDE', width: 60, cellRenderer: 'side' },
  { field: 'status', headerName: say('Exercise', 'الممارسة'), width: 150, cellRenderer: 'exerciseStatus' },
  { field: 'sentAt', lanKey: 'TIME', width: 130, cellRenderer: 'date' },
  { field: 'riskClass', headerName: say('Risk', 'المخاطر'), width: 60, cellRenderer: 'riskClass' },
  { field: 'tick', headerName: say('Tick', 'الحركة'), width: 50, cellRenderer: 'tick' },
  { field: 'note', headerName: say('Text', 'النص'), width: 60, cellRenderer: 'text' },
  { field: 'symbolCode', headerName: say('Product', 'المنتج'), width: 90, cellRenderer: 'productSymbol' },
  { colId: 'button', headerName: say('Button', 'زر'), width: 80, cellRenderer: 'button' },
];
