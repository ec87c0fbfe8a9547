import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { writeTradeAnswer } from '@protocol/trade/envelope';
import { TradeMetaGroups as Group } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { ConnectionData } from '@app/core/connections/connection';
import { DataService } from '@app/core/connections/data.service';
import { CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { KnownOrders } from '@app/core/trade/known-orders';
import { TradeResponse } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { TradeStreamingResponseHandler } from './trade-streaming-response-handler';

const ORDER = { clientOrderId: '17', exchange: 'GLF', symbol: '1010', orderStatus: 'A' };

describe('TradeStreamingResponseHandler', () => {
  let handler: TradeStreamingResponseHandler;
  let lines: readonly string[];
  let messages: Subject<ConnectionData>;
  let restResponses: Subject<TradeResponse>;
  let refusals: Subject<TradeResponse>;
  /** What happened, in order. */
  let events: string[];

  beforeEach(() => {
    const console = fakeConsole();
    ({ lines } = console);
    [messages, restResponses, refusals, events] = [new Subject(), new Subject(), new Subject(), []];
    const tradeService = {
      getTradeRestResponseStream: () => restResponses,
      getRefusedResponseStream: () => refusals,
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: console },
        { provide: DataService, useValue: { getResponseSteam: () => messages } },
        { provide: TradeService, useValue: tradeService },
      ],
    });
    handler = TestBed.inject(TradeStreamingResponseHandler);
    const note = (name: string) => () => events.push(name);
    handler.getTradeResponseStream().subscribe(note('response'));
    handler.getOrderStatusStream().subscribe(note('order'));
    handler.getTradeErrorResponseStream().subscribe(note('error'));
    handler.orderEntityStream$.subscribe(({ type }) => events.push(`ticket ${type}`));
    handler.requestStatusStream$.subscribe(({ type }) => events.push(`request ${type}`));
  });

  function receive(messageGroup: number, messageType: number, data: object = {}, errorCode = 0): void {
    const text = writeTradeAnswer({ messageGroup, messageType, responseStatus: 1, errorCode }, data);
    messages.next({ channel: Channels.Trade, data: text });
  }

  it('writes an answer into the stores before anybody hears of it, even if one of them fails', () => {
    handler.registerModelUpdater({ field: 'orderDetail' }, () => {
      throw new Error('broken store');
    });
    handler.registerModelUpdater({ group: Group.Trading, types: [101] }, ({ data }) => {
      events.push(`store ${JSON.stringify(data['orderDetail'])}`);
    });
    handler.registerModelUpdater({ group: Group.Finance, types: [101] }, () => events.push('another store'));
    receive(Group.Trading, 101, { orderDetail: ORDER });
    expect(events).toEqual([`store ${JSON.stringify(ORDER)}`, 'order', 'response']);
    expect(lines.join()).toContain('A store failed to take an answer of type 1/101');
    expect([...TestBed.inject(KnownOrders).snapshot()]).toEqual(['17']);
  });

  it.each<[string, number, number, object, number, readonly string[]]>([
    ['a commission', Group.TradingInquiry, 105, { commission: 1 }, 0, ['ticket 1']],
    ['a margin', Group.TradingInquiry, 125, { initalMarginAfter: 10 }, 0, ['ticket 2']],
    [
      'closed positions, which share the type of a margin',
      Group.TradingInquiry,
      125,
      { closedPositionList: [] },
      0,
      [],
    ],
    ['a deposit', Group.Finance, 101, { status: 1 }, 0, ['request 101']],
    ['a cancelled request', Group.Finance, 103, { status: 1 }, 0, ['request 103']],
    ['the link to an agreement', Group.CustomInquiry, 115, { agreeUrl: 'x' }, 0, ['request 115']],
    ['the same type of another group', Group.Inquiry, 101, { status: 1 }, 0, []],
    ['an error', Group.Inquiry, 152, {}, 8, ['error']],
    ['an order with a wrong password', Group.Trading, 101, { orderDetail: ORDER }, 14, ['order', 'error']],
  ])('tells of %s', (_case, group, type, data, errorCode, expected) => {
    receive(group, type, data, errorCode);
    expect(events).toEqual([...expected, 'response']);
  });

  it('goes on after a text that it cannot read, and leaves out pulses and other channels', () => {
    messages.next({ channel: Channels.Trade, data: '{"HED":{"MSG_GRP":1' });
    messages.next({ channel: Channels.Price, data: '{"HED":{"MSG_GRP":1,"MSG_TYP":101},"DAT":{}}' });
    receive(Group.System, 101);
    expect(events).toEqual([]);
    receive(Group.Inquiry, 152);
    expect(events).toEqual(['response']);
  });

  it('takes REST answers, but leaves those of a login to whoever logs in', () => {
    const match = { request: TradeRequests.RestUserPortfolios };
    handler.registerModelUpdater(match, () => events.push('store'));
    for (const responseType of [TradeRequests.RestUserDetailsInfo, TradeRequests.RestUserPortfolios]) {
      restResponses.next(new TradeResponse({ header: { responseType }, data: {} }));
    }
    expect(events).toEqual(['store', 'response']);
  });

  it('tells who waits that an order or a transfer never left', () => {
    handler.sendInternalError('GLF', '1010', 'r1');
    refusals.next(new TradeResponse({ header: {}, data: { orderDetail: { exchange: 'GLF', symbol: '1010' } } }));
    refusals.next(new TradeResponse({ header: { messageGroup: Group.Finance, messageType: 102 }, data: {} }));
    expect(events).toEqual(['order', 'order', 'request 102', 'response']);
  });
});
