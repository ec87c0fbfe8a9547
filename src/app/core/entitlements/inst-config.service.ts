import { Injectable, inject } from '@angular/core';
import { isObject } from '@protocol/json';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { ConfigService } from '../configuration/config.service';

/** Answers what the institution sets differently from everyone else. */
@Injectable({ providedIn: 'root' })
export class InstConfigService {
  private readonly configService = inject(ConfigService);

  /** What stands at a path whose parts are joined by "|"; undefined when the institution says nothing. */
  getInstConfigurations(path: string): unknown {
    let value: unknown = this.configService.configObj.instConfig;
    for (const key of path.split('|')) {
      value = isObject(value) && Object.hasOwn(value, key) ? value[key] : undefined;
    }
    return value;
  }

  /** A flag, which stands there as a text. */
  isOn(path: InstConfigKey): boolean {
    return String(this.getInstConfigurations(path)) === 'true';
  }

  /** Which kinds of instruments a search looks for at first, by kind. */
  getSearchSettingDefaultConfig(): Readonly<Record<string, boolean>> {
    const settings = this.getInstConfigurations(InstConfigKey.SearchSettingDefaultConfig);
    if (!isObject(settings)) return {};
    return Object.fromEntries(Object.entries(settings).map(([kind, flag]) => [kind, String(flag) === 'true']));
  }
}
