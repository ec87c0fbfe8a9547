import { ResponseStatus } from '../codes/connections';
import { RovoRequestTypes } from './advisory';
import {
  AdvisoryOutcome,
  LandingPageAnswer,
  ManagedOrderRecord,
  ManagedPortfolioRecord,
  PortfolioDetailsAnswer,
  PortfolioDraftAnswer,
  PortfolioPerformanceAnswer,
  QuestionSectionRecord,
  RiskClassRecord,
} from './advisory-records';

export interface AdvisoryHeader {
  readonly responseStatus: ResponseStatus;
  readonly institutionID?: string;
  readonly institutionCode?: string;
}

/** What a request is answered with; a request without a row brings a header only. */
interface AnswerData {
  [RovoRequestTypes.CustomerCreation]: { readonly customerNumber: string };
  [RovoRequestTypes.RiskStructure]: {
    readonly riskStructure: readonly RiskClassRecord[];
    readonly customerPaperId: string;
  };
  [RovoRequestTypes.QuestionPaper]: { readonly questionPaper: readonly QuestionSectionRecord[] };
  [RovoRequestTypes.SaveAnswerPaper]: AdvisoryOutcome & { readonly riskScore: number; readonly riskClassId: number };
  [RovoRequestTypes.ShariaSymbolList]: {
    readonly shariaSymbolList: readonly { readonly symbol: string; readonly exchange: string }[];
  };
  [RovoRequestTypes.LandingPageData]: LandingPageAnswer;
  [RovoRequestTypes.PortfolioPerformance]: PortfolioPerformanceAnswer;
  [RovoRequestTypes.PortfolioDetails]: PortfolioDetailsAnswer;
  [RovoRequestTypes.HPCreation]: PortfolioDraftAnswer;
  [RovoRequestTypes.FinalizeVirtualHPCreation]: AdvisoryOutcome & { readonly portfolioId: string };
  [RovoRequestTypes.RealPortfolioList]: { readonly portfolioList: readonly ManagedPortfolioRecord[] };
  [RovoRequestTypes.VirtualPortfolioList]: { readonly portfolioList: readonly ManagedPortfolioRecord[] };
  [RovoRequestTypes.RealMoneyOrderStatus]: { readonly orderList: readonly ManagedOrderRecord[] };
  [RovoRequestTypes.VirtualMoneyOrderStatus]: { readonly orderList: readonly ManagedOrderRecord[] };
  [RovoRequestTypes.PortfolioRename]: AdvisoryOutcome;
  [RovoRequestTypes.PortfolioLiquidate]: AdvisoryOutcome;
  [RovoRequestTypes.RiskClassUpdate]: AdvisoryOutcome;
}

/** Every field may be missing: a request that failed brings none. */
export interface AdvisoryAnswer<Type extends RovoRequestTypes = RovoRequestTypes> {
  readonly header: AdvisoryHeader;
  readonly data: Type extends keyof AnswerData ? Partial<AnswerData[Type]> : Readonly<Record<string, unknown>>;
}
