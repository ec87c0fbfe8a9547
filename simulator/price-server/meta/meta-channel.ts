/*
 * Ties one client socket to the reference-data handlers. Login registers the socket for pushes and
 * returns the exchanges, the segment versions and any newer preferences. After that each request
 * is routed by its message type to a handler, whose sections go out as a single message; closing
 * ends the pushes.
 */
import { PriceAuthFields, PriceLogin } from '@protocol/price/login';
import type { PriceRequest } from '@protocol/price/request';
import { languageOf } from '../../reference-data/text';
import type { ReferenceData } from '../../reference-data/reference-data';
import type { ClientSocket } from '../../server/routes';
import { PreferenceStore, readLoginVersions } from '../../content/preferences/preference-store';
import { LoggedIn, messageName, PriceChannel } from '../price-conversation';
import { failure, MetaHandler } from './meta-handler';
import type { MetaPushes } from './meta-pushes';

const HOME_EXCHANGE = 'GLF';

export interface MetaParts {
  readonly reference: ReferenceData;
  readonly preferences: PreferenceStore;
  readonly handlers: ReadonlyMap<number, MetaHandler>;
  readonly pushes: MetaPushes;
}

/** The socket `PriceMeta`: one answer for each request, and pushed notifications. */
export class MetaChannel implements PriceChannel {
  readonly name = 'PriceMeta';
  readonly sessionPrefix = 'M';

  constructor(
    private readonly socket: ClientSocket,
    private readonly parts: MetaParts,
  ) {}

  /**
   * The socket added here stays registered until `closed` removes it.
   */
  welcome({ customer }: LoggedIn, login: PriceLogin): Readonly<Record<string, unknown>> {
    this.parts.pushes.add(customer.userId, this.socket);
    const versions = login[PriceAuthFields.UserProfileVersion];
    return {
      EXCHANGES: this.exchangesOf(customer.feedLevels),
      SYS_VERS: this.parts.reference.systemVersions(),
      // Without versions the client reads its preferences over HTTP.
      ...(versions === undefined ? {} : this.parts.preferences.newerThan(customer.userId, readLoginVersions(versions))),
    };
  }

  answer(request: PriceRequest, { customer }: LoggedIn): void {
    const handler = this.parts.handlers.get(request.MT);
    // A message type without a handler is still answered, with a failure.
    const sections = handler?.(request, { customer, language: languageOf(request.LAN) }) ?? failure('Unknown request');
    // Sections come last and may replace `MT`; the message name is still made from the request.
    this.socket.send(JSON.stringify({ MT: request.MT, TKN: request.TKN, ...sections }), messageName(request));
  }

  closed(): void {
    this.parts.pushes.remove(this.socket);
  }

  private exchangesOf(feedLevels: Readonly<Record<string, number>>): Readonly<Record<string, unknown>> {
    // Compared with undefined, so a feed level of 0 still counts as access.
    const codes = this.parts.reference.market.exchangeCodes.filter(code => feedLevels[code] !== undefined);
    // Without the home exchange the first permitted one takes its place. A home exchange at level
    // 2 is written `1,2`, another at that level `0,2`; without any exchange the result is empty.
    const home = codes.includes(HOME_EXCHANGE) ? HOME_EXCHANGE : codes[0];
    return Object.fromEntries(
      codes.map(code => [
        code,
        {
          PRMS: `${Number(code === home)},${feedLevels[code]}`,
          VERS: { TD: this.parts.reference.definitionsVersion(code) },
        },
      ]),
    );
  }
}
