import { DOCUMENT, Injectable, inject } from '@angular/core';
import { MonitoringConfig } from '@app/core/configuration/app-config';
import { ConfigService } from '@app/core/configuration/config.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { ProviderScripts } from './provider-scripts.service';

/** What the provider's script leaves in the page. */
interface MonitoringAgent {
  init(options: object): void;
  startSessionReplayRecording(): void;
}

/** Lets an outside service watch how quickly and faultlessly the page works, if the institution has one. */
@Injectable({ providedIn: 'root' })
export class Monitoring {
  private readonly configService = inject(ConfigService);
  private readonly loggerService = inject(LoggerService);
  private readonly providerScripts = inject(ProviderScripts);
  private readonly window = inject(DOCUMENT).defaultView as Readonly<Record<string, unknown>> | null;

  constructor() {
    void this.start();
  }

  private async start(): Promise<void> {
    const settings = await this.configService.getConfigVal('monitoring');
    if (!isComplete(settings)) return;
    const { agent, applicationId, clientToken, crossorigin, integrity, script, site } = settings;
    // The script runs with the rights of the page, so only the very file that the institution has checked may.
    await this.providerScripts.load(script, { integrity, crossOrigin: crossorigin || 'anonymous' });
    const monitoringAgent = this.window?.[agent] as MonitoringAgent | undefined;
    if (!monitoringAgent) {
      this.loggerService.logWarning('The monitoring script did not start', 'Monitoring');
      return;
    }
    monitoringAgent.init({
      clientToken,
      applicationId,
      site,
      service: 'testing1',
      sessionSampleRate: 100,
      sessionReplaySampleRate: 20,
      trackUserInteractions: true,
      trackResources: true,
      trackLongTasks: true,
      defaultPrivacyLevel: 'mask-user-input',
    });
    monitoringAgent.startSessionReplayRecording();
  }
}

function isComplete(settings: MonitoringConfig | undefined): settings is Required<MonitoringConfig> {
  const { agent, applicationId, clientToken, integrity, script, site } = settings ?? {};
  return [agent, applicationId, clientToken, integrity, script, site].every(Boolean);
}
