import { Component, input, linkedSignal, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { injectTexts } from '@app/core/localization/inject-texts';
import { readEntry } from '@app/stores/trading/tickets/typed-number';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { TradeFilter } from './trade-filter';

type Bound = 'tradeValueAbove' | 'tradeValueBelow' | 'tradeQuantityAbove' | 'tradeQuantityBelow';
interface Bounds {
  readonly lanKey: 'VALUE' | 'QUANTITY';
  readonly above: Bound;
  readonly below: Bound;
}

/** What a pair of bounds begins with. */
const START = { above: 0, below: 100 };

/** Chooses among the trades of a list. Nothing changes there until it is applied. */
@Component({
  selector: 'app-trade-filter-form',
  imports: [FIELD, MatButton, MatCheckbox, TypedNumberDirective],
  template: `
    <form class="filter-row" (submit)="apply($event)">
      @for (pair of bounds; track pair.lanKey) {
        @let isOn = draft()[pair.below] !== undefined;
        <div class="pair" role="group" [attr.aria-label]="texts[pair.lanKey]">
          <mat-checkbox [checked]="isOn" (change)="toggle(pair, $event.checked)">{{ texts[pair.lanKey] }}</mat-checkbox>
          @for (bound of [pair.above, pair.below]; track bound) {
            <app-field [label]="bound === pair.above ? texts.ABOVE : texts.BELOW" [isWrong]="isWrong(bound)">
              <input
                appInput
                class="num"
                [appTypedNumber]="draft()[bound]"
                [disabled]="!isOn"
                (typed)="setBound(bound, $event)"
              />
            </app-field>
          }
        </div>
      }
      <div class="choices">
        <mat-checkbox [checked]="draft().buyOrders" (change)="change({ buyOrders: $event.checked })">
          {{ texts.BUY_ORDERS }}
        </mat-checkbox>
        <mat-checkbox [checked]="draft().sellOrders" (change)="change({ sellOrders: $event.checked })">
          {{ texts.SELL_ORDERS }}
        </mat-checkbox>
        <mat-checkbox
          [checked]="draft().successiveTransactions"
          (change)="change({ successiveTransactions: $event.checked })"
        >
          {{ texts.MARK_SUCCESSIVE_TRADES }}
        </mat-checkbox>
      </div>
      <button matButton="filled" type="submit">{{ texts.APPLY }}</button>
      @if (bounds.some(hasWrong)) {
        <span class="hint hint--error" role="alert">{{ texts.NUMBER_UNREADABLE }}</span>
      }
    </form>
  `,
  styles: `
    form {
      flex-wrap: wrap;
      column-gap: var(--sp-4);
    }
    .pair,
    .choices {
      display: flex;
      flex-wrap: wrap;
      align-items: flex-end;
      column-gap: var(--sp-2);
    }
    .pair > mat-checkbox {
      min-width: 84px; /* the fields of both pairs stand below each other where the row breaks */
    }
    app-field {
      width: 88px;
    }
    .hint {
      width: 100%;
    }
  `,
})
export class TradeFilterFormComponent {
  readonly filter = input.required<TradeFilter>();
  readonly applied = output<TradeFilter>();

  protected readonly texts = injectTexts();
  protected readonly bounds: readonly Bounds[] = [
    { lanKey: 'VALUE', above: 'tradeValueAbove', below: 'tradeValueBelow' },
    { lanKey: 'QUANTITY', above: 'tradeQuantityAbove', below: 'tradeQuantityBelow' },
  ];
  protected readonly draft = linkedSignal(() => this.filter());
  private readonly isChecked = signal(false);
  protected readonly hasWrong = ({ above, below }: Bounds) => this.isWrong(above) || this.isWrong(below);

  protected change(changes: Partial<TradeFilter>): void {
    this.draft.update(draft => ({ ...draft, ...changes }));
  }

  protected toggle({ above, below }: Bounds, isOn: boolean): void {
    this.change({ [above]: isOn ? START.above : undefined, [below]: isOn ? START.below : undefined });
  }

  /** An empty field is no bound, but the pair stays on. */
  protected setBound(bound: Bound, text: string): void {
    this.change({ [bound]: readEntry(text) ?? null });
  }

  protected apply(event: Event): void {
    event.preventDefault();
    this.isChecked.set(true);
    if (!this.bounds.some(this.hasWrong)) this.applied.emit(this.draft());
  }

  /** Is no number, and was to be applied. */
  protected isWrong(bound: Bound): boolean {
    return this.isChecked() && Number.isNaN(this.draft()[bound]);
  }
}
