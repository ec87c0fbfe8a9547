/** Patterns in which the application writes dates; "portfolio" ones travel in report requests and their tokens. */
export const dateTimeFormats = {
  defaultDateFormat: 'DD-MM-YYYY',
  defaultDateTimeFormat: 'DD-MM-YYYY HH:mm',
  defaultDateTimeFormatWithSeconds: 'DD-MM-YYYY HH:mm:ss',
  /** Expiry of an option in its name. */
  optionsDefaultDateFormat: 'DD MMM YYYY',
  portfolioDateFormat: 'YYYYMMDD',
  portfolioDateFormatEx: 'YYYY-MM-DD',
} as const;
