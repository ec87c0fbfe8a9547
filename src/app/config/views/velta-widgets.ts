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

const WIDE = [SplitSize.Full, SplitSize.TwoThird, SplitSize.Half];

const widget = (id: WidgetTypes, more: Omit<VeltaWidget, 'id' | 'config'> = {}): VeltaWidget => {
  const config = viewList[id];
  return { id, config: { ...config, url: config.url ?? id }, ...more };
};
const linkedWidget = (id: WidgetTypes, more?: Omit<VeltaWidget, 'id' | 'config'>): VeltaWidget => {
  const { config, ...rest } = widget(id, more);
  return { ...rest, config: { ...config, enableLinking: true } };
};

/** The widgets of the workstation, in the order in which areas offer them. */
export const veltaWidgets: readonly VeltaWidget[] = [
  widget(WidgetTypes.InitWidget),
  linkedWidget(WidgetTypes.WatchList),
  linkedWidget(WidgetTypes.DetailQuote),
  linkedWidget(WidgetTypes.Chart),
  linkedWidget(WidgetTypes.TimeAndSales),
  linkedWidget(WidgetTypes.OneStopTrade, { fits: WIDE }),
  linkedWidget(WidgetTypes.LiteOrderTicket, {
    validTclTypes: [
      InstrumentTypeKey.Stock,
      InstrumentTypeKey.PreferredStock,
      InstrumentTypeKey.Rights,
      InstrumentTypeKey.Warrants,
      InstrumentTypeKey.Funds,
    ],
  }),
  linkedWidget(WidgetTypes.AdvOrderTicket, {
    invalidAssetClasses: [
      AssetClassTypes.Index,
      AssetClassTypes.MutualFund,
      AssetClassTypes.FixedIncome,
      AssetClassTypes.InvestmentStrategy,
    ],
  }),
  linkedWidget(WidgetTypes.OrderList),
  linkedWidget(WidgetTypes.Portfolio),
  widget(WidgetTypes.AccountSummary),
  linkedWidget(WidgetTypes.OptionChain, { fits: WIDE }),
  linkedWidget(WidgetTypes.News),
  widget(WidgetTypes.MarketOverview, { fits: WIDE }),
];
