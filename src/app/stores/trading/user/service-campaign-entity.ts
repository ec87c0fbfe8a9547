import { BaseEntity } from '../../market-data/quotes/base-entity';

/** A notice of a new service, which the customer reads after the login. */
export class ServiceCampaignEntity extends BaseEntity {
  serviceCampaignTitle = '';
  serviceCampaignMessage = '';
  serviceCampaignAgreement = '';
  serviceCampaignId = '';
  notificationMessage = '';

  clearEntity(): void {
    Object.assign(this, new ServiceCampaignEntity());
  }
}

/** Kinds of notices of new products; all others are of services. */
export enum ProductNotice {
  Reminder = 1,
  First = 2,
}

/** A notice of a new class of instruments. */
export class NewAssetClassServiceCampaignEntity extends ServiceCampaignEntity {
  requestType: ProductNotice | undefined = undefined;
  dataLoaded = false;

  override setValues(values: object | undefined): void {
    super.setValues(values ?? {});
    this.dataLoaded = values !== undefined;
  }

  override clearEntity(): void {
    super.clearEntity();
    Object.assign(this, { requestType: undefined, dataLoaded: false });
  }
}
