import { watchFields } from '@app/core/live/watched-fields';
import { BaseTradeEntity } from '../base-trade-entity';

function campaignFields() {
  return {
    serviceCampaignTitle: '',
    serviceCampaignMessage: '',
    serviceCampaignAgreement: '',
    serviceCampaignId: '',
    notificationMessage: '',
  };
}

const CampaignBase = BaseTradeEntity as new () => BaseTradeEntity & ReturnType<typeof campaignFields>;

/** A notice of a new service, which the customer reads after the login. */
export class ServiceCampaignEntity extends CampaignBase {
  constructor() {
    super();
    watchFields(this, campaignFields());
  }

  clearEntity(): void {
    Object.assign(this, campaignFields());
  }
}

/** A notice of a new class of instruments. */
export class NewAssetClassServiceCampaignEntity extends ServiceCampaignEntity {
  requestType: number | undefined = undefined;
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
