/** Arrangement of a workspace; also a style class of its container. */
export enum LayoutId {
  LayoutOne = 'layout-1',
  LayoutTwo = 'layout-2',
  LayoutThree = 'layout-3',
  LayoutFour = 'layout-4',
  LayoutFive = 'layout-5',
  LayoutSix = 'layout-6',
  LayoutSeven = 'layout-7',
  LayoutEight = 'layout-8',
  LayoutNine = 'layout-9',
  LayoutTen = 'layout-10',
  LayoutEleven = 'layout-11',
  LayoutDefault = 'default',
  LayoutActive = 'active',
  LayoutMarkets = 'markets',
}

/** Share of the workspace that one area takes. */
export enum SplitSize {
  Full = 0,
  TwoThird = 1,
  Half = 2,
  OneThird = 3,
}

/** Widgets of one colour follow the same symbol. */
export enum LinkColour {
  Yellow = 'yellow',
  Purple = 'purple',
  Orange = 'orange',
  Cyan = 'cyan',
  Off = 'off',
  Default = 'Default',
}

/** In pixels. */
export const LayoutDimension = {
  cardGap: 15,
  cardHeaderNoPadding: 41,
  cardHeaderLarge: 65,
  marginOffset: 5,
  tabHeaderHeight: 65,
  portfolioWidgetHeight: 290,
  marketOverviewWidgetHeight: 230,
  marketOverviewDataNotAvailableWidgetHeight: 100,
  marketOverviewDataAvailableWidgetHeight: 400,
  oneStopTradeOrderTicketHeight: 327,
} as const;

export enum CssUnit {
  Pixel = 'px',
}
