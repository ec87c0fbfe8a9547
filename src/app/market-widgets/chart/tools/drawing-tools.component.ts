/*
 * Lets the user pick a drawing tool, and restyle or delete the drawing that is chosen on the
 * chart. It draws nothing itself: it emits what to start, change or delete, and the parent answers
 * through the inputs for the chosen drawing and the active tool. Tools that need words first ask
 * for them in a small form, and others start at once. Looks kept for a tool come from SavedCharts
 * and travel with the start of a new drawing, whereas clearing the drawings of a symbol goes
 * straight to the ChartArrangement.
 */
import { Component, ElementRef, effect, inject, input, output, signal, viewChild } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { SymbolKey } from '@protocol/price/symbol-key';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { ChartArrangement } from '../frame/chart-arrangement';
import { NewDrawing } from '../frame/drawing-layer';
import { Drawing, DrawingLook, drawingColours, drawingKinds, drawingWidths, usualLook } from '../frame/drawings';
import { SavedCharts } from '../saved/saved-charts.service';
import { VERSION } from '../saved/saved-entries';

/**
 * One entry of the table of tools, with its name, text, icon and whether it needs words.
 */
type DrawingKind = (typeof drawingKinds)[number];

/**
 * So many tools from the head of the table get a button of their own, which makes the order of
 * drawingKinds matter. The menu lists all of them, as the buttons vanish in a narrow container.
 */
const USUAL_KINDS = 6;

/** The tools to draw on the candles, upright beside them. */
@Component({
  selector: 'app-drawing-tools',
  imports: [IconButtonComponent, IconComponent, MatMenuModule],
  template: `
    @for (kind of usualKinds; track kind.name) {
      <button
        class="usual"
        [appIconButton]="kind.icon"
        [class.is-open]="kind.name === placing()"
        [aria-label]="texts[kind.text]"
        [attr.aria-pressed]="kind.name === placing()"
        (click)="choose(kind)"
      ></button>
    }
    <button
      appIconButton="uni-pencil"
      [class.is-open]="!!placing() && !isUsual(placing())"
      [aria-label]="texts.DRAWINGS"
      [matMenuTriggerFor]="menu"
    ></button>
    @if (chosen()) {
      <button appIconButton="palette" [aria-label]="texts.DRAWING_LOOK" [matMenuTriggerFor]="lookMenu"></button>
      <button appIconButton="fa-trash" [aria-label]="texts.DELETE_DRAWING" (click)="deleted.emit()"></button>
    }
    @if (askedKind(); as kind) {
      <form
        class="words"
        (submit)="$event.preventDefault(); start(kind, words.value)"
        (keydown.escape)="giveUp($event)"
      >
        <input
          #words
          class="input"
          type="text"
          maxlength="80"
          [attr.aria-label]="texts[kind.text]"
          [placeholder]="texts[kind.text]"
        />
        <button class="btn" type="submit">{{ texts.BTN_OK }}</button>
      </form>
    }
    <mat-menu #lookMenu="matMenu">
      <ng-template matMenuContent>
        @let look = chosen()?.look ?? usualLook;
        @for (hue of colours; track hue.colour) {
          <button
            mat-menu-item
            role="menuitemradio"
            [attr.aria-checked]="hue.colour === look.colour"
            [attr.aria-label]="texts[hue.name]"
            (click)="changed.emit({ colour: hue.colour, width: look.width })"
          >
            <i class="sample" [style.background]="'var(--ch-' + hue.colour + ')'"></i>
          </button>
        }
        <hr />
        @for (width of widths; track width) {
          <button
            mat-menu-item
            role="menuitemradio"
            [attr.aria-checked]="width === look.width"
            [attr.aria-label]="texts.LINE_WIDTH + ' ' + width"
            (click)="changed.emit({ colour: look.colour, width })"
          >
            <i class="sample" [style.height.px]="width"></i>
          </button>
        }
        <hr />
        <button mat-menu-item (click)="keepLook()">{{ texts.KEEP_DRAWING_LOOK }}</button>
      </ng-template>
    </mat-menu>
    <mat-menu #menu="matMenu">
      <ng-template matMenuContent>
        @for (kind of kinds; track kind.name) {
          <button mat-menu-item (click)="choose(kind)">
            <app-icon [name]="kind.icon" /><span>{{ texts[kind.text] }}</span>
          </button>
        }
        <hr />
        <button
          mat-menu-item
          [disabled]="!arrangement.drawings()[symbol()]?.length"
          (click)="arrangement.draw(symbol(), [])"
        >
          <app-icon name="fa-trash" /><span>{{ texts.DELETE_DRAWINGS }}</span>
        </button>
      </ng-template>
    </mat-menu>
  `,
  styles: `
    :host {
      position: relative;
      display: flex;
      flex: none;
      flex-direction: column;
      border-inline-end: 1px solid var(--line-1);
    }
    /* Lower where there is no room for all at the height of a finger. */
    :host > button {
      flex: 0 1 auto;
      min-height: 20px;
    }
    .sample {
      display: block;
      width: 80px;
      height: 4px;
      background: var(--text-2);
    }
    .words .input {
      width: 160px;
    }
    .words {
      position: absolute;
      z-index: 4;
      inset-inline-start: 100%;
      top: var(--sp-1);
      display: flex;
      gap: var(--sp-1);
      padding: var(--sp-2);
      border-radius: var(--r-2);
      background: var(--surface-3);
      box-shadow: var(--shadow-menu);
    }
    @container (max-width: 600px) {
      :host {
        position: absolute;
        z-index: 2;
        left: var(--sp-1); /* the scale stands on the right in every language */
        bottom: 28px;
        border: 0;
        border-radius: var(--r-2);
        background: var(--surface-1);
      }
      .usual {
        display: none;
      }
      .words {
        right: auto;
        left: 100%;
      }
    }
  `,
})
export class DrawingToolsComponent {
  /**
   * Drawings are kept by symbol: the menu clears those of this one only, and is disabled when it
   * has none.
   */
  readonly symbol = input.required<SymbolKey>();
  /**
   * The buttons for look and deletion appear only while this is set.
   */
  readonly chosen = input<Drawing>();
  /** The tool that draws next. */
  readonly placing = input<string>();
  /**
   * Carries the name of the tool, its kept look if there is one, and the words if it needs them.
   */
  readonly started = output<NewDrawing>();
  /**
   * Always a whole look: picking a colour sends the present width along, and picking a width the
   * present colour. The receiver can replace the old look without merging. A drawing without a
   * look of its own starts from usualLook.
   */
  readonly changed = output<DrawingLook>();
  readonly deleted = output();

  protected readonly arrangement = inject(ChartArrangement);
  protected readonly texts = injectTexts();
  private readonly saved = inject(SavedCharts);
  /**
   * Undefined except while the form is open, since the field is rendered only when a tool asks for
   * words.
   */
  private readonly wordsField = viewChild<ElementRef<HTMLInputElement>>('words');
  protected readonly colours = drawingColours;
  protected readonly widths = drawingWidths;
  protected readonly usualLook = usualLook;
  protected readonly kinds = drawingKinds;
  protected readonly usualKinds = drawingKinds.slice(0, USUAL_KINDS);
  /** Waits for its words. */
  protected readonly askedKind = signal<DrawingKind | undefined>(undefined);

  constructor() {
    // Runs again when the query finds a new field, so the form has the focus as soon as it opens.
    // When the form closes there is no field, and nothing happens.
    effect(() => this.wordsField()?.nativeElement.focus());
  }

  /**
   * Tells whether a tool has its own button; if not, the pencil is highlighted in its stead. No
   * name gives false, which is why the template first checks that a tool is active.
   */
  protected isUsual(name?: string): boolean {
    return this.usualKinds.some(kind => kind.name === name);
  }

  /**
   * A tool that needs words only opens the form, and start emits later. Any other tool is emitted
   * at once, and clearing askedKind closes a form that an earlier choice left open.
   */
  protected choose(kind: DrawingKind): void {
    this.askedKind.set(kind.hasWords ? kind : undefined);
    if (!kind.hasWords) this.started.emit({ name: kind.name, look: this.saved.looks().get(kind.name) });
  }

  /**
   * Closes the form in either case, but blank words start nothing. ' Top ' is emitted as 'Top',
   * while three spaces emit nothing.
   */
  protected start({ name }: DrawingKind, words: string): void {
    this.askedKind.set(undefined);
    if (words.trim()) this.started.emit({ name, words: words.trim(), look: this.saved.looks().get(name) });
  }

  /** The next drawings of this tool look like the chosen one. */
  protected keepLook(): void {
    // Without a chosen drawing the name is undefined and nothing is saved. A drawing that has no
    // look of its own saves usualLook.
    const { name, look = usualLook } = this.chosen() ?? {};
    // Kept under the name of the tool, by which choose and start look it up. The panel doesn't
    // wait for the saving.
    if (name) void this.saved.saveLook({ version: VERSION, name, look });
  }

  /**
   * Escape closes only this form; without the stop, the key would also reach listeners further
   * out.
   */
  protected giveUp(event: Event): void {
    event.stopPropagation();
    this.askedKind.set(undefined);
  }
}
