import { NearExpiryHolding } from './near-expiry';

export enum ServiceAgreementPopupMode {
  NearExpiryNotification = 'nearExpiryNotification',
  ServiceCampaign = 'serviceCampaign',
}

interface ServiceCampaign {
  readonly operatingMode: ServiceAgreementPopupMode.ServiceCampaign;
  readonly title: string;
  /** Markup; it is sanitised. */
  readonly agreement: string;
  readonly campaignId: string;
  /** 1: a short notice, which the user only takes note of. */
  readonly notificationMessage: number | string;
}

interface NearExpiryNotification {
  readonly operatingMode: ServiceAgreementPopupMode.NearExpiryNotification;
  readonly title: string;
  readonly nearExpiryHoldingsList: readonly NearExpiryHolding[];
}

export type ServiceAgreementPopupData = ServiceCampaign | NearExpiryNotification;

declare module '@app/core/dialogs/window-types' {
  interface WindowTypes {
    serviceAgreement: { readonly data: ServiceAgreementPopupData; readonly result: true };
  }
}
