/** What has grown since the last payment: a sukuk pays a share of earnings, never interest. */
export function accruedName(bond?: { readonly isSharia: boolean } | null): 'ACCRUED_INTEREST' | 'ACCRUED_PROFIT' {
  return bond?.isSharia ? 'ACCRUED_PROFIT' : 'ACCRUED_INTEREST';
}
