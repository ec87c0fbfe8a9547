import { WidgetTypes } from '@app/config/views/widget-types';
import { NotificationTypes } from '@app/core/events/notification-types';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import type { GridColumn } from './grid-column';

/** Whose columns are chosen. */
export type ColumnOwner =
  WidgetTypes.WatchList | WidgetTypes.Portfolio | WidgetTypes.Trade | WidgetTypes.AdvancedPortfolio;

/** Watchlists name their columns by a text, positions by a number; saved lists hold either as a text. */
export type ColumnKey = number | string;

/** A column that may be chosen; the flags say for which positions it makes sense. */
export interface ChoosableColumn {
  readonly id: ColumnKey;
  readonly label: string;
  readonly isEnableForZyvMargin?: boolean;
  readonly isCoveredCall?: boolean;
  readonly enableOnlyForOptions?: boolean;
  readonly isCFDOrFx?: boolean;
}

export type ChoosableColumns = readonly ChoosableColumn[] & {
  readonly marginEnabledPortfolioList?: readonly unknown[];
};

export interface ColumnId {
  readonly id: ColumnKey;
}

/** What the chooser reads of the column tables that the owner declares: `static readonly gridColumnDefinitions`. */
export interface GridColumnDefinitions {
  readonly classic?: {
    readonly defaultColumns: readonly ColumnKey[];
    readonly definedWLdefaultColumns: readonly ColumnKey[];
  };
  readonly fixedIncome?: { readonly defaultColumns: readonly ColumnKey[] };
  readonly fixedIncomeColumnDefs?: readonly PositionColumn[];
  readonly fixedIncomeColumnDefsMobile?: readonly PositionColumn[];
}

type PositionColumn = Omit<ChoosableColumn, 'label'> & Pick<GridColumn, 'lanKey'>;

/** The columns and positions of one type of instrument. */
export interface InstrumentColumns {
  /** Text of the type in the active language. */
  readonly assetClass: string;
  readonly colDef: readonly ColumnId[];
  /** Positions, in the portfolio analysis. */
  readonly data?: readonly HoldingEntity[];
  getTotalCoveredCallHoldingQty?(): number;
}

interface StoredWatchlist {
  readonly id?: number | string;
  readonly columns?: readonly ColumnId[];
}

/** The watchlists as the preferences hold them. */
export interface WatchlistColumnsNode {
  readonly fullMarketWatchlists?: { readonly watchlists?: Readonly<Record<string, StoredWatchlist>> };
  readonly definedWatchlists?: { readonly watchlists?: Readonly<Record<string, StoredWatchlist>> };
  readonly sharedWatchlists?: readonly StoredWatchlist[];
}

/** What the owner gives: as dialog data, or in the event `ColumnSettings` before it opens the page on a phone. */
export interface ColumnSettingsData {
  readonly widget: ColumnOwner;
  readonly allColumns: ChoosableColumns;
  readonly defaultColumns: readonly ColumnKey[];
  readonly title?: string;
  readonly preferencesData?: WatchlistColumnsNode;
  readonly selectedWatchlist?: number | string;
  readonly isFullMarketWL?: boolean;
  readonly isDefinedWatchlist?: boolean;
  readonly selectedWatchlistType?: string;
  readonly selectedColumns?: readonly ColumnKey[];
  readonly portfolioObjectList?: readonly InstrumentColumns[];
}

/** What the owner gets; it applies and keeps the columns itself. */
export interface ColumnSettingsResult {
  readonly columns: readonly ColumnId[];
  /** The user has asked for the default columns and changed nothing since. */
  readonly loadDefault: boolean;
  readonly selectedInstrumentType?: string;
}

declare module '@app/core/events/notification-payloads' {
  interface NotificationPayloads {
    [NotificationTypes.ColumnSettings]: ColumnSettingsData | null;
    [NotificationTypes.WatchlistSettingsData]: ColumnSettingsResult;
    [NotificationTypes.PortfolioSettingsData]: ColumnSettingsResult;
    [NotificationTypes.AdvPortfolioSettingsData]: ColumnSettingsResult;
  }
}

declare module '@app/core/dialogs/window-types' {
  interface WindowTypes {
    [WidgetTypes.ColumnSettings]: { readonly data: ColumnSettingsData; readonly result: ColumnSettingsResult };
  }
}
