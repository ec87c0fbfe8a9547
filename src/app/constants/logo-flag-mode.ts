export enum LogoFlagMode {
  CompanyLogo = 0,
  CountryFlag = 1,
  Both = 2,
  None = 3,
}
