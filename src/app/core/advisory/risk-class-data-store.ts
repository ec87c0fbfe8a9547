import { Injectable, inject } from '@angular/core';
import { ResponseStatus } from '@protocol/codes/connections';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { RiskClassRecord } from '@protocol/services/advisory-records';
import { SessionEndService } from '../events/session-end.service';
import { RovoService } from './rovo.service';

/** The risk classes, and which question paper finds the customer's own. */
@Injectable({ providedIn: 'root' })
export class RiskClassDataStore {
  private readonly rovoService = inject(RovoService);
  private riskClassList: readonly RiskClassRecord[] = [];
  private paperId: string | undefined;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.clearStore();
      this.paperId = undefined;
    });
  }

  /** Nothing when the back end refuses them. */
  async getRiskClassList(): Promise<readonly RiskClassRecord[] | undefined> {
    if (this.riskClassList.length) return this.riskClassList;
    const answer = await this.rovoService.sendToRovo(RovoRequestTypes.RiskStructure);
    if (answer?.header.responseStatus !== ResponseStatus.Success) return undefined;
    this.riskClassList = answer.data.riskStructure ?? [];
    this.paperId = answer.data.customerPaperId;
    return this.riskClassList;
  }

  async getPaperId(): Promise<string | undefined> {
    if (this.paperId === undefined) await this.getRiskClassList();
    return this.paperId;
  }

  /** The identifier of the paper stays: it belongs to the customer. */
  clearStore(): void {
    this.riskClassList = [];
  }
}
