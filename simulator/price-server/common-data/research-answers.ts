/*
 * Turns research reports into records for the wire. A filter built from the request picks the
 * reports, each match is put into the language of the customer, and the paging helper receives the
 * whole list of matches. The parts for an advisory and for the address of a document are exported
 * for use elsewhere.
 */
import type { PriceRequest } from '@protocol/price/request';
import type { AdvisoryRecord, ResearchRecord } from '@protocol/price/research-records';
import { wireTime } from '../../accounts/times';
import type { Advisory } from '../../content/advisories';
import type { ResearchReport } from '../../content/research-reports';
import { splitList } from '../live/feed';
import { MetaHandler, pageOf, textsOf } from '../meta/meta-handler';
import { readPeriod } from '../wire-time';

const USUAL_ROWS = 10;

/** Research reports by period, category, symbol or exchange; their documents stand on the same server. */
export function researchReports(reports: readonly ResearchReport[], serverAddress: () => string): MetaHandler {
  return (request, { language }) => {
    // The server address is asked for while a request is answered, so it need not be known when
    // the handler is made.
    const records: readonly ResearchRecord[] = reports.filter(filterOf(request)).map(report => ({
      url: reportAddress(serverAddress(), report),
      title: report.title[language],
      imgURL: '',
      displaySymbol: report.instrument.dispCode,
      type: report.type[language],
      cat: report.category,
      exchangeCode: report.instrument.exchangeCode,
      symbolCode: report.instrument.symbolCode,
      availableInPortfolio: false,
      date: wireTime(report.time),
      ...advisoryRecord(report.advisory),
    }));
    return pageOf('RESEARCH', records, request, USUAL_ROWS);
  };
}

/** What an advisory says beside its title. */
export function advisoryRecord(advisory: Advisory | undefined): AdvisoryRecord {
  // An empty object adds no fields when it is spread into a record.
  if (!advisory) return {};
  const { action, entryPrice, takeProfit, stopLoss } = advisory;
  return { action, entryPrice, takeProfit, stopLoss };
}

export function reportAddress(serverAddress: string, { id }: ResearchReport): string {
  return `${serverAddress}/reports/${id}.pdf`;
}

/**
 * Reads the request once and returns a test to run on each report. The conditions are joined by
 * "and", while within one list a single match is enough.
 */
function filterOf(request: PriceRequest): (report: ResearchReport) => boolean {
  const isInPeriod = readPeriod(request.APM);
  const categories = textsOf(request.APM?.['CAT']);
  const subCategories = textsOf(request.APM?.['SCAT']);
  // Symbols from the parameters and from the request's own field add up; neither replaces the
  // other.
  const symbols = [...textsOf(request.APM?.['SYM']), ...splitList(request.SYM)];
  const exchangeCodes = [...textsOf(request.APM?.['EXG']), ...splitList(request.EXG)];
  // An empty list sets no condition.
  const passes = (chosen: readonly string[], ...values: readonly string[]) =>
    chosen.length === 0 || values.some(value => chosen.includes(value));
  // A symbol may be given as key or as bare code: NSDQ~ACME fits one instrument, ACME fits that
  // code on whatever exchange it is listed.
  return ({ time, category, subCategory, instrument }) =>
    isInPeriod(time) &&
    passes(categories, category) &&
    passes(subCategories, subCategory) &&
    passes(symbols, instrument.key, instrument.symbolCode) &&
    passes(exchangeCodes, instrument.exchangeCode);
}
