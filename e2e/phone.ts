/** A page as wide as that of a phone, which is touched. */
export const PHONE = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true };
