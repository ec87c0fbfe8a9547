import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { PriceHold } from './price-hold';
import { PriceService } from './price.service';

describe('PriceHold', () => {
  it('takes what is new, lets go of what is gone, and holds nothing in the end', () => {
    const sent: string[] = [];
    const sendToPrice = (subscribe: boolean, _: Channels, { exgSyms }: { exgSyms: readonly SymbolPair[] }) =>
      sent.push(`${subscribe ? '+' : '-'}${exgSyms.map(([, symbol]) => symbol).join()}`);
    const hold = new PriceHold({ sendToPrice } as unknown as PriceService);
    hold.set(PriceMessageTypes.SnapshotSymbol, [
      ['GLF', 'A'],
      ['GLF', 'B'],
      ['GLF', 'A'],
    ]);
    hold.set(PriceMessageTypes.SnapshotSymbol, [
      ['GLF', 'B'],
      ['GLF', 'C'],
      ['DEFAULT', 'DEFAULT_DUMMY'],
    ]);
    hold.clear();
    hold.clear();
    expect(sent).toEqual(['+A,B', '+C', '-A', '-B,C']);
  });
});
