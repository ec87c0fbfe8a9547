import { Entitlements } from '@protocol/codes/accounts';
import { ResponseStatus } from '@protocol/codes/connections';
import { isRecord } from '@protocol/json';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { advisoryMessages, advisoryPath } from '@protocol/services/advisory-messages';
import type { Environment } from '../server/environment';
import type { HttpRoute } from '../server/routes';
import { readBody } from '../services/http-answers';
import { AdvisoryDesk } from './advisory-desk';
import { shariaShares } from './composition';
import { PAPER_ID, questionPaper, riskClassOf, riskStructure, scoreOf } from './questions';

type Fields = Readonly<Record<string, unknown>>;
/** The `DAT` of an answer; nothing for a request that can't be carried out. */
type Answer = (userId: string, request: Fields) => object | undefined;

/** The advisory back end, for customers who are entitled to built portfolios. */
export function advisoryRoutes(environment: Environment): HttpRoute[] {
  const { clock, market, state } = environment;
  const desk = new AdvisoryDesk(clock, market);
  state.add('advisory', desk);
  return Object.entries(answersOf(environment, desk)).map(([type, answer]) => {
    const message = advisoryMessages[Number(type) as RovoRequestTypes];
    const path = message ? `/rovo${advisoryPath(message)}` : '';
    return { method: 'POST', path, answer: request => ({ body: { response: respond(environment, request, answer) } }) };
  });
}

function answersOf({ market }: Environment, desk: AdvisoryDesk): Readonly<Partial<Record<RovoRequestTypes, Answer>>> {
  const done = { actionStatus: 1, narration: '' };
  return {
    [RovoRequestTypes.SendPulse]: () => ({}),
    [RovoRequestTypes.CustomerCreation]: userId => ({ customerNumber: desk.customerNumber(userId) }),
    [RovoRequestTypes.RiskStructure]: () => ({ riskStructure, customerPaperId: PAPER_ID }),
    [RovoRequestTypes.QuestionPaper]: () => ({ questionPaper }),
    [RovoRequestTypes.SaveAnswerPaper]: (_userId, { answers }) => {
      const riskScore = scoreOf(answers);
      return riskScore === undefined ? undefined : { ...done, riskScore, riskClassId: riskClassOf(riskScore) };
    },
    [RovoRequestTypes.RiskClassUpdate]: () => done,
    [RovoRequestTypes.ShariaSymbolList]: () => ({
      shariaSymbolList: shariaShares(market).map(({ symbolCode, exchangeCode }) => ({
        symbol: symbolCode,
        exchange: exchangeCode,
      })),
    }),
    [RovoRequestTypes.LandingPageData]: userId => desk.landingPage(userId),
    [RovoRequestTypes.PortfolioPerformance]: (userId, { modelPortfolioId }) =>
      desk.performance(userId, modelPortfolioId),
    [RovoRequestTypes.HPCreation]: (userId, request) => desk.create(userId, request),
    [RovoRequestTypes.PortfolioDetails]: (userId, request) => desk.details(userId, request),
    [RovoRequestTypes.FinalizeVirtualHPCreation]: (userId, request) => desk.finalize(userId, request),
    // Real ones come from the trade side, which doesn't know these drafts yet.
    [RovoRequestTypes.VirtualPortfolioList]: (userId, { isVirtual }) => ({
      portfolioList: Number(isVirtual) === 1 ? desk.portfolios(userId) : [],
    }),
    [RovoRequestTypes.RealMoneyOrderStatus]: () => ({ orderList: [] }),
    [RovoRequestTypes.VirtualMoneyOrderStatus]: () => ({ orderList: [] }),
    [RovoRequestTypes.PortfolioRename]: (userId, request) => desk.rename(userId, request),
    [RovoRequestTypes.PortfolioLiquidate]: (userId, request) => desk.liquidate(userId, request),
  };
}

function respond(
  { accounts, sessions, state }: Environment,
  request: Parameters<HttpRoute['answer']>[0],
  answer: Answer,
): object {
  const session = request.bearer === undefined ? undefined : sessions.bearer(request.bearer);
  const customer = session && accounts.customer(session.userId);
  if (!customer) return header(ResponseStatus.Invalid);
  if (!customer.entitlements.includes(Entitlements.PORTFOLIO_BUILDER)) return header(ResponseStatus.Fail);
  const { DAT } = readBody(request) ?? {};
  const data = answer(customer.userId, isRecord(DAT) ? DAT : {});
  state.changed();
  return data ? { ...header(ResponseStatus.Success), DAT: data } : header(ResponseStatus.Fail);
}

function header(status: ResponseStatus): object {
  return { HED: { RES_STS: status, INST_ID: '1', INST_CODE: 'QVD' } };
}
