/** Chooses the screens and their arrangement. */
export enum AppMode {
  WEB = 'web',
  TWS = 'tws',
  CVPLUS = 'cvplus',
  DESKTOP = 'desktop',
  COR_PORT = 'portal',
  MOBILE = 'mob',
  VELTA = 'velta',
}
