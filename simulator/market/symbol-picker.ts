import { SeededRandom } from '../clock/random';
import { SymbolBoard } from './symbol-board';
import { TradedSymbol } from './traded-symbol';

/** Part of all events that go to options, of which only those that someone has looked at move. */
const OPTION_SHARE = 0.05;

interface Weights {
  readonly keys: readonly string[];
  /** Running sums of the symbols' usual trades of a day. */
  readonly sums: Float64Array;
}

/** Chooses the symbol in which something happens next: busy ones more often, and only where the market is open. */
export class SymbolPicker {
  private weights: Weights = { keys: [], sums: new Float64Array() };
  private openExchanges = '';
  private options: TradedSymbol[] = [];
  private openedCount = 0;

  constructor(
    private readonly board: SymbolBoard,
    private readonly random: SeededRandom,
  ) {}

  next(): TradedSymbol | undefined {
    if (this.board.opened.size !== this.openedCount) this.collectOptions();
    const symbol =
      this.options.length > 0 && this.random.chance(OPTION_SHARE)
        ? this.random.pick(this.options)
        : this.board.find(this.weighted() ?? '');
    return symbol instanceof TradedSymbol && symbol.state.isTrading && !symbol.isHalted ? symbol : undefined;
  }

  /** To be called when an exchange opens or closes. */
  follow(): void {
    const open = [...this.board.states.values()].filter(state => state.isTrading);
    const codes = open.map(({ exchange }) => exchange.exchangeCode).join();
    if (codes === this.openExchanges) return;
    this.openExchanges = codes;
    const keys = open
      .filter(({ exchange }) => exchange.kind !== 'options' && exchange.kind !== 'funds')
      .flatMap(({ exchange }) => this.board.symbolsOf(exchange.exchangeCode).map(({ key }) => key))
      .filter(key => (this.board.listing(key)?.model.dailyTrades ?? 0) > 0);
    let sum = 0;
    this.weights = {
      keys,
      sums: Float64Array.from(keys, key => (sum += this.board.listing(key)?.model.dailyTrades ?? 0)),
    };
  }

  private collectOptions(): void {
    this.openedCount = this.board.opened.size;
    this.options = [...this.board.opened.values()].filter(
      symbol => symbol instanceof TradedSymbol && symbol.listing.model.source.kind === 'option',
    ) as TradedSymbol[];
  }

  private weighted(): string | undefined {
    const { keys, sums } = this.weights;
    const wanted = this.random.next() * (sums.at(-1) ?? 0);
    let low = 0;
    let high = sums.length - 1;
    while (low < high) {
      const middle = (low + high) >> 1;
      if ((sums[middle] ?? 0) > wanted) high = middle;
      else low = middle + 1;
    }
    return keys[low];
  }
}
