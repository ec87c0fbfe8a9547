/*
 * Holds the texts of the documents on a product as a list of entries, each with a file name, a
 * title in two languages and a function that makes its lines. The lines are made when asked for:
 * the prospectus needs the instrument alone, while the fact sheet also takes returns, risk and
 * price from the market.
 */
import type { Text } from '../../market/exchange';
import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import { yearFigures } from '../../market/returns';
import { riskClasses } from '../../reference-data/tables/store';
import { riskClassOf, smallestInvestment } from './product-terms';

interface ProductDocument {
  /** Of its file. */
  readonly name: string;
  readonly title: Text;
  readonly lines: (instrument: Instrument, market: Market) => readonly string[];
}

const invented = 'The product is invented, and so is everything said about it.';

/** What customers can read about a product, the most binding one first. */
export const productDocuments: readonly ProductDocument[] = [
  {
    name: 'prospectus',
    title: { EN: 'Prospectus', AR: 'نشرة الإصدار' },
    lines: instrument => [
      `Currency: ${instrument.settlementCurrency}. ISIN: ${instrument.isin}.`,
      'The value of an investment can fall as well as rise.',
      'Nobody is promised a return, and past returns say little about the next ones.',
      invented,
    ],
  },
  {
    name: 'fact-sheet',
    title: { EN: 'Fact sheet', AR: 'صحيفة الحقائق' },
    lines: (instrument, market) => {
      const { return: earned, risk } = yearFigures(market, instrument.key);
      const riskClass = String(riskClassOf(market, instrument));
      // Ids in the table are compared as strings, hence the conversion above; each class that
      // `riskClassOf` gives needs an entry, as its description is read below.
      const { description } = riskClasses.find(({ id }) => id === riskClass) ?? {};
      const price = market.quote(instrument.key)?.lastTradePrice ?? 0;
      return [
        `Return over one year: ${percent(earned)}`,
        `Deviation over one year: ${percent(risk)}`,
        `Risk class: ${riskClass} of ${riskClasses.length} (${(description as Text).EN})`,
        `Smallest investment: ${smallestInvestment(instrument, price)} ${instrument.settlementCurrency}`,
        invented,
      ];
    },
  },
];

/**
 * Takes a fraction: 0.125 becomes "12.50 %".
 */
function percent(fraction: number): string {
  return `${(fraction * 100).toFixed(2)} %`;
}
