export enum DepthDisplayLevels {
  ShowAllLevels = '0',
  ShowFiveLevels = '1',
}
