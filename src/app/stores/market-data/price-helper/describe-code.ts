/*
 * Turns a code from the reference data into words. A table picks the lookup by the kind of the
 * code, and the lookups read from the master data that the caller passes in. Country names are
 * also offered on their own, since two of the kinds build on them.
 */
import { StoreMasterDataType } from '@app/constants/investment-store';
import { MasterDataLookups } from '../master-data/master-data-lookups';

/**
 * Codes arrive as text. A lookup may return undefined for a code it does not know.
 */
type Describe = (code: string, masterData: MasterDataLookups) => string | undefined;

/** What the reference data says of a code, by the kind of the code. */
const descriptions: ReadonlyMap<StoreMasterDataType, Describe> = new Map<StoreMasterDataType, Describe>([
  [StoreMasterDataType.assetClasses, (code, masterData) => masterData.getAssetClassDesc(Number(code))],
  [StoreMasterDataType.level2Types, (code, masterData) => masterData.getLevel2Desc(code)],
  [StoreMasterDataType.level3Types, (code, masterData) => masterData.getLevel3Desc(code)],
  [StoreMasterDataType.strategyStyles, (code, masterData) => masterData.getStrategyDesc(code)],
  [StoreMasterDataType.goals, (code, masterData) => masterData.getGoalsDesc(code)],
  [StoreMasterDataType.gicsL1, (code, masterData) => masterData.getGicsL1Data(code)?.longDesc],
  [StoreMasterDataType.gicsL2, (code, masterData) => masterData.getGicsL2Data(code)?.longDesc],
  [StoreMasterDataType.countries, countryNames],
  [StoreMasterDataType.storeManagers, (code, masterData) => masterData.getStoreManagersObj(code)?.shortDesc],
  [
    StoreMasterDataType.storeManagerCountry,
    (code, masterData) => countryName(masterData.getStoreManagersObj(code)?.country ?? '', masterData),
  ],
]);

/** The code itself where its kind has no descriptions. */
export function describeCode(
  code: string | number,
  type: StoreMasterDataType,
  masterData: MasterDataLookups,
): string | undefined {
  // The code comes back as text only if its kind is not in the table. A listed kind returns
  // whatever its lookup gives, which can be undefined.
  const describe = descriptions.get(type);
  return describe ? describe(String(code), masterData) : String(code);
}

/**
 * Falls back to the code while the country names are not loaded, and for a country that is not
 * among them.
 */
export function countryName(countryCode: string, masterData: MasterDataLookups): string {
  return masterData.getCountryMeta()?.[countryCode] ?? countryCode;
}

/** Codes joined by ",". */
function countryNames(codes: string, masterData: MasterDataLookups): string {
  // With only US known as "United States", "US, XX" becomes "United States, XX".
  return codes
    .split(',')
    .map(code => countryName(code.trim(), masterData))
    .join(', ');
}
