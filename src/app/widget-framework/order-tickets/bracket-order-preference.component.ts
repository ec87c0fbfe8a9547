/*
 * Lets the customer set the percentages for the take profit and the stop loss and agree to
 * brackets, or take that agreement back. The form starts from the user entity and then lives in
 * signals of its own; `save` writes them into the entity once the request is accepted, and then
 * tells the parent through the output. `canSave` guards both the button and `save`, and
 * `isPossible` both the error at a field and `save`, so a submit with Enter meets the same checks
 * as a click.
 */
import { Component, DestroyRef, inject, input, output, signal } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { TradeRequests } from '@protocol/trade/requests';
import { injectTexts } from '@app/core/localization/inject-texts';
import { toNumber } from '@app/stores/trading/money/amounts';
import { Change, settledChange } from '@app/stores/trading/submission/change';
import { readEntry } from '@app/stores/trading/tickets/typed-number';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { FIELD } from '../shared-controls/field.component';
import { TypedNumberDirective } from './typed-number.directive';

type Limit = 'takeProfitLimit' | 'stopLossLimit';

/** How far from the price the take profit and the stop loss of new brackets lie, once the customer has agreed to them. */
@Component({
  selector: 'app-preferences-bracket-order',
  imports: [FIELD, MatButtonModule, MatCheckbox, TypedNumberDirective],
  template: `
    <form (submit)="$event.preventDefault(); save()">
      <p class="dialog-text">{{ texts.BRACKET_AGREEMENT_TXT }}</p>
      <mat-checkbox [checked]="isAgreed()" (change)="isAgreed.set($event.checked)">
        {{ texts.BRACKET_AGREE }}
      </mat-checkbox>
      @for (limit of limits; track limit.name) {
        <app-field
          class="field--num"
          [label]="texts[limit.text]"
          [error]="isPossible(limit.name) ? undefined : texts.INVALID_PERCENTAGE"
        >
          <input appInput [appTypedNumber]="percentages()[limit.name]" (typed)="type(limit.name, $event)" />
        </app-field>
      }
      <div class="actions">
        @if (isOrderTiketMode()) {
          <button matButton="outlined" type="button" [disabled]="isSaving()" (click)="eventEmitter.emit(false)">
            {{ texts.BTN_CANCEL }}
          </button>
        }
        <button matButton="filled" type="submit" [disabled]="!canSave()">{{ texts.SAVE }}</button>
      </div>
    </form>
  `,
  styles: `
    form {
      display: grid;
      gap: var(--sp-3);
    }

    .actions {
      display: flex;
      justify-content: flex-end;
      gap: var(--sp-2);
    }
  `,
})
export class BracketOrderPreferenceComponent {
  /** Inside a ticket, which goes on with the bracket afterwards. */
  readonly isOrderTiketMode = input(false);
  /** True: saved; false: the customer wants no bracket, now or from now on. */
  readonly eventEmitter = output<boolean>();

  private readonly destroyRef = inject(DestroyRef);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  protected readonly texts = injectTexts();

  /**
   * `as const` keeps the names literal, so that they fit `Limit` and serve as keys of
   * `percentages` and of `texts`.
   */
  protected readonly limits = [
    { name: 'takeProfitLimit', text: 'TAKE_PROFIT_PERCENT' },
    { name: 'stopLossLimit', text: 'STOP_LOSS_PERCENT' },
  ] as const;
  /**
   * The entity keeps the agreement as a number, which `save` writes as 1 or 0. It is read once
   * here, so a tick counts for nothing outside the form until it is saved.
   */
  protected readonly isAgreed = signal(!!this.userEntity.agreedToStopLossTakeProfit);
  private readonly change = new Change({ accepted: 'SETTINGS_SAVED', refused: 'SAVED_FILURE' });
  protected readonly isSaving = this.change.isSending;
  /** Undefined where nothing is typed. */
  protected readonly percentages = signal<Readonly<Record<Limit, number | undefined>>>({
    takeProfitLimit: toNumber(this.userEntity.takeProfitLimit) || undefined,
    stopLossLimit: toNumber(this.userEntity.stopLossLimit) || undefined,
  });

  protected type(limit: Limit, text: string): void {
    // A new object each time: a signal compares by identity and would not notice a change inside
    // the old one.
    this.percentages.update(known => ({ ...known, [limit]: readEntry(text) }));
  }

  protected isPossible(limit: Limit): boolean {
    // An empty field counts as 0 and is possible. 0 and 100 themselves pass, 100.5 does not.
    const { [limit]: percentage = 0 } = this.percentages();
    return percentage >= 0 && percentage <= 100;
  }

  /** Who has agreed can also take that back. */
  protected canSave(): boolean {
    // With a saved agreement of 1 and the box cleared, the second half still allows saving. Once 0
    // is saved, the button stays locked until the box is ticked again.
    return !this.isSaving() && (this.isAgreed() || !!this.userEntity.live().agreedToStopLossTakeProfit);
  }

  /** The answer names no values, so what was sent counts once it is accepted. */
  protected async save(): Promise<void> {
    // The button looks at `canSave` alone, so with 120 typed it can still be pressed; the order of
    // checks ends here, before any request.
    if (!this.canSave() || !this.limits.every(({ name }) => this.isPossible(name))) return;
    const { takeProfitLimit = 0, stopLossLimit = 0 } = this.percentages();
    // Fixed before the wait: what is typed while the request is on its way does not get into the
    // entity.
    const settings = { takeProfitLimit, stopLossLimit, agreedToStopLossTakeProfit: Number(this.isAgreed()) };
    const outcome = await settledChange(await this.change.send(TradeRequests.BracketOrderConfig, settings));
    if (outcome?.kind !== 'accepted') return;
    // Done even if the form has closed meanwhile, and before the output, so that a listener
    // already finds the new values in the entity.
    Object.assign(this.userEntity, settings);
    // An output that emits after its component was destroyed throws an error.
    if (!this.destroyRef.destroyed) this.eventEmitter.emit(!!settings.agreedToStopLossTakeProfit);
  }
}
