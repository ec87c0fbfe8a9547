import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { OptionType } from '@protocol/codes/options';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { AcceptedLogins } from '@app/core/connections/accepted-logins';
import { acmeContract } from '../../../../testing/acme-contract';
import { useBrokerage } from '../../../../testing/brokerage-process';
import { MarketLines } from '../../../../testing/market-lines';
import { ReferenceDataService } from './reference-data.service';

/** Options are too many to come with the login. */
const OPTION: SymbolPair = ['OPRA', acmeContract(OptionType.Call, 90)];

describe('Reference data', () => {
  const brokerage = useBrokerage();
  let lines: MarketLines;

  beforeAll(async () => {
    lines = new MarketLines(brokerage.host);
    TestBed.configureTestingModule({ providers: [...lines.providers] });
    await lines.open();
  });

  afterAll(() => {
    lines.close();
  });

  it('come once the line is back when their answer was lost', async () => {
    await brokerage.control('lose', { type: String(PriceMessageTypes.SymbolMeta) });
    const use = vi.fn();
    TestBed.inject(ReferenceDataService).whenLoaded(OPTION, use);
    await new Promise(resolve => setTimeout(resolve, 1000));
    expect(use).not.toHaveBeenCalled();
    TestBed.inject(AcceptedLogins).channels.next(Channels.PriceMeta);
    await vi.waitFor(() => {
      expect(use).toHaveBeenCalledOnce();
    });
  });
});
