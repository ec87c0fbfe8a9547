/** What the browser says of the machine that it runs on. */
export interface DeviceKind {
  readonly isPhone: boolean;
  readonly isTablet: boolean;
  readonly isAndroid: boolean;
  readonly isIOS: boolean;
}

export function readDevice({ userAgent, maxTouchPoints }: Pick<Navigator, 'userAgent' | 'maxTouchPoints'>): DeviceKind {
  const isAndroid = /Android/i.test(userAgent);
  const isPhone = /iPhone|iPod/.test(userAgent) || (isAndroid && /Mobile/i.test(userAgent));
  // Since iPadOS 13 a tablet calls itself a Mac; no Mac has a touch screen.
  const isIPad = userAgent.includes('iPad') || (userAgent.includes('Macintosh') && maxTouchPoints > 1);
  return {
    isPhone,
    isTablet: isIPad || (isAndroid && !isPhone),
    isAndroid,
    isIOS: isIPad || /iPhone|iPod/.test(userAgent),
  };
}
