import { StoreCategoryConfig } from '@app/core/configuration/app-config';

/** With it the screener finds the products of one kind. */
export function kindTerm({ validateTCL, tclValue }: Pick<StoreCategoryConfig, 'validateTCL' | 'tclValue'>): string {
  return `(_${validateTCL} == ${tclValue})`;
}
