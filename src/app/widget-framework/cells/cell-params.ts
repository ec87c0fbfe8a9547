import { ICellRendererParams } from 'ag-grid-community';
import { ImageSize } from '@protocol/codes/market-data';
import { GridDisplayMode } from '@app/constants/grids';
import { ImageType } from '@app/constants/images';
import { StoreMasterDataType } from '@app/constants/investment-store';
import { NumberFormatType } from '@app/constants/number-display';
import { StrikeComparison } from '@app/constants/option-chain';
import { ContextMenuItem, GridContext } from '../grid/grid-owner';

/** `cellRendererParams` of a column. */
export interface CellSettings {
  readonly mode?: GridDisplayMode;
  readonly optionSide?: StrikeComparison;
  readonly type?: NumberFormatType | StoreMasterDataType;
  readonly format?: string;
  readonly showExchangeTime?: boolean;
  readonly dateFormat?: string;
  /** Milliseconds. */
  readonly timeZoneOffset?: number;
  readonly decimalPlaces?: number;
  /** The value is the address of an image on the price server, to be completed. */
  readonly baseUrlType?: boolean;
  readonly imageSize?: ImageSize;
  /** "GMS" and "QVD_GMS" are another way to ask for `GridDisplayMode.GMSMode`. */
  readonly widget?: string;
  /** Other fields of the row for a range. */
  readonly fields?: Partial<RangeFields>;
  /** A price carries the direction of the day. */
  readonly showsTick?: boolean;
  /** What the icon of a row does. */
  readonly action?: ContextMenuItem;
}

/** The fields of a row that a range is drawn from. */
export interface RangeFields {
  readonly lowVal: string;
  readonly highVal: string;
  readonly refVal: string;
  readonly openVal: string;
}

export interface CellContext extends GridContext {
  imageSize?: ImageSize;
  imageTypes?: ImageType;
}

/** The grid repeats the column's settings here. */
export type CellParams<Row = unknown, Value = unknown> = ICellRendererParams<Row, Value, CellContext> & CellSettings;
