/** Widths from narrow to wide. */
export enum ScreenBreakpoints {
  xs = 0,
  sm = 1,
  md = 2,
  lg = 3,
  xl = 4,
}

/** Sizes and orientations that the device reports. */
export enum ScreenSize {
  UnKnown = -1,
  XsScreen = 0,
  SmScreen = 1,
  TabletScreen = 2,
  MdScreen = 3,
  LgScreen = 4,
  XlScreen = 5,
  PortraitOrientation = 6,
  LandscapeOrientation = 7,
}

export enum Theme {
  LIGHT = 'LIGHT',
  DARK = 'DARK',
  LADY = 'LADY',
}
