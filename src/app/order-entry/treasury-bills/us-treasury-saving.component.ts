/*
 * Offers the treasury bills held in the trade user's store and keeps track of which one is chosen,
 * whether the terms are open and whether the popup may come back. The bill goes to an investment
 * ticket, a child component that is read back through a view query. While the last step of that
 * ticket is sending, the surrounding dialog is locked; afterwards the choice is cleared. The same
 * view works in a dialog, with popup data, or as a page, with query parameters.
 */
import { CdkDrag, CdkDragHandle } from '@angular/cdk/drag-drop';
import { Component, computed, effect, inject, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatDialogTitle } from '@angular/material/dialog';
import { isolate } from '@app/core/formatting/isolate';
import { percentText } from '@app/core/formatting/number-text';
import { decodeText } from '@app/core/formatting/values';
import { Preferences } from '@app/core/preferences/preferences';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { TreasuryBillOffer, termText } from '@app/stores/trading/user/treasury-bills';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { leaveOnceSent } from '@app/widget-framework/order-tickets/leave-once-sent';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { HeldBills } from './held-bills.service';
import { TreasuryInvestmentComponent } from './treasury-investment.component';

/** The treasury bills on offer, and the way to invest in one of them. It opens by itself after a login. */
@Component({
  selector: 'app-us-treasury-saving',
  imports: [
    CdkDrag,
    CdkDragHandle,
    IconButtonComponent,
    IconComponent,
    MatButton,
    MatCheckbox,
    MatDialogTitle,
    TreasuryInvestmentComponent,
  ],
  templateUrl: './us-treasury-saving.component.html',
  styleUrl: './us-treasury-saving.component.scss',
  host: { class: 'window-view' },
})
export class UsTreasurySavingComponent extends BaseWidgetComponent {
  /**
   * Only narrows the type of the inherited field. A plain redeclaration could create a field of
   * its own and reset to undefined what the base class has set.
   */
  declare readonly popupData: { readonly displayDoNotShowMsg?: boolean } | undefined;

  protected readonly heldBills = inject(HeldBills);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  protected readonly termText = termText;
  protected readonly decimalsForInterest = 2;
  protected readonly treasuryList = computed(() => this.tradeUserDataStore.treasurySymbolList);
  protected readonly agreementContent = computed(() =>
    decodeText(this.tradeUserDataStore.userEntity.institutionalData.treasuryTermsCondition ?? ''),
  );
  protected readonly selectedUsTreasury = signal<TreasuryBillOffer | undefined>(undefined);
  protected readonly agreementMode = signal(false);
  /**
   * Read once, when the component is created; onClickDoNotShow then keeps the signal and the
   * preference in step.
   */
  protected readonly doNotShowAgain = signal(this.preferencesService.getPrefAsBool(Preferences.TreasuryPopupDisplay));

  /**
   * Undefined as long as no investment ticket is rendered, in which case isSending is false and
   * the dialog can be closed.
   */
  private readonly investment = viewChild(TreasuryInvestmentComponent);
  protected readonly isSending = computed(() => !!this.investment()?.lastStep.isSending());

  constructor() {
    super();
    effect(() => {
      // An order on its way must not be left: the customer would send it again.
      const { dialogRef } = this.dialogPlace;
      // Runs again when sending starts and when it ends, so Escape and clicks on the backdrop work
      // again afterwards. A page has no dialogRef and skips this.
      if (dialogRef) dialogRef.disableClose = this.isSending();
    });
    // Outside a window the bills are there again for the next investment.
    leaveOnceSent(this, {
      isBeside: () => false,
      begin: () => {
        this.selectedUsTreasury.set(undefined);
      },
    });
    // The watched value differs for the terms, for each bill and for the bare list; the terms win
    // while a bill is chosen too.
    keepFocus(
      () => (this.agreementMode() ? 'terms' : this.selectedUsTreasury()),
      '.dialog__body input, button:not([appIconButton])',
    );
  }

  protected override onInit(): void {
    // An id that was already given is kept; only a dialog without one gets a new one.
    if (this.isInDialog) this.outletId ??= `popup-${this.dialog.nextDialogId()}`;
  }

  /** A phone has it among the parameters of the view, as text. */
  protected get displayDoNotShowMsg(): boolean {
    // A false in the popup data wins over the address, because ?? passes on only null and
    // undefined. A missing parameter becomes the text 'undefined' and so counts as false.
    return this.popupData?.displayDoNotShowMsg ?? String(this.queryParams['displayDoNotShowMsg']) === 'true';
  }

  protected rateOf({ annualInterest }: TreasuryBillOffer): string {
    // The rate is put in by a function, since a plain replacement text would have its $ signs read
    // as patterns.
    return this.texts.RATE_A_YEAR.replace('|RATE|', () =>
      isolate(percentText(annualInterest, this.decimalsForInterest)),
    );
  }

  protected onClickDoNotShow(isChecked: boolean): void {
    this.doNotShowAgain.set(isChecked);
    // The preference has to be set before the save in the next step, or the save would go out
    // without it.
    this.preferencesService.setBoolPref(Preferences.TreasuryPopupDisplay, isChecked);
    this.preferencesService.savePreferences(true);
  }

  protected showHeldBills(): void {
    // The dialog goes first, so that the held bills don't open on top of it; a page stays where it
    // is.
    if (this.isInDialog) this.closePopup();
    this.heldBills.show();
  }

  protected closePopup(): void {
    this.closeComponent();
  }
}
