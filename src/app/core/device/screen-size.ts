import { ScreenSize } from '@app/constants/screens';

/** The width in pixels from which each size class holds, from wide to narrow. */
const LEAST_WIDTHS: readonly (readonly [width: number, size: ScreenSize])[] = [
  [1400, ScreenSize.XlScreen],
  [1200, ScreenSize.LgScreen],
  [992, ScreenSize.MdScreen],
  [720, ScreenSize.TabletScreen], // the frames of desktops have room from here on
  [576, ScreenSize.SmScreen],
];

export function screenSizeOf(width: number): ScreenSize {
  return LEAST_WIDTHS.find(([leastWidth]) => width >= leastWidth)?.[1] ?? ScreenSize.XsScreen;
}

export function isPhoneSize(size: ScreenSize): boolean {
  return size === ScreenSize.XsScreen || size === ScreenSize.SmScreen;
}
