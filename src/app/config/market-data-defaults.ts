/** Values that a field of market data holds before data arrives; readers compare with them. */
export const marketDataDefaults = {
  defaultStringInitializer: '-',
  zeroStringInitializer: '0',
  emptyStringInitializer: '',
  defaultNumberInitializer: { zeroInitializer: 0, minusOneInitializer: -1 },
  defaultDecimalPlaces: 2,
} as const;
