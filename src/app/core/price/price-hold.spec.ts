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

  it('holds whole exchanges beside single symbols', () => {
    const sent: string[] = [];
    const sendToPrice = (subscribe: boolean, _: Channels, { exgs = [] }: { exgs?: readonly string[] }) =>
      sent.push(`${subscribe ? '+' : '-'}${exgs.join()}`);
    const hold = new PriceHold({ sendToPrice } as unknown as PriceService);
    for (const codes of [['GLF'], ['GLF'], ['GLF`PM'], []]) hold.setExchanges(PriceMessageTypes.SnapshotSymbol, codes);
    hold.setExchanges(PriceMessageTypes.SnapshotSymbol, ['NSDQ']);
    hold.clear();
    expect(sent).toEqual(['+GLF', '+GLF`PM', '-GLF', '-GLF`PM', '+NSDQ', '-NSDQ']);
  });
});
