/*
 * Answers customers' GET requests for symbols, charts, corporate actions and preferences, and the
 * POST that stores preferences. The wrapper forCustomers hands each handler the request together
 * with the customer, whose user id or feed levels the handlers then read. A symbol search ranks
 * its complete result first, counts it by asset class, and turns only the requested page into
 * records. Saving preferences changes the environment's state, so it reports that change after the
 * store has accepted the nodes.
 */
import { isRecord } from '@protocol/json';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { searchServicesPaths } from '@protocol/services/search-services';
import { PreferenceStore, readNamedVersions } from '../../content/preferences/preference-store';
import { symbolRecord } from '../../reference-data/symbol-record';
import { languageOf } from '../../reference-data/text';
import type { Environment } from '../../server/environment';
import type { HttpRoute } from '../../server/routes';
import { forCustomers, httpFailure, readBody } from '../http-answers';
import { ChartAnswers, QueryAnswer } from './chart-answers';
import { corporateActions } from './corporate-actions';
import { findSymbols } from './symbol-search';

/**
 * Used when pgs is missing, zero or not a number.
 */
const USUAL_ROWS = 50;
const MAX_ROWS = 500;

/** Symbol search, charts, corporate actions and preferences over HTTP. */
export function searchRoutes(environment: Environment, preferences: PreferenceStore): HttpRoute[] {
  const charts = new ChartAnswers(environment.clock, environment.market);
  const get = (path: string, answer: QueryAnswer): HttpRoute => ({
    method: 'GET',
    path: `/search/${path}`,
    answer: forCustomers(environment, ({ query }, customer) => ({ body: answer(query, customer) })),
  });
  // The two chart handlers are handed over without their object, so they have to work when called
  // without a receiver.
  return [
    get(searchServicesPaths.symbols, symbolSearch(environment)),
    get(searchServicesPaths.chartHistory, charts.history),
    get(searchServicesPaths.chartIntraday, charts.intraday),
    get(searchServicesPaths.corporateActions, corporateActions(environment.market)),
    get(searchServicesPaths.preferences, (query, { userId }) =>
      preferences.newerThan(userId, readNamedVersions(query.get('versions') ?? '')),
    ),
    {
      method: 'POST',
      path: `/search/${searchServicesPaths.preferences}`,
      answer: savePreferences(environment, preferences),
    },
  ];
}

function savePreferences(environment: Environment, preferences: PreferenceStore): HttpRoute['answer'] {
  return forCustomers(environment, (request, { userId }) => {
    const data = readBody(request)?.['DAT'];
    const nodes = isRecord(data) ? data['APM'] : undefined;
    // The checks run from left to right, so save sees only a record, and a body that cannot be
    // read ends in the same 400. Testing data again lets the compiler accept the read of PRM
    // below.
    if (!isRecord(data) || !isRecord(nodes) || !preferences.save(userId, nodes)) {
      return httpFailure(400, 'No preference node that can be stored');
    }
    environment.state.changed();
    return { body: { path: data['PRM'] ?? 'KEY', STC: PriceAnswerStatus.Good } };
  });
}

function symbolSearch({ market }: Environment): QueryAnswer {
  return (query, { feedLevels }) => {
    // Splitting a missing parameter gives one empty entry; dropping it leaves an empty list, which
    // findSymbols takes as no restriction. Without the filter, ast would turn into asset class 0
    // and match nothing useful.
    const list = (name: string) => (query.get(name) ?? '').split(',').filter(Boolean);
    const allowed = market.exchangeCodes.filter(code => feedLevels[code] !== undefined);
    const wanted = list('exg');
    const found = findSymbols(market, {
      text: query.get('q') ?? '',
      exchangeCodes: wanted.length > 0 ? allowed.filter(code => wanted.includes(code)) : allowed,
      assetClasses: list('ast').map(Number),
      types: list('tcls'),
      ignoreOthers: isSet(query.get('ignoreOthers')),
      isShariaOnly: isSet(query.get('sharia')),
      currency: query.get('currency') ?? '',
      riskClasses: list('risk').map(Number),
    });
    if (found.length === 0) return { NOR: 0, STC: PriceAnswerStatus.NoData, SYMS: [], SUMMARY: [] };
    // Out-of-range sizes are pulled into 1 to 500: pgs=-5 gives 1 and pgs=2000 gives 500.
    const size = Math.min(Math.max(1, Number(query.get('pgs')) || USUAL_ROWS), MAX_ROWS);
    // Pages count from 0, so pgi=2 with 50 rows starts at index 100. A page past the end has no
    // SYMS, but NOR and SUMMARY still describe the whole result.
    const start = Math.max(0, Number(query.get('pgi')) || 0) * size;
    const language = languageOf(query.get('lan'));
    const classes = [...new Set(found.map(({ assetClass }) => assetClass))];
    return {
      NOR: found.length,
      STC: PriceAnswerStatus.Good,
      SYMS: found.slice(start, start + size).map(instrument => symbolRecord(instrument, language)),
      SUMMARY: classes.map(assetClass => ({
        assetClass,
        count: found.filter(instrument => instrument.assetClass === assetClass).length,
      })),
    };
  };
}

function isSet(flag: string | null): boolean {
  return flag === '1' || flag === 'true';
}
