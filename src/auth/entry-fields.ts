/** How the user came in: single sign-on, redirector, deep link or partner. */
export function entryFields() {
  return {
    isSSO: false,
    isHybridSSO: false,
    isEmbeddedMode: false,
    ...redirectorFields(),
    ...partnerFields(),
  };
}

/** Kept while the same login goes on, because a redirector login goes back to where it came from. */
export function redirectorFields() {
  return {
    isSSORedirector: false,
    civilID: null as string | null,
    integrationType: null as string | null,
    clientLang: null as string | null,
    selectedTheme: null as string | null,
    /** The partner's set-up session from a deep link. */
    pravoSetupSessionId: null as string | null,
  };
}

export function partnerFields() {
  return {
    /** The address to return to; a value means that the user came redirected. */
    isUserRedirected: null as string | null,
    /** "false" marks a failed transaction. */
    isSuccessTransaction: null as string | null,
    deepLinkConfig: null as DeepLinkConfig | null,
    oAuthConfig: null as { readonly param: string; readonly ivString: string } | null,
    rovoCustomerNumber: null as string | null,
    rovoInstId: null as string | null,
    rovoInstCode: null as string | null,
  };
}

export interface DeepLinkConfig {
  readonly isDeeplinkSSO?: boolean;
  readonly ssoToken?: string;
  readonly isRedirector?: boolean;
  readonly [queryValue: string]: unknown;
}
