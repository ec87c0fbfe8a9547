/** Names under which a partner hands over a login in the address; they are removed from it at once. */
export const singleSignOnQuery = [
  'SSO',
  'DRNBToken',
  'LANG',
  'RedirectUrl',
  'SuccessTransaction',
  'isEmbeddedMode',
  'mode',
] as const;

export const redirectorQuery = ['IsRedirector', 'CIVILID', 'INTTYP', 'LANG', 'THEME'] as const;

/** Asks where a user of the redirector goes after logging out. */
export interface RedirectRequest {
  readonly civilID: string;
  readonly lang: string;
  readonly theme: string;
}

export type RedirectAnswer = { readonly url: string } | { readonly status: 'FAIL' };

/** Kinds of partner: the name comes in the address (`INTTYP`), the value goes out as header `integrationType`. */
export enum GroupBankLoginMode {
  TRNL2KVR = 'KVR2TRNL',
}
