import { AssetClassTypes, InstrumentTypeCode } from '@protocol/codes/instruments';
import { InstrumentType, instrumentTypes } from '@app/config/instrument-types';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { ViewId } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { generateKey } from './keys';

/** A symbol as the parts of the application know it: by the names of the wire, or by those of the store. */
export interface ClassifiedSymbol {
  readonly tcl1?: number;
  readonly tcl2?: number;
  readonly tcl3?: number;
  readonly level1Type?: number;
  readonly level2Type?: number;
  readonly assetClass?: number;
}

/** By classification key: the three levels, 0 for a missing one. */
export const tclAssetMappingMap: ReadonlyMap<string, InstrumentType> = new Map(
  instrumentTypes.flatMap(type =>
    type.tclValues.map(({ tcl1, tcl2 = 0, tcl3 = 0 }) => [generateKey(tcl1, tcl2, tcl3), type] as const),
  ),
);

/** What has no company behind it. */
export const assetClassArr: readonly AssetClassTypes[] = [
  AssetClassTypes.Index,
  AssetClassTypes.TradermadeCrypto,
  AssetClassTypes.Commodity,
  AssetClassTypes.Forex,
];

/** Kinds of the symbols that come without classification. */
const typesByAssetClass: ReadonlyMap<number, InstrumentTypeKey> = new Map([
  [AssetClassTypes.Equity, InstrumentTypeKey.Stock],
  [AssetClassTypes.Warrent, InstrumentTypeKey.Warrants],
  [AssetClassTypes.Options, InstrumentTypeKey.EquityOptions],
  [AssetClassTypes.Futures, InstrumentTypeKey.Futures],
  [AssetClassTypes.MutualFund, InstrumentTypeKey.Funds],
  [AssetClassTypes.FixedIncome, InstrumentTypeKey.FixedIncome],
  [AssetClassTypes.Forex, InstrumentTypeKey.Currencies],
  [AssetClassTypes.Index, InstrumentTypeKey.Index],
  [AssetClassTypes.MoneyMarket, InstrumentTypeKey.MoneyMarket],
  [AssetClassTypes.Commodity, InstrumentTypeKey.Commodities],
  [AssetClassTypes.ETF, InstrumentTypeKey.TradedProducts],
  [AssetClassTypes.Crypto, InstrumentTypeKey.Crypto],
  [AssetClassTypes.TradermadeCrypto, InstrumentTypeKey.Crypto],
  [AssetClassTypes.Cfd, InstrumentTypeKey.CFD],
]);

/** The kind of instrument by its most exact classification that is known. */
export function getTclDefinition({ tcl1 = 0, tcl2 = 0, tcl3 = 0 }: ClassifiedSymbol): InstrumentType | null {
  const levels = [tcl1, tcl2, tcl3];
  for (let known = levels.length; known > 0; known--) {
    const exact = levels.map((level, index) => (index < known ? level : 0));
    const type = exact.slice(0, known).every(level => level > 0) && tclAssetMappingMap.get(generateKey(exact));
    if (type) return type;
  }
  return null;
}

/** The kind of a symbol. The flag of older callers changes nothing. */
export function getTypeBasedOnTCLLevel(symbol: ClassifiedSymbol, _isStockEntity?: boolean): InstrumentTypeKey {
  const { tcl1 = symbol.level1Type, tcl2 = symbol.level2Type, tcl3, assetClass } = symbol;
  const definition = getTclDefinition({ tcl1: tcl1 ?? 0, tcl2: tcl2 ?? 0, tcl3: tcl3 ?? 0 });
  return definition?.key ?? typesByAssetClass.get(assetClass ?? 0) ?? InstrumentTypeKey.Others;
}

export function isSpot({ instrumentType }: { readonly instrumentType?: number | string }): boolean {
  return Number(instrumentType) === Number(InstrumentTypeCode.SPOT);
}

/** A profile needs a company behind the symbol, the profile of an option an option. */
export function canShowSymbol(view: ViewId, { assetClass = 0 }: Pick<ClassifiedSymbol, 'assetClass'>): boolean {
  switch (view) {
    case WidgetTypes.StockProfile:
    case WidgetTypes.StockProfileMobile:
      return !assetClassArr.includes(assetClass);
    case WidgetTypes.OptionProfile:
      return assetClass === Number(AssetClassTypes.Options);
    default:
      return true;
  }
}
