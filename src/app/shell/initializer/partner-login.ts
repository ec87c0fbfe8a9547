import { EntryValues } from '@app/core/platform/entry-values';

/** What a partner bank hands over with its single sign-on. */
export interface SsoParameters extends Pick<
  EntryValues,
  'DRNBToken' | 'LANG' | 'RedirectUrl' | 'SuccessTransaction' | 'isEmbeddedMode'
> {
  readonly ssoToken?: string;
}

/** What a redirector hands over, which knows its users by their civil ID. */
export type RedirectorParameters = Pick<EntryValues, 'CIVILID' | 'INTTYP' | 'LANG' | 'THEME'>;

export type PartnerLogin =
  | { readonly kind: 'sso'; readonly parameters: SsoParameters }
  | { readonly kind: 'redirector'; readonly parameters: RedirectorParameters };

/** The login that came with an address; null when the user logs in himself. */
export function readPartnerLogin(values: EntryValues): PartnerLogin | null {
  if (values.IsRedirector?.toLowerCase() === 'true' && values.CIVILID)
    return { kind: 'redirector', parameters: values };
  const { SSO: ssoToken, ...parameters } = values;
  return ssoToken ? { kind: 'sso', parameters: { ...parameters, ssoToken } } : null;
}
