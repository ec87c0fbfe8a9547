/*
 * Lets the customer word an alert and sends it, as a new one or as a change to the stored one. The
 * template works on an AlertForm, which holds the choices and derives the value, the problem and
 * the draft, while the component adds the lists of options, the focus and the sending. A click
 * checks the form, passes the draft to save or update and hands the outcome to takeOutcome. When
 * the window goes, it ends the edit mode in the store.
 */
import { Component, ElementRef, afterRenderEffect, computed, inject, signal, viewChild } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { AlertTypeCode, AlertUniverse } from '@protocol/codes/alerts';
import { TranslationKey } from '@app/core/localization/translations';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import {
  NamedCode,
  categoryList,
  criterionList,
  criterionOf,
  expiryPeriods,
  fieldsList,
  intervalPeriods,
  levelTimings,
  operators,
  priceCriterion,
} from '@app/stores/market-data/alerts/alert-criteria';
import { AlertOutcome } from '@app/stores/market-data/alerts/alert-changes.service';
import { readAlert } from '@app/stores/market-data/alerts/alert-readers';
import { settingsOf } from '@app/stores/market-data/alerts/alert-settings';
import { AlertsDataStore } from '@app/stores/market-data/alerts/alerts-data-store';
import { readTypedNumber } from '@app/stores/trading/tickets/typed-number';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent, SelectOption } from '@app/widget-framework/shared-controls/select-field.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { AlertChannelsComponent } from './alert-channels.component';
import { AlertForm } from './alert-form';

const universes: readonly NamedCode[] = [
  { id: AlertUniverse.Symbol, lanKey: 'SYMBOL' },
  { id: AlertUniverse.Watchlist, lanKey: 'WATCHLIST' },
  { id: AlertUniverse.Portfolio, lanKey: 'PORTFOLIO' },
];

/** The window in which an alert is made or changed. It closes once the back end has taken the alert. */
@Component({
  selector: 'app-alert-criterion',
  imports: [
    AlertChannelsComponent,
    FIELD,
    MatCheckbox,
    SelectFieldComponent,
    TypedNumberDirective,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './alert-criterion.component.html',
  styleUrl: './alert-criterion.component.scss',
})
export class AlertCriterionComponent extends BaseWidgetComponent {
  private readonly alertDataStore = inject(AlertsDataStore);
  private readonly sharedWatchlists = inject(SharedWatchlists);
  /**
   * Undefined while the template shows no such field. Asking for ElementRef gives the element even
   * where a directive sits on it.
   */
  private readonly valueField = viewChild<string, ElementRef<HTMLInputElement>>('valueField', { read: ElementRef });

  protected readonly form = new AlertForm();
  protected readonly isSending = signal(false);
  protected readonly outcome = signal<AlertOutcome | undefined>(undefined);
  /**
   * Problems stay unsaid until the customer first tries to send, and again after he picks another
   * criterion.
   */
  private readonly isTried = signal(false);
  /**
   * Read after a wait, when the window may have been destroyed in the meantime.
   */
  private isGone = false;

  protected readonly criterionList = this.options(criterionList.map(({ code, lanKey }) => ({ id: code, lanKey })));
  protected readonly universes = this.options(universes);
  protected readonly fieldsList = this.options(fieldsList);
  protected readonly operators = this.options(operators);
  protected readonly intervalPeriods = this.options(intervalPeriods);
  protected readonly expiryPeriods = this.options(expiryPeriods);
  protected readonly categoryList = this.options(categoryList);
  protected readonly levelTimings = this.options(levelTimings);
  /**
   * The value is the name that the back end knows, because the draft sends it; the customer reads
   * the other one.
   */
  protected readonly watchlistArray = computed(() =>
    this.sharedWatchlists.getGeneralLists().map(({ id = '', watchListName = '' }) => ({
      value: this.sharedWatchlists.backEndName(id),
      viewValue: watchListName,
    })),
  );

  protected readonly problem = computed((): TranslationKey | undefined =>
    this.isTried() ? this.form.problem() : undefined,
  );

  /** The fields before the value, for who begins there and hears none of them. In the words of the list, but without it. */
  protected readonly condition = computed(() => {
    // JSON.stringify drops a key that is undefined, so the value leaves the settings and the
    // wording ends before it. Only the first detail is used.
    const draft = this.form.draft();
    const values = JSON.stringify({ ...settingsOf(draft), value: undefined });
    return this.alertDataStore.describe(readAlert({ ...draft, alertID: '', values }, () => ''))?.[0];
  });

  constructor() {
    super();
    // A stored alert keeps its list; a new one starts with the first. Without lists the name stays
    // undefined, and the form reports that one must be chosen.
    this.form.selectedWatchList.update(name => name ?? this.watchlistArray()[0]?.value);
    // Whoever sets an alert types the price first, over the one that stands there.
    let isFirst = true;
    // It runs after rendering, because the field must already hold the new value when its text is
    // selected.
    afterRenderEffect(() => {
      const field = this.valueField()?.nativeElement;
      this.form.decimals(); // the value is written anew when they are known
      // Until there is a value, isFirst stays true and the focus waits for it. Once the customer
      // has typed, selecting again would let his next key wipe out what he wrote.
      if (this.form.value() === undefined || !field || this.form.isTyped()) return;
      // Only once: later runs, such as for another proposed value, must not pull the customer out
      // of a different field.
      if (isFirst) field.focus();
      isFirst = false;
      if (field.ownerDocument.activeElement === field) field.select();
    });
  }

  /** What the alert watches is no matter of the page behind the window. */
  onSymbolSearchSuccess({ exchangeCode, symbolCode }: SymbolReference): void {
    // From here on the symbol of the page no longer counts, since the form prefers the chosen one.
    this.form.chosenSymbol.set([exchangeCode, symbolCode]);
  }

  protected selectCriterion(code: AlertTypeCode): void {
    // A code without a known criterion falls back to the price.
    this.form.selectedCriterion.set(criterionOf(code) ?? priceCriterion);
    this.isTried.set(false);
  }

  protected typeValue(text: string): void {
    this.form.type(readTypedNumber(text, true));
  }

  protected async onCreateAlertClick(): Promise<void> {
    // This comes before the check, so that the click which is stopped also makes the problem
    // visible.
    this.isTried.set(true);
    // A second click while a draft is on its way sends nothing.
    if (this.form.problem() || this.isSending()) return;
    this.isSending.set(true);
    this.outcome.set(undefined);
    const { editAlert } = this.form;
    const draft = this.form.draft();
    // The stored alert's id goes along with a change; a new alert has none yet.
    const outcome = await (editAlert
      ? this.alertDataStore.update(editAlert.alertId, draft)
      : this.alertDataStore.save(draft));
    // Cleared before the wait for a late answer, so that the window doesn't stay locked for that
    // time.
    this.isSending.set(false);
    this.takeOutcome(outcome);
    // An unknown outcome is shown first and then replaced by what its promise brings, which may
    // still close the window.
    if (outcome?.kind === 'unknown') this.takeOutcome(await outcome.late);
  }

  protected override onDestroy(): void {
    // Set before the return below, because an answer for a new alert can also come too late.
    this.isGone = true;
    // A window for a new alert leaves the edit mode alone, as it never took it up.
    if (!this.form.editAlert) return;
    this.alertDataStore.setIsEditPerformed(false);
    this.alertDataStore.setEditAlert(undefined);
  }

  /**
   * While the window is open, the signal alone carries a refusal; once it is gone, a snack bar has
   * to. An undefined outcome only clears what was shown.
   */
  private takeOutcome(outcome: AlertOutcome | undefined): void {
    this.outcome.set(outcome);
    if (outcome?.kind === 'done') this.closeDialog();
    else if (outcome && this.isGone) {
      this.showSnackBar(outcome.reason, outcome.kind === 'unknown' ? 'snack-warning' : 'snack-fail');
    }
  }

  /**
   * The texts are read at the time of the call, so the lists keep the language in which the window
   * was opened.
   */
  private options<Code>(list: readonly NamedCode<Code>[]): readonly SelectOption<Code>[] {
    return list.map(({ id, lanKey }) => ({ value: id, viewValue: this.texts[lanKey] }));
  }
}
