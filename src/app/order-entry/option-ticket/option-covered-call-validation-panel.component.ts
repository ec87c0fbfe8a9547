/*
 * Explains how many shares are missing to cover the calls and offers a smaller number of contracts
 * where the free shares allow it. The figures are computed from the entry, so text and button
 * follow when quantity or holdings change. The panel doesn't touch the order: it emits the
 * decision, and its parent has to act on it.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { OptionEntry } from './option-entry';

/**
 * Shared by all panels of the page, because aria-describedby needs an id that no other panel
 * carries.
 */
let count = 0;

/** More calls than the shares cover. */
@Component({
  selector: 'app-option-covered-call-validation-panel',
  imports: [IconComponent, MatButton],
  template: `
    @let error = errorObj();
    <app-icon name="triangle-alert" />
    <div class="reason" [id]="reasonId">
      <p>{{ error.orderNotReachableTxt }}</p>
      <p>{{ error.requiredAdditionalPositionsTxt }}</p>
    </div>
    <div class="actions">
      <button
        matButton="outlined"
        type="button"
        [attr.cdkFocusInitial]="possible() ? null : ''"
        [attr.aria-describedby]="reasonId"
        (click)="onClickCancel()"
      >
        {{ texts.BTN_CANCEL }}
      </button>
      @if (possible()) {
        <button
          matButton="filled"
          type="button"
          cdkFocusInitial
          [attr.aria-describedby]="reasonId"
          (click)="enableOrderEdit()"
        >
          {{ error.reduceCallQtyBtnTxt }}
        </button>
      }
    </div>
  `,
  styleUrl: './option-validation-panel.scss',
})
export class OptionCoveredCallValidationPanelComponent {
  readonly entry = input.required<OptionEntry>();
  readonly cancelled = output();
  /**
   * Carries the number of contracts to reduce to, not the number to take off.
   */
  readonly reduced = output<number>();

  /** Read with the button, on which the focus arrives. */
  protected readonly reasonId = `option-cover-reason-${++count}`;
  protected readonly texts = injectTexts();
  /**
   * Rounded down, as part of a contract can't be covered: 250 free shares at a lot size of 100
   * give 2, and 80 give 0. At 0 the button for reducing is absent and the first focus goes to
   * cancelling.
   */
  protected readonly possible = computed(() => {
    const { position, terms } = this.entry();
    return Math.floor(position.freeShares() / terms.lotSize());
  });
  protected readonly errorObj = computed(() => {
    const { draft, position, terms } = this.entry();
    // With 300 shares needed and 250 free, MISSING is 50. The keys are the placeholders of the
    // texts, so renaming one leaves its mark unfilled.
    const values = {
      CONTRACTS: terms.quantity() ?? 0,
      SHARES: terms.shares(),
      FREE: position.freeShares(),
      MISSING: terms.shares() - position.freeShares(),
      POSSIBLE: this.possible(),
    };
    const name = symbolName(draft.underlying());
    // The symbol is filled in wherever it occurs, each number only at its first place. A missing
    // text becomes an empty one.
    const fill = (text = '') =>
      Object.entries(values).reduce(
        (filled, [key, value]) => filled.replace(`|${key}|`, formatQtyValue(value)),
        text.replaceAll('|SYMBOL|', name),
      );
    return {
      orderNotReachableTxt: fill(this.texts.CALLS_NOT_COVERED),
      requiredAdditionalPositionsTxt: fill(this.texts.SHARES_MISSING),
      reduceCallQtyBtnTxt: fill(this.texts.REDUCE_TO),
    };
  });

  protected onClickCancel(): void {
    this.cancelled.emit();
  }

  protected enableOrderEdit(): void {
    this.reduced.emit(this.possible());
  }
}
