/*
 * Passes each request on a price socket to the feed that answers its message type, and sends the
 * feeds' frames back out. The channel hands itself to the feeds as the listener, so they keep it
 * until a release, a close or an overfull socket removes it.
 */
import { PriceAnswerStatus } from '@protocol/price/answer';
import type { PriceRequest } from '@protocol/price/request';
import type { ClientSocket } from '../../server/routes';
import type { LoggedIn, PriceChannel } from '../price-conversation';
import type { Feed } from './feed';
import type { FeedLevels, Listener } from './listener';

/** Old prices are worth nothing: a client that is this far behind starts anew with fresh snapshots. */
const MAX_WAITING_BYTES = 8_000_000;
const TRY_AGAIN_LATER = 1013;

/** The feeds of one environment, by the message types that they answer. */
export class LiveFeeds {
  private readonly feedByType = new Map<number, Feed>();

  constructor(readonly feeds: readonly Feed[]) {
    // If two feeds name the same type, the later one in the list answers it.
    for (const feed of feeds) for (const type of feed.types) this.feedByType.set(type, feed);
  }

  find(type: number): Feed | undefined {
    return this.feedByType.get(type);
  }
}

/** The socket `Price`: subscriptions in, frames out. */
export class LiveChannel implements PriceChannel, Listener {
  readonly name = 'Price';
  readonly sessionPrefix = 'P';
  private user: LoggedIn | undefined;

  constructor(
    private readonly socket: ClientSocket,
    private readonly feeds: LiveFeeds,
  ) {}

  get feedLevels(): FeedLevels {
    // Before welcome has stored a user this is empty, so accessOf gives 'none' for every exchange.
    return this.user?.customer.feedLevels ?? {};
  }

  send(text: string, type: number): void {
    if (this.socket.waitingBytes <= MAX_WAITING_BYTES) return this.socket.send(text, String(type));
    // Leaves the feeds before closing, so that later publications no longer reach this socket. The
    // text at hand is dropped.
    this.closed();
    this.socket.close(TRY_AGAIN_LATER, 'Reads too slowly');
  }

  welcome(user: LoggedIn): Readonly<Record<string, unknown>> {
    this.user = user;
    return {};
  }

  answer(request: PriceRequest): void {
    const feed = this.feeds.find(request.MT);
    if (!feed) this.send(JSON.stringify({ MT: request.MT, STC: PriceAnswerStatus.Failed }), request.MT);
    else if (request.RT === 0) feed.release(this, request);
    else feed.subscribe(this, request);
  }

  closed(): void {
    this.feeds.feeds.forEach(feed => feed.forget(this));
  }
}
