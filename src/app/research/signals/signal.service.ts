/*
 * Speaks to the signals service and lets through only what has the expected form. The three public
 * methods share `ask`, which finds the address, sends the request and rejects an answer that is
 * not an object. Records then go through `signalsIn`, so callers get typed signals.
 */
import { Injectable, inject } from '@angular/core';
import { isRecord, listOf } from '@protocol/json';
import { SymbolPair } from '@protocol/price/symbol-key';
import { SignalsAnswer, SignalsRecord, SignalsRequest } from '@protocol/services/signals';
import { ConfigService } from '@app/core/configuration/config.service';
import { DataService } from '@app/core/connections/data.service';

/** Asks the outside service that finds signals in charts. It never learns who the customer is. */
@Injectable({ providedIn: 'root' })
export class SignalService {
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);

  async searchSignals(request: SignalsRequest): Promise<SignalsAnswer> {
    const answer = await this.ask('search', request);
    // Only the number 1 means that there is more; a missing value, `true` or "1" counts as 0.
    const more = isRecord(answer['properties']) && answer['properties']['more'] === 1 ? 1 : 0;
    return { records: signalsIn(answer), properties: { more } };
  }

  async supportedExchanges(): Promise<{ readonly exchanges: readonly string[] }> {
    const { exchanges } = await this.ask('exchanges');
    return { exchanges: listOf(exchanges).filter(code => typeof code === 'string') };
  }

  /** All signals of one symbol, whatever the customer looks for elsewhere. */
  async signalsOf([exchangeCode, symbolCode]: SymbolPair): Promise<readonly SignalsRecord[]> {
    // `URLSearchParams` escapes the codes, so a symbol such as "A&B" stays one value.
    return signalsIn(await this.ask(`symbol?${new URLSearchParams({ EXG: exchangeCode, SYM: symbolCode })}`));
  }

  /** Rejects when there is no answer, or none that can be read. */
  private async ask(path: string, request?: SignalsRequest): Promise<Readonly<Record<string, unknown>>> {
    // One slash at the end is dropped, because the path is joined with a slash of its own.
    const address = this.configService.configObj.signals?.url?.replace(/\/$/, '');
    if (!address) throw new Error('There is no signals service');
    // The presence of a request picks the method: a search is posted as JSON, the other two
    // questions are plain GETs.
    const { data } = await this.dataService.sendAjaxRequest({
      url: `${address}/${path}`,
      nonAuthRequest: true,
      ...(request
        ? { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(request) }
        : { method: 'GET' }),
    });
    if (!isRecord(data)) throw new Error('The signals service has answered something else');
    return data;
  }
}

function signalsIn({ records }: Readonly<Record<string, unknown>>): readonly SignalsRecord[] {
  // Records are judged one by one, so an unusable one is left out without losing the rest.
  return listOf(records).filter(isSignal);
}

function isSignal(value: unknown): value is SignalsRecord {
  if (!isRecord(value)) return false;
  // An empty text counts as missing.
  const isText = (name: keyof SignalsRecord) => typeof value[name] === 'string' && value[name] !== '';
  // `Number.isFinite` converts nothing: "12" fails just as NaN does, while 0 passes. Prices and
  // levels can thus be reckoned with directly.
  const isNumber = (name: keyof SignalsRecord) => Number.isFinite(value[name]);
  const texts = ['_id', 'symbol', 'exchange', 'pattern'] as const;
  const numbers = ['target', 'stoploss', 'direction', 'market-price', 'interval', 'identified'] as const;
  return texts.every(isText) && numbers.every(isNumber);
}
