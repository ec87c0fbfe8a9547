/*
 * Draws one side of an order book as a table, with a bar behind each line and the total below. The
 * parent gives the book, the side and the look; `depthLines` turns them into written lines, and
 * titles, total and column widths are computed from those. The widths go to the style sheet as
 * custom properties of the host, so they follow the longest text that is shown at the moment.
 */
import { Component, computed, input } from '@angular/core';
import { DepthSide } from '@protocol/codes/market-data';
import { formatNumberFilter } from '@app/core/formatting/number-display';
import { injectTexts } from '@app/core/localization/inject-texts';
import { DepthDisplayEntity } from '@app/stores/market-data/depth/depth-display-entity';
import { DepthLook, depthLines } from './depth-lines';

/** The bids or the asks of a book. Prices meet in the middle. */
@Component({
  selector: 'app-depth-side',
  template: `
    <div class="head" role="row">
      <span role="columnheader" class="first">{{ firstTitle() }}</span>
      <span role="columnheader">{{ quantityTitle() }}</span>
      <span role="columnheader" class="price">{{ priceTitle() }}</span>
    </div>
    @for (line of lines(); track $index) {
      <div role="row">
        <i class="bar" aria-hidden="true" [style.width.%]="line.bar"></i>
        <span role="cell" class="first orders num">{{ line.first }}</span>
        <span role="cell" class="num">{{ line.quantity }}</span>
        <b
          role="cell"
          class="price num"
          [class.is-best]="line.isBest"
          [title]="line.isBest ? texts.BEST_OF_ALL_EXCHANGES : ''"
        >
          {{ line.price }}
        </b>
      </div>
    }
    <div class="total" [attr.role]="total() && 'row'">
      @if (total(); as sum) {
        <span role="cell" class="first"></span>
        <span role="cell" class="num">{{ sum }}</span>
        <span role="cell" class="price"></span>
      }
    </div>
  `,
  styleUrl: './depth-side.component.scss',
  host: {
    class: 'depth__side',
    role: 'table',
    '[attr.aria-label]': 'priceTitle()',
    '[class.ask]': 'isAsk()',
    '[class.has-centres]': 'hasCentres()',
    '[style.--first-width]': 'firstWidth()',
    '[style.--quantity-width]': 'quantityWidth()',
    '[style.--price-width]': 'priceWidth()',
  },
})
export class DepthSideComponent {
  readonly book = input.required<DepthDisplayEntity>();
  readonly side = input.required<DepthSide>();
  readonly look = input.required<DepthLook>();
  /** Names the outermost column. */
  readonly firstTitle = input('#');

  protected readonly texts = injectTexts();

  protected readonly isAsk = computed(() => this.side() === DepthSide.Ask);
  protected readonly priceTitle = computed(() => (this.isAsk() ? this.texts.ASK : this.texts.BID));
  protected readonly lines = computed(() => depthLines(this.book().live(), this.side(), this.look()));
  /**
   * Empty for a total of zero, which removes both the cells and the row role from the last line.
   */
  protected readonly total = computed(() => {
    const { totalBidQty, totalAskQty } = this.book().live();
    const total = this.isAsk() ? totalAskQty : totalBidQty;
    return total > 0 ? String(formatNumberFilter(total, 0)) : '';
  });
  /** Codes of market makers stand where otherwise there is a small number. */
  protected readonly hasCentres = computed(() => this.lines().some(({ first }) => /\p{L}/u.test(first)));
  protected readonly quantityTitle = computed(() => (this.hasCentres() ? this.texts.QTY_SHORT : this.texts.QUANTITY));
  /**
   * The title is left out on purpose of the measure: this column is as wide as its entries need,
   * even under a longer heading.
   */
  protected readonly firstWidth = computed(() =>
    widthOf(
      '',
      this.lines().map(({ first }) => first),
    ),
  );
  /**
   * The total stands in the same column and is often longer than the single quantities, so it is
   * measured with them.
   */
  protected readonly quantityWidth = computed(() =>
    widthOf(this.quantityTitle(), [this.total(), ...this.lines().map(({ quantity }) => quantity)]),
  );
  protected readonly priceWidth = computed(() =>
    widthOf(
      this.priceTitle(),
      this.lines().map(({ price }) => price),
    ),
  );
}

/**
 * Of the longest text, in digits, which are all of one width: points and the small letters of the title are narrower,
 * capital letters wider.
 */
function widthOf(title: string, texts: readonly string[]): string {
  // Longest by number of characters; of equals the first one stays, and without lines it is the
  // empty text.
  const longest = texts.reduce((former, text) => (text.length > former.length ? text : former), '');
  // "12,345.50" has 9 characters, 2 of them points or commas: 9 - 0.6 = 8.4. A title of 8 letters
  // needs 0.8 * 8 = 6.4, so the result is "8.4ch".
  const width = longest.length - 0.3 * countOf(longest, /[.,]/g) + 0.4 * countOf(longest, /[A-Z]/g);
  return `${Math.max(0.8 * title.length, width).toFixed(1)}ch`;
}

/**
 * Needs an expression with the g flag, as `match` lists all hits only then. It returns null for no
 * hit, which counts as 0.
 */
function countOf(text: string, characters: RegExp): number {
  return text.match(characters)?.length ?? 0;
}
