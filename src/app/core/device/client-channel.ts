/*
 * Picks the channel by a fixed order of questions: the desktop wrapper first, then browser or app,
 * then system and size.
 */
import { ClientChannelIds } from '@protocol/codes/connections';

export interface ClientKind {
  readonly isNativeApp: boolean;
  readonly isDesktopWrapper: boolean;
  readonly isAndroid: boolean;
  readonly isPhone: boolean;
  readonly isTablet: boolean;
}

/** The number under which the back ends know this kind of client. */
export function clientChannel({
  isNativeApp,
  isDesktopWrapper,
  isAndroid,
  isPhone,
  isTablet,
}: ClientKind): ClientChannelIds {
  if (isDesktopWrapper) return ClientChannelIds.Desktop;
  // A tablet in a browser counts as `Web`.
  if (!isNativeApp) return isPhone ? ClientChannelIds.MobileWeb : ClientChannelIds.Web;
  if (isAndroid) return isTablet ? ClientChannelIds.AndroidTab : ClientChannelIds.AndroidPhone;
  // `isPhone` isn't asked inside the app: what is no tablet is a phone.
  return isTablet ? ClientChannelIds.iPad : ClientChannelIds.iPhone;
}
