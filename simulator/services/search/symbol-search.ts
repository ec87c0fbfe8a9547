import { termsOf } from '../../content/store/store-fields';
import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';

/** What a search asks for; an empty choice means all. */
export interface SymbolQuery {
  readonly text: string;
  readonly exchangeCodes: readonly string[];
  readonly assetClasses: readonly number[];
  /** Classification keys "tcl1~tcl2~tcl3", where a level 0 stands for any. */
  readonly types: readonly string[];
  /** Leaves out symbols without a classification, which otherwise pass whatever types are chosen. */
  readonly ignoreOthers: boolean;
  readonly isShariaOnly: boolean;
  readonly currency: string;
  readonly riskClasses: readonly number[];
}

const UNCLASSIFIED = '0~0~0';

enum Rank {
  ExactCode,
  CodeStart,
  Inside,
  None,
}

/** Matches by code, name and ISIN without regard to case: exact codes first, then codes that begin so. */
export function findSymbols(market: Market, query: SymbolQuery): readonly Instrument[] {
  const exchangeCodes = query.exchangeCodes.length > 0 ? query.exchangeCodes : market.exchangeCodes;
  const text = query.text.trim().toUpperCase();
  return exchangeCodes
    .flatMap(code => market.symbolsOf(code))
    .filter(instrument => isWanted(instrument, query))
    .map(instrument => ({ instrument, rank: rankOf(instrument, text) }))
    .filter(({ rank }) => rank !== Rank.None)
    .sort((one, other) => one.rank - other.rank)
    .map(({ instrument }) => instrument);
}

function isWanted(instrument: Instrument, query: SymbolQuery): boolean {
  return (
    (query.assetClasses.length === 0 || query.assetClasses.includes(instrument.assetClass)) &&
    (query.types.length === 0 || isOfType(instrument, query)) &&
    (!query.isShariaOnly || instrument.isSharia) &&
    (query.currency === '' || query.currency === instrument.currency) &&
    (query.riskClasses.length === 0 || query.riskClasses.includes(termsOf(instrument).riskClass))
  );
}

function isOfType({ tcl1, tcl2, tcl3 }: Instrument, { types, ignoreOthers }: SymbolQuery): boolean {
  if (tcl1 === 0) return !ignoreOthers || types.includes(UNCLASSIFIED);
  return types.some(type => {
    const [one, two, three] = type.split('~').map(Number);
    return one === tcl1 && (!two || two === tcl2) && (!three || three === tcl3);
  });
}

function rankOf({ symbolCode, dispCode, shortDesc, longDesc, isin }: Instrument, text: string): Rank {
  const codes = [symbolCode.toUpperCase(), dispCode.toUpperCase()];
  if (codes.includes(text)) return Rank.ExactCode;
  if (codes.some(code => code.startsWith(text))) return Rank.CodeStart;
  const words = [...codes, shortDesc.EN, longDesc.EN, shortDesc.AR, longDesc.AR, isin];
  return words.some(word => word.toUpperCase().includes(text)) ? Rank.Inside : Rank.None;
}
