import type { PriceRequest } from '@protocol/price/request';
import { wireTime } from '../../accounts/times';
import type { ResearchReport } from '../../content/research-reports';
import { splitList } from '../live/feed';
import { MetaHandler, pageOf, textsOf } from '../meta/meta-handler';
import { readPeriod } from '../wire-time';

const USUAL_ROWS = 10;

/** Research reports by period, category, symbol or exchange; their documents stand on the same server. */
export function researchReports(reports: readonly ResearchReport[], serverAddress: () => string): MetaHandler {
  return (request, { language }) => {
    const records = reports.filter(filterOf(request)).map(report => ({
      url: `${serverAddress()}/reports/${report.id}.pdf`,
      title: report.title[language],
      imgURL: '',
      displaySymbol: report.instrument.dispCode,
      type: report.type[language],
      cat: report.category,
      exchangeCode: report.instrument.exchangeCode,
      symbolCode: report.instrument.symbolCode,
      availableInPortfolio: false,
      date: wireTime(report.time),
    }));
    return pageOf('RESEARCH', records, request, USUAL_ROWS);
  };
}

function filterOf(request: PriceRequest): (report: ResearchReport) => boolean {
  const isInPeriod = readPeriod(request.APM);
  const categories = textsOf(request.APM?.['CAT']);
  const subCategories = textsOf(request.APM?.['SCAT']);
  const symbols = [...textsOf(request.APM?.['SYM']), ...splitList(request.SYM)];
  const exchangeCodes = [...textsOf(request.APM?.['EXG']), ...splitList(request.EXG)];
  const passes = (chosen: readonly string[], ...values: readonly string[]) =>
    chosen.length === 0 || values.some(value => chosen.includes(value));
  return ({ time, category, subCategory, instrument }) =>
    isInPeriod(time) &&
    passes(categories, category) &&
    passes(subCategories, subCategory) &&
    passes(symbols, instrument.key, instrument.symbolCode) &&
    passes(exchangeCodes, instrument.exchangeCode);
}
