import { Component, computed, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import {
  MAT_DIALOG_DATA,
  MatDialogActions,
  MatDialogContent,
  MatDialogRef,
  MatDialogTitle,
} from '@angular/material/dialog';
import { injectTexts } from '@app/core/localization/inject-texts';
import { announceText } from '@app/widget-framework/message-dialog/announce-text';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { ServiceAgreementPopupData, ServiceAgreementPopupMode } from './service-agreement-popup-data';

const SHORT_NOTICE = 1;

/** Tells of a new service, or of options that expire soon. It closes with true when the user has agreed. */
@Component({
  selector: 'app-service-agreement-popup',
  imports: [IconButtonComponent, MatButton, MatDialogActions, MatDialogContent, MatDialogTitle],
  templateUrl: './service-agreement-popup.component.html',
  styleUrl: './service-agreement-popup.component.scss',
})
export class ServiceAgreementPopupComponent {
  protected readonly data = inject<ServiceAgreementPopupData>(MAT_DIALOG_DATA);
  protected readonly dialogRef = inject<MatDialogRef<ServiceAgreementPopupComponent, true>>(MatDialogRef);
  protected readonly texts = injectTexts();

  protected readonly Mode = ServiceAgreementPopupMode;
  /** Nobody agrees to what he hasn't heard. */
  protected readonly textId =
    this.data.operatingMode === ServiceAgreementPopupMode.ServiceCampaign ? announceText() : undefined;
  protected readonly isLong = computed(
    () =>
      this.data.operatingMode === ServiceAgreementPopupMode.ServiceCampaign &&
      Number(this.data.notificationMessage) !== SHORT_NOTICE,
  );

  protected onClickAgree(): void {
    this.dialogRef.close(true);
  }
}
