/** The password that a page is about. */
export enum LoginKind {
  Login = 1,
  Trade = 2,
  LoginAndTrade = 3,
}
