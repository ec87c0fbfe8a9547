/** What a login starts with: the credentials of the login page, a partner's token, or a partner's civil ID. */
export interface LoginParameters {
  readonly userName?: string;
  readonly password?: string;
  readonly ssoToken?: string | null;
  /** Token of the partner bank, beside its single sign-on token. */
  readonly authToken?: string | null;
  readonly civilID?: string;
}
