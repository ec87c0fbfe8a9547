import { Channels } from '@protocol/codes/connections';
import { PRICE_PULSE, PriceRequest, priceRequestText } from '@protocol/price/request';

/** Writes the texts that travel to the price back end. */
export class PriceRequestGenerator {
  private static instance: PriceRequestGenerator | undefined;

  constructor() {
    if (PriceRequestGenerator.instance) {
      throw new Error('Error: Instantiation failed: Use SingletonClass.getInstance() instead of new.');
    }
  }

  static getInstance(): PriceRequestGenerator {
    return (PriceRequestGenerator.instance ??= new PriceRequestGenerator());
  }

  generateRequest(request: PriceRequest): string {
    return priceRequestText(request);
  }

  generatePulseRequest(channel: Channels): { readonly channel: Channels; readonly data: string } {
    return { channel, data: PRICE_PULSE };
  }
}
