import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { isRecord, textOf } from '@protocol/json';
import { ConfigService } from '../configuration/config.service';
import { DataService } from '../connections/data.service';
import { LoggerService } from '../logging/logger.service';

const NOT_FOUND = 404;
const FAILED = 'FAIL';

/** The charts that a user has saved. The entries belong to the charts and are stored as they are. */
export interface ChartLayouts {
  readonly normalLayouts: readonly unknown[];
  readonly studyTemplates: readonly unknown[];
  readonly drawingTemplates: readonly unknown[];
}

/** What a user keeps on the server for all his devices. */
@Injectable({ providedIn: 'root' })
export class ProfileService {
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly loggerService = inject(LoggerService);

  /** Nothing when the user has saved none. Rejects on a failure, or the next save would replace what stands there. */
  async getChartLayoutFromProfileService(): Promise<ChartLayouts | undefined> {
    try {
      return readLayouts(await this.send('GET'));
    } catch (error) {
      if (error instanceof HttpErrorResponse && error.status === NOT_FOUND) return undefined;
      throw error;
    }
  }

  /** False when the service did not store the record. */
  async saveChartLayoutToProfileService(layouts: ChartLayouts): Promise<boolean> {
    try {
      const answer = await this.send('POST', JSON.stringify(layouts));
      if (isRecord(answer) && textOf(answer['status']).toUpperCase() === FAILED)
        throw new Error(textOf(answer['reason']));
      return true;
    } catch (error) {
      this.loggerService.logWarning('The charts could not be saved', 'ProfileService', error);
      return false;
    }
  }

  private async send(method: string, body?: string): Promise<unknown> {
    const { profileServiceUrl } = this.configService;
    if (!profileServiceUrl) throw new Error('There is no profile service');
    const headers = { 'Content-Type': 'application/json' };
    const url = `${profileServiceUrl}/chart-layouts`;
    return (await this.dataService.sendAjaxRequest({ url, method, headers, body })).data;
  }
}

/** Nothing when none are saved. An answer in any other form may hide some, which the next save would replace. */
function readLayouts(data: unknown): ChartLayouts | undefined {
  if (!data || (isRecord(data) && Object.keys(data).length === 0)) return undefined;
  const lists = isRecord(data) ? [data['normalLayouts'], data['studyTemplates'], data['drawingTemplates']] : [];
  const [normalLayouts = [], studyTemplates = [], drawingTemplates = []] = lists;
  const isKnown = lists.some(Array.isArray);
  if (isKnown && isList(normalLayouts) && isList(studyTemplates) && isList(drawingTemplates)) {
    return { normalLayouts, studyTemplates, drawingTemplates };
  }
  throw new TypeError('The saved charts came in an unknown form');
}

function isList(value: unknown): value is readonly unknown[] {
  return Array.isArray(value);
}
