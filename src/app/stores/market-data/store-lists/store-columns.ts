/** What every request for a list of the store asks for. */
const columns = [
  '_exchange',
  '_symbol',
  '_sharpe',
  '_return1Y',
  '_stdDev1Y',
  '_manager',
  '_currency',
  '_minInvest',
  '_aum',
  '_issuerCountry',
  '_issuertype',
  '_bondType',
  '_couponType',
  '_issueSize',
  '_couponRate',
  '_ytm',
  '_tcl1',
  '_tcl2',
  '_tcl3',
  '_symbolDesc',
  '_strategyStyle',
  '_goal',
  '_riskClass',
  '_maturity',
  '_tcl2Desc',
  '_tcl3Desc',
  '_description',
  '_buySettle',
  '_sellSettle',
  '_nextCallDate',
  '_ultimateIssuerCountry',
];

/** What the new look of the store shows besides. */
const newLookColumns = ['_price', '_perChg3M', '_fractional', '_devYield'];

export function storeColumns(hasNewLook: boolean): readonly string[] {
  return hasNewLook ? [...columns, ...newLookColumns] : columns;
}
