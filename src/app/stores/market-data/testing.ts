import { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CLOCK, CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceParameters } from '@app/core/price/price-parameters';
import { PriceService } from '@app/core/price/price.service';
import { AuthService } from '@app/core/session/auth.service';
import { PriceMasterDataStore } from './master-data/price-master-data-store';
import { PriceProtocolParser } from './response-handler/price-protocol-parser';

export interface SentPriceRequest {
  readonly subscribe: boolean;
  readonly channel: Channels;
  readonly parameters: PriceParameters;
  readonly type: PriceMessageTypes;
  readonly kind: CommonDataRequestKind | undefined;
}

/** What the stores of market data find around them in a test: a price back end that says what the test says. */
export class PriceSurroundings {
  /** 4 June 2025, 14:15 UTC. */
  readonly clock = { time: Date.UTC(2025, 5, 4, 14, 15), now: (): number => this.clock.time };
  readonly console = fakeConsole();
  /** Every text reads like its key. */
  readonly localization = {
    activeLanguageCode: 'EN',
    language: new Proxy({}, { get: (_, key) => key }),
    getShortCode: (): string => this.localization.activeLanguageCode,
  };
  readonly requests: SentPriceRequest[] = [];

  readonly providers: Provider[] = [
    { provide: CLOCK, useValue: this.clock },
    { provide: CONSOLE, useValue: this.console },
    { provide: AuthService, useValue: {} },
    { provide: LocalizationService, useValue: this.localization },
    {
      provide: PriceService,
      useValue: {
        sendToPrice: (
          subscribe: boolean,
          channel: Channels,
          parameters: PriceParameters,
          type: PriceMessageTypes,
          kind?: CommonDataRequestKind,
        ) => this.requests.push({ subscribe, channel, parameters, type, kind }),
        ask: (kind: CommonDataRequestKind, parameters: PriceParameters) => {
          const { CommonDataRequest } = PriceMessageTypes;
          this.requests.push({
            subscribe: true,
            channel: Channels.PriceMeta,
            parameters,
            type: CommonDataRequest,
            kind,
          });
        },
      },
    },
  ];

  /** Hands an answer, as it stands on the wire, to the stores that take it. */
  receive(answer: object | string): void {
    const wire: unknown = JSON.parse(typeof answer === 'string' ? answer : JSON.stringify(answer));
    for (const parsed of new PriceProtocolParser().processPriceResponse(wire)) {
      for (const handle of TestBed.inject(PriceAnswerHandlers).find(parsed)) handle(parsed);
    }
  }

  /** Segments of reference data by their codes. */
  loadSegments(segments: Readonly<Record<string, readonly object[]>>): void {
    const TKN = ['SYS', Object.keys(segments).join(',')];
    TestBed.inject(PriceMasterDataStore).updateMasterDataStore({ TKN, ...segments }, 'file');
  }
}
