import {
  RovoAccountTypes,
  RovoInquiryTypes,
  RovoMessageGroups,
  RovoQuestionTypes,
  RovoRequestTypes,
  RovoSystemTypes,
} from './advisory';

export interface AdvisoryMessage {
  readonly group: RovoMessageGroups;
  readonly type: number;
}

function inquiry(type: RovoInquiryTypes): AdvisoryMessage {
  return { group: RovoMessageGroups.Inquiry, type };
}

/** Where each request belongs; those without a row are not served. */
export const advisoryMessages: Readonly<Partial<Record<RovoRequestTypes, AdvisoryMessage>>> = {
  [RovoRequestTypes.SendPulse]: { group: RovoMessageGroups.System, type: RovoSystemTypes.GetPulse },
  [RovoRequestTypes.CustomerCreation]: inquiry(RovoInquiryTypes.CustomerCreation),
  [RovoRequestTypes.LandingPageData]: inquiry(RovoInquiryTypes.LandingPageData),
  [RovoRequestTypes.RiskStructure]: inquiry(RovoInquiryTypes.RiskStructure),
  [RovoRequestTypes.QuestionPaper]: inquiry(RovoInquiryTypes.QuestionPaper),
  [RovoRequestTypes.SaveAnswerPaper]: { group: RovoMessageGroups.Question, type: RovoQuestionTypes.SaveAnswerPaper },
  [RovoRequestTypes.ShariaSymbolList]: inquiry(RovoInquiryTypes.ShariaSymbolList),
  [RovoRequestTypes.PortfolioPerformance]: inquiry(RovoInquiryTypes.PortfolioPerformance),
  [RovoRequestTypes.HPCreation]: inquiry(RovoInquiryTypes.InitiateHpCreation),
  [RovoRequestTypes.PortfolioDetails]: inquiry(RovoInquiryTypes.PortfolioDetail),
  [RovoRequestTypes.FinalizeVirtualHPCreation]: inquiry(RovoInquiryTypes.FinalizeHpCreationVirtual),
  [RovoRequestTypes.RealPortfolioList]: inquiry(RovoInquiryTypes.PortfolioList),
  [RovoRequestTypes.VirtualPortfolioList]: inquiry(RovoInquiryTypes.PortfolioList),
  [RovoRequestTypes.RealMoneyOrderStatus]: inquiry(RovoInquiryTypes.RealInvOrderStatus),
  [RovoRequestTypes.VirtualMoneyOrderStatus]: inquiry(RovoInquiryTypes.VirtualMoneyOrderStatus),
  [RovoRequestTypes.PortfolioRename]: inquiry(RovoInquiryTypes.UpdatePortfolioName),
  [RovoRequestTypes.PortfolioLiquidate]: inquiry(RovoInquiryTypes.VirtualMoneyLiquidate),
  [RovoRequestTypes.RiskClassUpdate]: { group: RovoMessageGroups.Account, type: RovoAccountTypes.RiskClassUpdate },
};

/** Path below the address of the advisory back end. */
export function advisoryPath({ group, type }: AdvisoryMessage): string {
  return `/${group}/${type}`;
}

/** The body of a request; data fields keep their readable names. */
export function writeAdvisoryRequest({ group, type }: AdvisoryMessage, channel: number, data: object = {}): string {
  return JSON.stringify({ HED: { MSG_GRP: group, MSG_TYP: type, CHNL_ID: channel }, DAT: data });
}
