/*
 * Sends the order book to listeners with level two access, in up to four views for each symbol. A
 * subscription is answered at once with a first frame; after that, changes in the market pass
 * through a pace for each symbol, which joins those that come too quickly. A frame is written once
 * for each view and shared by its listeners. Since clients keep rows that a frame does not
 * mention, the feed remembers how long each side was and closes sides that shrink.
 */
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { DepthRow, writeDepthFrame } from '@protocol/price/depth-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import type { PriceRequest } from '@protocol/price/request';
import type { Clock } from '../../clock/clock';
import type { Instrument, SymbolKey } from '../../market/instrument';
import type { Depth, Market } from '../../market/market';
import { Feed, sendNoData, splitList } from './feed';
import { Listener } from './listener';
import { Subscriptions } from './subscriptions';

const LIMITED_ROWS = 5;
/** At most ten frames a second and symbol: nobody reads faster. */
const MIN_INTERVAL_MS = 100;

const {
  DepthByPriceAllRecords,
  DepthByPriceLimitedRecords,
  DepthByOrderAllRecords,
  DepthByOrderLimitedRecords,
  CryptoDepth,
  CryptoDepthByPriceLimitedRecords,
} = PriceMessageTypes;

/** What a request of each type gets: by order or by price, all rows or the best ones. */
const views = [DepthByPriceAllRecords, DepthByPriceLimitedRecords, DepthByOrderAllRecords, DepthByOrderLimitedRecords];
/**
 * Orders have no crypto type of their own, so `frameType` falls back to the common one for them.
 */
const cryptoTypes = new Map([
  [DepthByPriceAllRecords, CryptoDepth],
  [DepthByPriceLimitedRecords, CryptoDepthByPriceLimitedRecords],
]);
/**
 * Crypto types lead to the same views as the common ones, so both kinds of request share one topic
 * for a symbol.
 */
const viewsByType = new Map<PriceMessageTypes, PriceMessageTypes>([
  ...views.map(type => [type, type] as const),
  ...[...cryptoTypes].map(([view, type]) => [type, view] as const),
]);

interface SideLengths {
  readonly bids: number;
  readonly asks: number;
}

/**
 * `nextFrameAt` is the earliest moment for another frame; `isWaiting` says that a timer for it is
 * already set.
 */
interface Pace {
  nextFrameAt: number;
  isWaiting: boolean;
}

/** The book of a symbol, whole in every frame. */
export class DepthFeed implements Feed {
  readonly types = [...viewsByType.keys()];

  private readonly subscriptions = new Subscriptions();
  /** The longest sides that a listener may show. */
  private readonly lengths = new Map<string, SideLengths>();
  private readonly paces = new Map<SymbolKey, Pace>();

  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
    /** Leaves it to its listeners to begin with an empty book. */
    private readonly isTerse = false,
  ) {
    market.on('depth', ({ key }) => this.changed(key));
  }

  subscribe(listener: Listener, request: PriceRequest): void {
    // `release` must find the view in the same way, or it would look for another topic than the
    // one that was added.
    const view = viewsByType.get(request.MT) ?? DepthByPriceAllRecords;
    for (const key of splitList(request.SYM)) {
      const instrument = this.market.instruments.get(key);
      // One refused symbol does not stop the others in the list.
      if (!instrument || listener.feedLevels[instrument.exchangeCode] !== Number(PriceSubscriptionLevels.LevelTwo)) {
        sendNoData(listener, request.MT, { SYM: key });
        continue;
      }
      this.subscriptions.add(listener, topic(view, key));
      // The type of the frame follows the instrument, not the request: a crypto symbol is answered
      // with the crypto type even if the common one was asked for.
      listener.send(this.writeFirst(view, instrument), frameType(view, instrument));
    }
  }

  release(listener: Listener, request: PriceRequest): void {
    const view = viewsByType.get(request.MT) ?? DepthByPriceAllRecords;
    for (const key of splitList(request.SYM)) this.subscriptions.remove(listener, topic(view, key));
  }

  forget(listener: Listener): void {
    this.subscriptions.forget(listener);
  }

  private changed(key: SymbolKey): void {
    // Without a reader in any view no pace is kept and no timer set.
    if (this.subscriptions.isEmpty || views.every(view => this.subscriptions.of(topic(view, key)).size === 0)) return;
    const pace = this.paces.get(key) ?? { nextFrameAt: 0, isWaiting: false };
    this.paces.set(key, pace);
    // This change needs no timer of its own: the frame that waits reads the book when it is sent.
    if (pace.isWaiting) return;
    // After a frame at 1000 the next may leave at 1100. A change at 1030 waits 70 ms, and one at
    // 1060 leaves with it.
    const waitMs = pace.nextFrameAt - this.clock.now();
    if (waitMs <= 0) return this.publish(key, pace);
    pace.isWaiting = true;
    this.clock.after(waitMs, () => this.publish(key, pace));
  }

  private publish(key: SymbolKey, pace: Pace): void {
    // Cleared before anything can return early, or later changes would wait for a timer that has
    // already run.
    pace.isWaiting = false;
    pace.nextFrameAt = this.clock.now() + MIN_INTERVAL_MS;
    const instrument = this.market.instruments.get(key);
    if (!instrument) return;
    for (const view of views) {
      const listeners = this.subscriptions.of(topic(view, key));
      if (listeners.size === 0) continue;
      // Written once for all listeners of the view. `write` also moves the remembered lengths on,
      // so a second call for the same frame would no longer close a side that shrank.
      const text = this.write(view, instrument);
      listeners.forEach(listener => listener.send(text, frameType(view, instrument)));
    }
  }

  /** Both sides end with an end: nobody knows which rows a new listener still shows from before. */
  private writeFirst(view: PriceMessageTypes, instrument: Instrument): string {
    const name = topic(view, instrument.key);
    const { bids, asks } = sidesOf(this.market.depth(instrument.key), view);
    const others = this.lengths.get(name) ?? { bids: 0, asks: 0 };
    // The longer length is kept because others have not seen this frame. If they show 8 bids and
    // the book now has 6, storing 6 would keep the next frame from closing their side.
    this.lengths.set(name, { bids: Math.max(bids.length, others.bids), asks: Math.max(asks.length, others.asks) });
    const end = this.isTerse ? [] : [endOfSide];
    return writeSides(view, instrument, [...bids, ...end], [...asks, ...end]);
  }

  private write(view: PriceMessageTypes, instrument: Instrument): string {
    const name = topic(view, instrument.key);
    const { bids, asks } = sidesOf(this.market.depth(instrument.key), view);
    const before = this.lengths.get(name) ?? { bids: 0, asks: 0 };
    // Everyone in the view gets this frame, so its lengths replace the old ones. The closing row
    // is not counted.
    this.lengths.set(name, { bids: bids.length, asks: asks.length });
    return writeSides(view, instrument, closeSide(bids, before.bids), closeSide(asks, before.asks));
  }
}

function topic(view: PriceMessageTypes, key: SymbolKey): string {
  return `${view}:${key}`;
}

function frameType(view: PriceMessageTypes, instrument: Instrument): PriceMessageTypes {
  // The inner choice is undefined for instruments other than crypto and for crypto views by order;
  // both then use the view itself.
  return (instrument.assetClass === Number(AssetClassTypes.Crypto) ? cryptoTypes.get(view) : undefined) ?? view;
}

type SideRow = Omit<DepthRow, 'depthID' | 'depthType'>;

const endOfSide: SideRow = { depthValueRaw: 0, depthQtyRaw: 0, depthSplit: 0, mmId: '' };

function sidesOf(depth: Depth, view: PriceMessageTypes): { readonly bids: SideRow[]; readonly asks: SideRow[] } {
  const byOrder = view === DepthByOrderAllRecords || view === DepthByOrderLimitedRecords;
  const isLimited = view === DepthByPriceLimitedRecords || view === DepthByOrderLimitedRecords;
  const rows = (levels: Depth['bids'], orders: Depth['bidOrders']): SideRow[] => {
    const side: SideRow[] = byOrder
      ? orders.map(order => ({ depthValueRaw: order.price, depthQtyRaw: order.quantity, mmId: order.marketMaker }))
      : levels.map(level => ({ depthValueRaw: level.price, depthQtyRaw: level.quantity, depthSplit: level.splits }));
    // Cut before lengths are measured, so for a limited view only changes within its rows count as
    // shorter.
    return isLimited ? side.slice(0, LIMITED_ROWS) : side;
  };
  return { bids: rows(depth.bids, depth.bidOrders), asks: rows(depth.asks, depth.askOrders) };
}

/** A side that became shorter, or is empty, ends with a row of quantity 0, so that clients drop what they still show. */
function closeSide(side: readonly SideRow[], lengthBefore: number): readonly SideRow[] {
  // With 3 rows after 5, a fourth row of quantity 0 closes the side; if the next frame has 3
  // again, nothing is added. An empty side is closed every time.
  return side.length >= lengthBefore && side.length > 0 ? side : [...side, endOfSide];
}

function writeSides(
  view: PriceMessageTypes,
  instrument: Instrument,
  bids: readonly SideRow[],
  asks: readonly SideRow[],
): string {
  const rows: DepthRow[] = [];
  // Rows alternate between the sides, with `depthType` 0 for bids and 1 for asks. Two bids and one
  // ask give bid 0, ask 0, bid 1; the shorter side just stops.
  for (let depthID = 0; depthID < Math.max(bids.length, asks.length); depthID++) {
    for (const [depthType, side] of [bids, asks].entries()) {
      const row = side[depthID];
      if (row) rows.push({ depthID, depthType, ...row });
    }
  }
  return writeDepthFrame(frameType(view, instrument), instrument.exchangeCode, instrument.symbolCode, rows);
}
