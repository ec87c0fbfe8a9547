import { Directionality } from '@angular/cdk/bidi';
import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  computed,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { CellContextMenuEvent } from 'ag-grid-community';
import { TimeIntervals } from '@app/config/time-intervals';
import { WatchlistZoomLevel } from '@app/constants/watchlists';
import { sameItems } from '@app/core/live/same-items';
import { injectTexts } from '@app/core/localization/inject-texts';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { GridOwner } from '@app/widget-framework/grid/grid-owner';
import { GridMenuComponent } from '@app/widget-framework/grid/menu/grid-menu.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { inRows, sortTiles, tilesPerRow } from './tile-order';
import { WatchlistTileComponent } from './watchlist-tile.component';

/** Their tiles are 104 high, with a gap below. */
const ROW_HEIGHT = 112;
/** Above and below those in view: the arrow keys lead there. */
const LINES_BEYOND = 3;

/** The rows of a watchlist as tiles, with the menu that they have in a grid. Only those in view are drawn. */
@Component({
  selector: 'app-tile-wall',
  imports: [GridMenuComponent, IconComponent, WatchlistTileComponent],
  templateUrl: './tile-wall.component.html',
  styleUrl: './tile-wall.component.scss',
  host: { '(pointerenter)': 'isPointedAt = true', '(pointerleave)': 'isPointedAt = false' },
})
export class TileWallComponent {
  readonly rows = input.required<readonly StockEntity[]>();
  /** Has the menu of each row. */
  readonly owner = input.required<GridOwner>();
  readonly sort = input<string>();
  readonly zoomLevel = input<number>();
  /** Key of the symbol that the screen shows. */
  readonly shownSymbol = input<string>();
  /** Offers to add a symbol, after the last tile. */
  readonly takesSymbols = input(false);
  readonly chosen = output<StockEntity>();
  readonly symbolWanted = output();

  private readonly directionality = inject(Directionality);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly menu = viewChild.required(GridMenuComponent);
  protected readonly texts = injectTexts();

  protected readonly rowHeight = ROW_HEIGHT;
  protected isPointedAt = false;
  private readonly width = signal(0);
  private readonly height = signal(0);
  protected readonly top = signal(0);
  private readonly renewals = signal(0);

  protected readonly perRow = computed(() =>
    tilesPerRow(this.zoomLevel() ?? WatchlistZoomLevel.LevelTwo, this.width()),
  );
  private readonly tiles = computed(
    () => {
      this.renewals();
      return sortTiles(this.rows(), this.sort());
    },
    { equal: sameItems },
  );
  /** The last place is that for another symbol. */
  protected readonly lines = computed(() =>
    inRows<StockEntity | undefined>(this.takesSymbols() ? [...this.tiles(), undefined] : this.tiles(), this.perRow()),
  );
  protected readonly drawnLines = computed(() => {
    const first = Math.max(0, Math.floor(this.top() / ROW_HEIGHT) - LINES_BEYOND);
    const end = Math.ceil((this.top() + this.height()) / ROW_HEIGHT) + LINES_BEYOND;
    return this.lines()
      .slice(first, end)
      .map((tiles, place) => ({ index: first + place, tiles }));
  });
  /** Where Tab leads to. */
  protected readonly entry = computed(() =>
    Math.max(
      0,
      this.tiles().findIndex(({ exgStock }) => exgStock === this.shownSymbol()),
    ),
  );

  constructor() {
    const destroyRef = inject(DestroyRef);
    const measure = () => {
      this.width.set(this.element.clientWidth);
      this.height.set(this.element.clientHeight);
    };
    afterNextRender(() => {
      measure();
      if (!('ResizeObserver' in globalThis)) return; // tests without a laid-out page
      const observer = new ResizeObserver(measure);
      observer.observe(this.element);
      destroyRef.onDestroy(() => {
        observer.disconnect();
      });
    });
    // Figures change all the time: the tiles stand still as long as the customer is at them.
    whileInView(release => {
      const timer = setInterval(() => {
        const isBusy = this.isPointedAt || this.element.matches(':focus-within');
        if (!isBusy) this.renewals.update(count => count + 1);
      }, TimeIntervals.FiveSeconds);
      release(() => {
        clearInterval(timer);
      });
    });
  }

  protected openMenu(event: MouseEvent, data: StockEntity): void {
    event.preventDefault();
    this.menu().openForCell(this.owner(), { data, event } as unknown as CellContextMenuEvent);
  }

  /** The arrow keys go from tile to tile. */
  protected onKey(event: KeyboardEvent, place: number): void {
    const next = this.directionality.valueSignal() === 'rtl' ? -1 : 1;
    const steps: Readonly<Record<string, number | undefined>> = {
      ArrowRight: next,
      ArrowLeft: -next,
      ArrowDown: this.perRow(),
      ArrowUp: -this.perRow(),
    };
    const step = steps[event.key];
    if (step === undefined) return;
    event.preventDefault();
    // rows beyond the edge are drawn already, and the browser brings into view what gets the focus
    this.element.querySelector<HTMLElement>(`[data-place="${place + step}"]`)?.focus();
  }
}
