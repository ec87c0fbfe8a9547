import { Component, computed, inject, signal } from '@angular/core';
import { ConfigService } from '@app/core/configuration/config.service';
import { JsonFiles } from '@app/core/platform/json-files';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';

interface ConfigurationEndPoint {
  readonly endpointName: string;
  readonly compatibleAppVersion: string;
  readonly enpointUrl: string;
}

const FILE = 'app-config.json';

/** For support: which configurations this build can read, and what they say. */
@Component({
  selector: 'app-configuration-viewer',
  templateUrl: './configuration-viewer.component.html',
  styleUrl: './configuration-viewer.component.scss',
})
export class ConfigurationViewerComponent extends BaseWidgetComponent {
  private readonly configService = inject(ConfigService);
  private readonly jsonFiles = inject(JsonFiles);

  /** The shipped copy, and the one that the institution publishes. */
  protected readonly endPoints = computed((): readonly ConfigurationEndPoint[] => {
    const { buildParams, customisationConfigs } = this.configService.configObj;
    const compatibleAppVersion = buildParams?.compatibleAppVersion ?? '';
    const published = this.configService.getDeploymentUrl({ prodUrl: customisationConfigs?.baseUrl });
    return [
      { endpointName: 'Application', compatibleAppVersion, enpointUrl: FILE },
      { endpointName: 'Institution', compatibleAppVersion, enpointUrl: `${published}/${FILE}` },
    ];
  });
  /** The sections of the configuration in force that hold entries of their own, each with its entries in order. */
  protected readonly customisations = computed(() =>
    Object.entries(this.configService.configObj)
      .filter((group): group is [string, object] => typeof group[1] === 'object' && !Array.isArray(group[1]))
      .map(([key, group]) => ({
        key,
        entries: Object.entries<unknown>({ ...group }).sort(([first], [second]) => (first < second ? -1 : 1)),
      })),
  );
  protected readonly shownText = signal('');

  protected async onViewAppconfig(enpointUrl: string): Promise<void> {
    const content = await this.jsonFiles.read(enpointUrl).catch((error: unknown) => String(error));
    this.onViewCustomisation(enpointUrl, content);
  }

  protected onViewCustomisation(key: string, value: unknown): void {
    this.shownText.set(`${key}: ${JSON.stringify(value, null, 2)}`);
  }
}
