import { isRecord } from '@protocol/json';
import { TradeRecord, readAnswerData } from '@protocol/trade/data';
import { ReceivedTradeAnswer, readTradeAnswer, tradeAnswerOf } from '@protocol/trade/envelope';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { LoggerService } from '../logging/logger.service';
import { TradeResponse } from './trade-response';

const LONGEST_EXCERPT = 200;

/** Reads the answers of the trade back end. */
export class TradeProtocolParser {
  constructor(private readonly loggerService: LoggerService) {}

  /** One message of the trade socket; nothing when it can't be read, which is logged. */
  processTradeResponse(text: string): TradeResponse | undefined {
    const answer = readTradeAnswer(text);
    if (answer.ok) return new TradeResponse(answer);
    const details = { length: text.length, reason: answer.reason, start: excerpt(text) };
    this.loggerService.logError('Error occurred while parsing trade response', 'TradeProtocolParser', details);
    return undefined;
  }

  /** A REST answer that carries a whole envelope, some back ends as its `response`; throws for anything else. */
  processAjaxTradeResponse(body: unknown): TradeResponse {
    const answer: ReceivedTradeAnswer = tradeAnswerOf(isRecord(body) && 'response' in body ? body['response'] : body);
    if (!answer.ok) throw new Error(`The answer is ${answer.reason}`);
    return new TradeResponse(answer);
  }

  /** The flat body of a REST answer. */
  convertBody(body: unknown): TradeRecord {
    return readAnswerData(body);
  }
}

/** The start of a message, to find out what was wrong with it. Logins carry tokens: of them nothing is shown. */
function excerpt(text: string): string | undefined {
  const group = /"MSG_GRP":"?(\d+)/.exec(text)?.[1];
  return group && group !== String(TradeMetaGroups.Authentication) ? text.slice(0, LONGEST_EXCERPT) : undefined;
}
