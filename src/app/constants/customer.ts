/** The password that a page is about. */
export enum LoginKind {
  Login = 1,
  Trade = 2,
  LoginAndTrade = 3,
}

/** What has to be signed before the customer may trade. */
export enum ActivationState {
  ActivationNotRequired = 0,
  ActivationRequired = 1,
  AgreementSigning = 2,
}
