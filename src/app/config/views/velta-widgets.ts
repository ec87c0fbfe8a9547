import { AssetClassTypes } from '@protocol/codes/instruments';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { SplitSize } from '@app/constants/layouts';
import { ViewConfig, viewList } from './view-list';
import { WidgetTypes } from './widget-types';

/** A widget that the areas of a workspace can hold. */
export interface VeltaWidget {
  readonly id: WidgetTypes;
  readonly config: ViewConfig & {
    readonly url: string;
    /** The widget follows others, or others follow it, by a link colour. */
    readonly enableLinking?: boolean;
  };
  readonly invalidAssetClasses?: readonly AssetClassTypes[];
  /** The only kinds of instruments that the widget accepts. */
  readonly validTclTypes?: readonly InstrumentTypeKey[];
  /** The areas that are wide enough; without it every area is. */
  readonly fits?: readonly SplitSize[];
}

type Details = Omit<VeltaWidget, 'id' | 'config'> & Partial<Pick<VeltaWidget['config'], 'enableLinking' | 'tooltip'>>;

const WIDE = [SplitSize.Full, SplitSize.TwoThird, SplitSize.Half];

function widget(id: WidgetTypes, details: Details = {}): VeltaWidget {
  const { url, icon, tooltip } = viewList[id];
  const { enableLinking = true, tooltip: ownName = tooltip, ...restrictions } = details;
  return { id, config: { url: url ?? id, icon, tooltip: ownName, enableLinking }, ...restrictions };
}

/** The widgets of the workstation, in the order in which areas offer them. */
export const veltaWidgets: readonly VeltaWidget[] = [
  widget(WidgetTypes.InitWidget, { enableLinking: false }),
  widget(WidgetTypes.WatchList),
  widget(WidgetTypes.DetailQuote),
  widget(WidgetTypes.Chart),
  widget(WidgetTypes.TimeAndSales),
  widget(WidgetTypes.OneStopTrade, { fits: WIDE }),
  widget(WidgetTypes.LiteOrderTicket, {
    validTclTypes: [
      InstrumentTypeKey.Stock,
      InstrumentTypeKey.PreferredStock,
      InstrumentTypeKey.TradedProducts,
      InstrumentTypeKey.Rights,
      InstrumentTypeKey.Warrants,
    ],
  }),
  widget(WidgetTypes.AdvOrderTicket, {
    tooltip: 'ADVANCED_ORDER_TICKET',
    invalidAssetClasses: [
      AssetClassTypes.Index,
      AssetClassTypes.MutualFund,
      AssetClassTypes.FixedIncome,
      AssetClassTypes.InvestmentStrategy,
    ],
  }),
  widget(WidgetTypes.OrderTicket, { tooltip: 'FULL_ORDER_TICKET' }),
  widget(WidgetTypes.OrderList),
  widget(WidgetTypes.Portfolio),
  widget(WidgetTypes.AccountSummary, { enableLinking: false }),
  widget(WidgetTypes.OptionChain, { fits: WIDE }),
  widget(WidgetTypes.News),
  widget(WidgetTypes.MarketOverview, { enableLinking: false, fits: WIDE }),
];
