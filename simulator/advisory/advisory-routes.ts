import { Entitlements } from '@protocol/codes/accounts';
import { OrderStatus } from '@protocol/codes/orders';
import { ResponseStatus } from '@protocol/codes/connections';
import { isRecord } from '@protocol/json';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { advisoryMessages, advisoryPath } from '@protocol/services/advisory-messages';
import type { TradeRecord } from '../accounts/accounts';
import { BUILT_PORTFOLIOS } from '../orders/off-market-symbols';
import type { Environment } from '../server/environment';
import type { HttpRoute } from '../server/routes';
import { readBody } from '../services/http-answers';
import { inLanguage } from '../trade-server/language';
import { shariaShares } from './composition';
import { PAPER_ID, questionPaper, riskClassOf, riskStructure, scoreOf } from './questions';
import { DONE } from './requests';

const OPEN: ReadonlySet<unknown> = new Set([OrderStatus.PENDING_NEW, OrderStatus.PENDING_CANCEL]);

type Fields = Readonly<Record<string, unknown>>;
/** The `DAT` of an answer; nothing for a request that can't be carried out. */
type Answer = (userId: string, request: Fields) => object | undefined;

/** The advisory back end, for customers who are entitled to built portfolios. */
export function advisoryRoutes(environment: Environment): HttpRoute[] {
  return Object.entries(answersOf(environment)).map(([type, answer]) => {
    const message = advisoryMessages[Number(type) as RovoRequestTypes];
    const path = message ? `/rovo${advisoryPath(message)}` : '';
    return { method: 'POST', path, answer: request => ({ body: { response: respond(environment, request, answer) } }) };
  });
}

function answersOf(environment: Environment): Readonly<Partial<Record<RovoRequestTypes, Answer>>> {
  const { advisory: desk, market } = environment;
  const beingBought = (userId: string) => desk.beingBought(userId, openOrders(environment, userId));
  const orderList = (userId: string, { portfolioId }: Fields) => ({
    orderList: desk.orders(userId, portfolioId, beingBought(userId)),
  });
  return {
    [RovoRequestTypes.SendPulse]: () => ({}),
    [RovoRequestTypes.CustomerCreation]: userId => ({ customerNumber: desk.customerNumber(userId) }),
    [RovoRequestTypes.RiskStructure]: () => ({ riskStructure, customerPaperId: PAPER_ID }),
    [RovoRequestTypes.QuestionPaper]: () => ({ questionPaper }),
    [RovoRequestTypes.SaveAnswerPaper]: (_userId, { answers }) => {
      const riskScore = scoreOf(answers);
      return riskScore === undefined ? undefined : { ...DONE, riskScore, riskClassId: riskClassOf(riskScore) };
    },
    [RovoRequestTypes.RiskClassUpdate]: () => DONE,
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
    [RovoRequestTypes.VirtualPortfolioList]: (userId, { isVirtual }) => ({
      portfolioList:
        Number(isVirtual) === 1
          ? desk.kept.list(userId, true)
          : [...beingBought(userId), ...desk.kept.list(userId, false)],
    }),
    [RovoRequestTypes.RealMoneyOrderStatus]: orderList,
    [RovoRequestTypes.VirtualMoneyOrderStatus]: orderList,
    [RovoRequestTypes.PortfolioRename]: (userId, request) => desk.kept.rename(userId, request),
    [RovoRequestTypes.PortfolioLiquidate]: (userId, request) => desk.kept.liquidate(userId, request),
  };
}

/** For drafts of the customer, as long as they are not carried out. */
function openOrders({ accounts, orders }: Environment, userId: string): readonly TradeRecord[] {
  const { securityAccounts = [] } = accounts.customer(userId) ?? {};
  return orders
    .investments(securityAccounts)
    .filter(({ exchange, orderStatus }) => exchange === BUILT_PORTFOLIOS && OPEN.has(orderStatus));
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
  if (!data) return header(ResponseStatus.Fail);
  const { languagePreference } = accounts.userRecord(customer.userId);
  return { ...header(ResponseStatus.Success), DAT: inLanguage(languagePreference, data) };
}

function header(status: ResponseStatus): object {
  return { HED: { RES_STS: status, INST_ID: '1', INST_CODE: 'QVD' } };
}
