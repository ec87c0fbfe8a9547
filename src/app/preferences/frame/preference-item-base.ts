import { Directive, Signal, effect, signal } from '@angular/core';
import { defineSignalFields } from '@app/core/platform/signal-fields';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';

/**
 * One group of settings: a part of a settings page, a window, or a piece of another screen. Its template stands in
 * `<app-preference-item [item]="this" [title]="...">`, and `keep` writes what the customer has changed, and only that: an
 * unset preference means that the institution or the screen decides.
 */
@Directive()
export abstract class PreferenceItemBase extends BaseWidgetComponent {
  /** Shown on a page of the settings; otherwise in a window or inside another screen. */
  declare isPrefInvokeFromSettingsPage: boolean;
  /** Another item of the page has the way back. */
  declare disableBackButton: boolean;

  private readonly isStoring = signal(false);
  /** Items that send something else say so themselves. */
  readonly isSaving: Signal<boolean> = this.isStoring.asReadonly();
  /** Items that have it can't be left while it says so, in a window of their own. */
  readonly mustStay?: Signal<boolean>;

  constructor() {
    super();
    defineSignalFields(this, { isPrefInvokeFromSettingsPage: false, disableBackButton: false });
    effect(() => {
      const mustStay = this.mustStay?.();
      const { dialogRef } = this.dialogPlace;
      if (dialogRef && mustStay !== undefined) dialogRef.disableClose = mustStay;
    });
  }

  /** Items that have it get a button to save. False when something that was typed can't be kept; the item says what. */
  keep?(): boolean | void;

  /** Back to where the customer came from, or else to the list of settings. */
  onClickBack(): void {
    if (this.navigationService.isBackButtonVisible()) void this.navigationService.backToParent();
    else if (this.queryParams['isOrderBook']) history.back();
    else this.navigationService.navigateToRootView('preferences');
  }

  /** Saves what `keep` writes, and says whether the server has it. A window closes then. */
  async onClickSave(): Promise<void> {
    if (this.isSaving() || this.keep?.() === false) return;
    this.isStoring.set(true);
    const isStored = await this.preferencesService.saveNow();
    this.isStoring.set(false);
    if (isStored) this.showSnackBar(this.texts.SAVED_SUCCESSFULLY, 'snack-success');
    else this.showSnackBar(this.texts.PREFERENCES_KEPT_HERE, 'snack-warning');
    this.closeDialog();
  }
}
