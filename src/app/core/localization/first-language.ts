export interface LanguageSources {
  /** Path of the page's address; its first part may name a language. */
  readonly path: string;
  readonly cached: string | null;
  readonly browserLanguages: readonly string[];
}

/** The language to start with: of the address, the last one used on the device, the browser's, or the first on offer. */
export function chooseFirstLanguage(available: readonly string[], sources: LanguageSources): string {
  const { path, cached, browserLanguages } = sources;
  const wanted = [path.split('/')[1], cached, ...browserLanguages.map(language => language.split('-')[0])];
  const codes = wanted.map(code => code?.toUpperCase());
  return codes.find(code => code !== undefined && available.includes(code)) ?? available[0] ?? 'EN';
}
