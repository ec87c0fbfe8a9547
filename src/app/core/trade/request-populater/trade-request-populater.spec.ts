import { OptionStrategyType } from '@protocol/codes/options';
import {
  ConditionOperator,
  ConditionalOrderFields,
  OrderConditionType,
  TrailType,
} from '@protocol/codes/order-conditions';
import { OrderCategory, OrderGroup, OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRequestTypes as Type } from '@protocol/trade/message-types';
import {
  OptionOrderSubmissionType as OptionSubmission,
  OrderSubmissionType as Submission,
} from '@app/constants/order-submission-types';
import { TradeStreamingRequestHandler } from '../trade-streaming-request-handler';
import { OrderToSend } from './order-to-send';
import { TradeRequestPopulater } from './trade-request-populater';

const limitOrder: OrderToSend = {
  orderSubmissionType: Submission.NormalOrder,
  securityAccountNumber: 'S1',
  exchangeCode: 'GLF',
  symbolCode: '1010',
  side: OrderSides.Buy,
  orderType: OrderTypes.Limit,
  tifType: TifTypes.DAY_ORDER,
  orderQuantity: 1000,
  orderPrice: 250,
  minimumQuantity: 0,
  maximumFlow: 0,
  conditionType: OrderConditionType.NONE,
  orderCategory: OrderCategory.NORMAL,
  tradeSession: 'REG',
};
const bracket = { stopLossVal: 240, takeProfitVal: 270 };
const condition = {
  condOrderField: ConditionalOrderFields.Last,
  condOrderOpperator: ConditionOperator.LessOrEqual,
  condOrderValue: 245,
};
const conditionTags = { CND_ORD_CAT: 1, CND_ORD_FLD: 1, CND_ORD_OPR_TYP: 2, CND_ORD_VAL: 245 };
const noBracket = { STP_PRC_TYP: 1, STP_PRC: null, MAX_PRC: null, BRCKT_STP_LSS: null, BRCKT_TKE_PFT: null };
const bothSides = { STP_PRC_TYP: 2, STP_PRC: 240, MAX_PRC: 270, BRCKT_STP_LSS: 240, BRCKT_TKE_PFT: 270 };
const ABSENT = undefined;

describe('TradeRequestPopulater', () => {
  const populater = new TradeRequestPopulater();
  const wire = TradeStreamingRequestHandler.getInstance();

  function send(changes: OrderToSend, step: 'populateOrder' | 'populateOptionOrder' = 'populateOrder') {
    const model = populater[step]({}, { ...limitOrder, ...changes });
    // Through its text, because that drops what has no value.
    const data: unknown = model && JSON.parse(JSON.stringify(wire.generateTradeRequestBody(model)));
    return { type: model?.messageType, group: model?.messageGroup, data };
  }

  it('writes a whole limit order', () => {
    expect(send({})).toEqual({
      type: Type.NormalOrder,
      group: 1,
      data: {
        SEC_ACC_NO: 'S1',
        PTF_ID: 'S1',
        ORD_QTY: 1000,
        ORD_PRC: 250,
        ORD_TYP: '2',
        SYM_CDE: '1010',
        TIF_TYP: 0,
        MIN_QTY: 0,
        MAX_FLW: 0,
        EXG_CDE: 'GLF',
        ...noBracket,
        DAY_ORD: 0,
        CND_TYP: 0,
        SIDE: '1',
        ORD_CAT: 1,
        EXP_TME: null,
        TRD_SESN: 'REG',
        CNSNT_ENB: 0,
        IS_OVN_SESN: 0,
      },
    });
  });

  it.each<[string, OrderToSend, object]>([
    ['a market order without price', { orderType: OrderTypes.Market, orderPrice: '--' }, { ORD_PRC: ABSENT }],
    ['a limit order with the text it has', { orderPrice: '--' }, { ORD_PRC: '--' }],
    [
      'a trailing stop',
      { orderType: OrderTypes.TrailingStop, trailType: TrailType.ByPercent, trailValue: '2.5' },
      { ORD_PRC: ABSENT, TRL_TYP: 1, TRL_VAL: 2.5 },
    ],
    [
      'a value in place of a quantity',
      { isFractionalTrading: true, byOrderQuantity: false, orderVal: 100 },
      { ORD_VAL: 100, AGRD_TO_FRAC_TRD: 1, ORD_QTY: ABSENT },
    ],
    ['all or none', { isAllOrNoneSelected: true }, { MIN_QTY: 1000 }],
    ['a date at midnight', { goodTillDateExpDate: new Date(2025, 5, 30) }, { EXP_TME: '20250630000000' }],
    ['all sessions', { isOutsideRTH: true, isOutsideRTHEnabledExchange: true }, { TRD_SESN: 'ALL' }],
    ['its session where all are not allowed', { isOutsideRTH: true }, { TRD_SESN: 'REG' }],
    ['no prices of a bracket that was given up', bracket, noBracket],
    ['a bracket', { ...bracket, isBracketOrderSelected: true }, bothSides],
    [
      'a bracket with one side',
      { stopLossVal: 0, takeProfitVal: 270, isBracketOrderSelected: true },
      { STP_PRC: null, MAX_PRC: 270, BRCKT_STP_LSS: null, BRCKT_TKE_PFT: 270 },
    ],
    [
      'the price of a stop order beside its bracket',
      { ...bracket, isBracketOrderSelected: true, orderType: OrderTypes.Stop, stopPrice: 255 },
      { ...bothSides, STP_PRC: 255 },
    ],
    [
      'the price of a stop order without bracket',
      { orderType: OrderTypes.StopLimit, stopPrice: 255 },
      { STP_PRC: 255 },
    ],
    ['a futures order', { orderSubmissionType: Submission.FuturesOrder }, { ORD_QTY: 1000 }],
  ])('sends %s', (_case, changes, expected) => {
    const data = send(changes).data as object;
    expect(data).toEqual({ ...data, ...expected });
  });

  it.each<[string, OrderToSend, object]>([
    ['its condition', condition, { ...conditionTags, CND_TYP: 2, EXP_TME: null }],
    ['its end', { ...condition, condOrderExpDate: new Date(2025, 0, 2, 3, 4, 5) }, { EXP_TME: '20250102030405' }],
    [
      'its bracket in place of a stop price',
      { ...bracket, conditionType: OrderConditionType.BRACKET, orderType: OrderTypes.StopLimit, stopPrice: 0 },
      { ...bothSides, CND_TYP: 3 },
    ],
  ])('sends a conditional order with %s', (_case, changes, expected) => {
    const { type, data } = send({ orderSubmissionType: Submission.ConditionalOrder, ...changes });
    expect(type).toBe(Type.ConditionalOrder);
    expect(data).toMatchObject(expected);
  });

  it.each([Submission.NormalOrder, Submission.ConditionalOrder])('refuses a bracket without price (%i)', submission => {
    const changes = { orderSubmissionType: submission, conditionType: OrderConditionType.BRACKET, stopLossVal: 0 };
    expect(send(changes).type).toBeUndefined();
  });

  it('amends with numbers and leaves out what it does not know', () => {
    const changes = { orderSubmissionType: Submission.AmendOrder, clientOrderId: '17', orderQuantity: '1200' };
    const { type, data } = send({ ...changes, orderPrice: '--', expireTime: '20250630000000', ...bracket });
    expect(type).toBe(Type.AmendOrder);
    expect(data).toEqual({
      ORG_CL_ORD_ID: '17',
      ORD_QTY: 1200,
      ORD_TYP: '2',
      TIF_TYP: 0,
      MIN_QTY: 0,
      MAX_FLW: 0,
      CND_TYP: 0,
      SIDE: '1',
      SYM_CDE: '1010',
      EXG_CDE: 'GLF',
      EXP_TME: '20250630000000',
      PTF_ID: 'S1',
      DAY_ORD: 0,
      MAX_PRC: 270,
      STP_PRC: 240,
      CNSNT_ENB: 0,
    });
  });

  it('amends the level at which a holding is sold, whatever price its order was reported with', () => {
    const sale = { conditionType: OrderConditionType.BRACKET, orderType: OrderTypes.StopLimit, stopPrice: 230 };
    const { data } = send({ orderSubmissionType: Submission.AmendOrder, ...bracket, ...sale });
    expect(data).toMatchObject({ MAX_PRC: 270, STP_PRC: 240 });
  });

  it.each([
    [OrderCategory.NORMAL, Type.CancelOrder],
    [OrderCategory.SPOT_ORDER, Type.CancelOrder],
    [OrderCategory.FUTURES_ORDER, Type.CancelFuturesOrder],
    [OrderCategory.FUND_ORDER, Type.CancelFundOrder],
    [OrderCategory.CONDITIONAL, Type.CancelConditionalOrder],
    [OrderCategory.ETF, Type.CancelConditionalOrder],
  ])('cancels an order of category %i by type %i', (orderCategory, messageType) => {
    const { type, data } = send({ orderSubmissionType: Submission.CancelOrder, orderCategory, clientOrderId: '17' });
    expect(type).toBe(messageType);
    expect(data).toEqual({ ORD_TYP: '2', ORG_CL_ORD_ID: '17', PTF_ID: 'S1' });
  });

  it.each<[string, OrderToSend, Type, object]>([
    [
      'a strategy by the amount of the portfolio builder',
      {
        orderSubmissionType: Submission.NewInvestmentOrder,
        storeNarration: '3|5|yes',
        warningMode: true,
        currency: 'USD',
      },
      Type.NewInvestmentOrder,
      {
        INV_STRTGY: '1010',
        PTF_ID: 'S1',
        INV_AMT: 1000,
        EXG_CDE: 'GLF',
        ORD_SIDE: '1',
        STR_NRTN: '3|5|yes',
        CUR: 'USD',
      },
    ],
    [
      'a strategy by the amount of the store',
      {
        orderSubmissionType: Submission.NewInvestmentOrder,
        orderQuantity: 0,
        investmentAmount: 500,
        storeNarration: 'x',
      },
      Type.NewInvestmentOrder,
      { INV_STRTGY: '1010', PTF_ID: 'S1', INV_AMT: 500, EXG_CDE: 'GLF', ORD_SIDE: '1' },
    ],
    [
      'a fund by amount',
      { orderSubmissionType: Submission.TopUpFundOrder, investmentAmount: 500, investmentId: '9' },
      Type.TopUpFundOrder,
      { PTF_ID: 'S1', SYM_CDE: '1010', EXG_CDE: 'GLF', SIDE: '1', INV_AMT: 500, INV_ID: '9', ORG_CL_ORD_ID: '9' },
    ],
    [
      'the sale of a bond position',
      {
        orderSubmissionType: Submission.FixedIncomeOrder,
        side: OrderSides.Sell,
        positionId: 'P1',
        investmentAmount: 5000,
      },
      Type.FixedIncomeOrder,
      { PTF_ID: 'S1', INV_AMT: 5000, POS_ID: 'P1', SIDE: '2', EXP_TME: null },
    ],
  ])('sends %s', (_case, changes, messageType, expected) => {
    const { type, data } = send(changes);
    expect(type).toBe(messageType);
    expect(data).toMatchObject(expected);
  });

  it('names no position in a purchase or an amendment of a bond', () => {
    for (const orderSubmissionType of [Submission.FixedIncomeOrder, Submission.AmendFixedIncomeOrder]) {
      expect(send({ orderSubmissionType, positionId: 'P1' }).data).not.toHaveProperty('POS_ID');
    }
  });

  describe('for options', () => {
    const underlying = { exchangeCode: 'NSDQ', symbolCode: 'ACME' };
    const call = { exchangeCode: 'OPRA', symbolCode: 'ACME\\25F20\\100' };
    const option: OrderToSend = {
      selectedStrategy: OptionStrategyType.CoveredCall,
      orderSide: OrderSides.Sell,
      optionEntity: { baseObject: underlying },
      legsList: [
        { stockEntity: underlying, orderSide: OrderSides.Buy, isUnderlineStock: true },
        { stockEntity: call, orderSide: OrderSides.Sell },
      ],
      clientOrderId: 'O17',
      multilegOrderId: 'O16',
    };
    const terms = {
      OPT_STRTGY: 6,
      SEC_ACC_NO: 'S1',
      PTF_ID: 'S1',
      ORD_QTY: 1000,
      ORD_TYP: '2',
      ORD_PRC: 250,
      TIF_TYP: 0,
    };

    it('sends the legs, but not the shares that cover them', () => {
      const order = { ...option, orderSubmissionType: OptionSubmission.orderSubmit };
      expect(send(order, 'populateOptionOrder')).toEqual({
        type: Type.OptionOrder,
        group: 1,
        data: {
          ...terms,
          BSE_SYM: 'ACME',
          EXG_CDE: 'NSDQ',
          LEG_LST: [{ ...terms, BSE_EXG: 'NSDQ', SIDE: '2', SYM_CDE: call.symbolCode, EXG_CDE: 'OPRA' }],
        },
      });
    });

    it('sends the condition', () => {
      const order = { ...option, ...condition, orderSubmissionType: OptionSubmission.conditionalOptionOrder };
      const expected = { ...conditionTags, ORD_CAT: 3, SIDE: '2', TRD_SESN: 'REG', CND_TYP: 0 };
      const { type, data } = send({ ...order, orderCategory: OrderCategory.CONDITIONAL }, 'populateOptionOrder');
      expect(type).toBe(Type.NormalOrder);
      expect(data).toMatchObject(expected);
    });

    it.each([
      [OptionSubmission.amendOrder, OrderGroup.None, OptionStrategyType.LongCall, Type.AmendOrder, 'O17'],
      [OptionSubmission.amendOrder, OrderGroup.Strategy, OptionStrategyType.LongStraddle, Type.AmendOptionOrder, 'O16'],
      [OptionSubmission.cancelOrder, OrderGroup.None, OptionStrategyType.LongCall, Type.CancelOptionsOrder, 'O17'],
      [
        OptionSubmission.cancelOrder,
        OrderGroup.Strategy,
        OptionStrategyType.LongStrangle,
        Type.CancelOptionOrder,
        'O16',
      ],
    ])(
      'changes a placed order (%i, group %i, strategy %i)',
      (submission, orderGroup, selectedStrategy, type, master) => {
        const order = { ...option, orderSubmissionType: submission, orderGroup, selectedStrategy };
        const sent = send(order, 'populateOptionOrder');
        expect(sent.type).toBe(type);
        expect(sent.data).toMatchObject({ ORG_CL_ORD_ID: 'O17', ORG_OPT_MSTR_ORD_ID: master, ORD_TYP: '2' });
      },
    );

    it.each([
      [
        'its new day',
        { tifType: TifTypes.GOOD_TILL_DATE, goodTillDateExpDate: new Date(2025, 5, 30) },
        '20250630000000',
      ],
      ['none any more', { goodTillDateExpDate: new Date(2025, 5, 30) }, null],
      ['the day until which it waits', {}, '20250601000000'],
    ])('amends an order to have %s', (_, changes, expected) => {
      const order = { ...option, ...changes, orderSubmissionType: OptionSubmission.amendOrder };
      const { data } = send({ ...order, expireTime: '20250601000000' }, 'populateOptionOrder');
      expect(data).toMatchObject({ EXP_TME: expected });
    });
  });
});
