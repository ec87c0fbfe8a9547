import { ScreenSize } from '@app/constants/screens';

/** The narrowest width of each size class in pixels, from wide to narrow. */
const NARROWEST: readonly (readonly [width: number, size: ScreenSize])[] = [
  [1600, ScreenSize.XlScreen],
  [1280, ScreenSize.LgScreen],
  [1024, ScreenSize.MdScreen],
  [768, ScreenSize.TabletScreen],
  [576, ScreenSize.SmScreen],
];

export function screenSizeOf(width: number): ScreenSize {
  return NARROWEST.find(([narrowest]) => width >= narrowest)?.[1] ?? ScreenSize.XsScreen;
}

export function isPhoneSize(size: ScreenSize): boolean {
  return size === ScreenSize.XsScreen || size === ScreenSize.SmScreen;
}
