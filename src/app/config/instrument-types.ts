import { AssetCategory } from '@protocol/codes/instruments';
import { InstrumentTypeKey } from '@app/constants/instruments';

/** Levels of the classification of symbols; a missing one counts as 0, which stands for any. */
export interface TypeLevels {
  readonly tcl1: number;
  readonly tcl2?: number;
  readonly tcl3?: number;
}

/** One kind of instrument, as search and settings offer it. */
export interface InstrumentType {
  readonly key: InstrumentTypeKey;
  /** Translation key of its name. */
  readonly label: string;
  /** Last part of the name of its picture, "icon-asset-...". */
  readonly icon: string;
  readonly enabled: 'true' | 'false';
  readonly tclValues: readonly TypeLevels[];
}

const { Commodities, Currencies, Equities, FixedIncome, Funds, Index, MoneyMarket, TradedProducts, Crypto, CFD } =
  AssetCategory;

function type(key: InstrumentTypeKey, label: string, icon: string, ...tclValues: TypeLevels[]): InstrumentType {
  return { key, label, icon, enabled: 'true', tclValues };
}

export const instrumentTypes: readonly InstrumentType[] = [
  type(InstrumentTypeKey.Stock, 'TYPE_STOCK', 'stock', { tcl1: Equities }, { tcl1: Equities, tcl2: 18 }),
  type(InstrumentTypeKey.Index, 'TYPE_INDEX', 'index', { tcl1: Index }),
  type(InstrumentTypeKey.PreferredStock, 'TYPE_PREFERRED_STOCK', 'preferred-stock', { tcl1: Equities, tcl2: 19 }),
  type(
    InstrumentTypeKey.TradedProducts,
    'TYPE_TRADED_PRODUCTS',
    'traded-products',
    { tcl1: TradedProducts, tcl2: 51 },
    { tcl1: TradedProducts, tcl2: 52 },
  ),
  type(InstrumentTypeKey.Rights, 'TYPE_RIGHTS', 'rights', { tcl1: Equities, tcl2: 20 }),
  type(InstrumentTypeKey.Warrants, 'TYPE_WARRANTS', 'warrants', { tcl1: TradedProducts, tcl2: 43 }),
  type(InstrumentTypeKey.EquityOptions, 'TYPE_EQUITY_OPTIONS', 'equity-options', { tcl1: TradedProducts, tcl2: 41 }),
  type(InstrumentTypeKey.IndexOptions, 'TYPE_INDEX_OPTIONS', 'index-options', { tcl1: TradedProducts, tcl2: 42 }),
  type(InstrumentTypeKey.Futures, 'TYPE_FUTURES', 'futures', { tcl1: TradedProducts, tcl2: 44 }),
  type(InstrumentTypeKey.Commodities, 'TYPE_COMMODITIES', 'commodities', { tcl1: Commodities }),
  type(InstrumentTypeKey.Funds, 'TYPE_FUNDS', 'funds', { tcl1: Funds }),
  type(InstrumentTypeKey.Currencies, 'TYPE_CURRENCIES', 'currencies', { tcl1: Currencies }),
  type(InstrumentTypeKey.FixedIncome, 'TYPE_FIXED_INCOME', 'fixed-income', { tcl1: FixedIncome }),
  type(InstrumentTypeKey.MoneyMarket, 'TYPE_MONEY_MARKET', 'money-market', { tcl1: MoneyMarket }),
  type(InstrumentTypeKey.Crypto, 'TYPE_CRYPTO', 'crypto', { tcl1: Crypto }),
  type(InstrumentTypeKey.CFD, 'TYPE_CFD', 'cfd', { tcl1: CFD }),
  type(InstrumentTypeKey.SPOT, 'TYPE_SPOT', 'spot', { tcl1: Commodities, tcl2: 62 }),
  type(InstrumentTypeKey.Others, 'TYPE_OTHERS', 'others', { tcl1: 0 }),
];
