/** The deployment that the application talks to. */
export enum Environments {
  PROD = 'PROD',
  UAT = 'UAT',
  QA = 'QA',
  DEV = 'DEV',
}
