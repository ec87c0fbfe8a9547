import { isStoreProduct, riskClassOf } from '../../content/store/product-terms';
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

/** Letters that Arabic readers write for one another. */
const SAME_LETTERS: readonly (readonly [RegExp, string])[] = [
  [/[أإآٱ]/g, 'ا'],
  [/ة/g, 'ه'],
  [/ى/g, 'ي'],
];
/** Vowel signs, and the stroke that lengthens a word. */
const MARKS = /[\u064b-\u065f\u0670\u0640]/g;

const UNCLASSIFIED = '0~0~0';

enum Rank {
  ExactCode,
  CodeStart,
  Inside,
  None,
}

/** Matches by code, name and ISIN, however they are spelt: exact codes first, then codes that begin so. */
export function findSymbols(market: Market, query: SymbolQuery): readonly Instrument[] {
  const exchangeCodes = query.exchangeCodes.length > 0 ? query.exchangeCodes : market.exchangeCodes;
  const text = folded(query.text);
  return exchangeCodes
    .flatMap(code => market.symbolsOf(code))
    .filter(instrument => isWanted(instrument, query) && isOfRisk(market, instrument, query))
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
    (query.currency === '' || query.currency === instrument.currency)
  );
}

/** Only products of the store have a class of risk. */
function isOfRisk(market: Market, instrument: Instrument, { riskClasses }: SymbolQuery): boolean {
  return (
    riskClasses.length === 0 || (isStoreProduct(instrument) && riskClasses.includes(riskClassOf(market, instrument)))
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
  const codes = [symbolCode, dispCode].map(folded);
  if (codes.includes(text)) return Rank.ExactCode;
  if (codes.some(code => code.startsWith(text))) return Rank.CodeStart;
  const words = [...codes, shortDesc.EN, longDesc.EN, shortDesc.AR, longDesc.AR, isin];
  return words.some(word => folded(word).includes(text)) ? Rank.Inside : Rank.None;
}

function folded(text: string): string {
  const plain = text.trim().replace(/\s+/g, ' ').replace(MARKS, '').toUpperCase();
  return SAME_LETTERS.reduce((word, [letters, letter]) => word.replace(letters, letter), plain);
}
