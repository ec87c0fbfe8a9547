/** The deployment that the application talks to. */
export enum Environments {
  Prod = 'PROD',
  UAT = 'UAT',
  QA = 'QA',
  Dev = 'DEV',
}
