/** What the yield of a bond is called: it is told up to the next day on which the issuer may pay back, where there is one. */
export function yieldName({ nextCallDate }: { readonly nextCallDate?: string | undefined }): 'YTC' | 'YTM' {
  return nextCallDate ? 'YTC' : 'YTM';
}
