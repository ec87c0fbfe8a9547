import { parseJson } from '@protocol/json';
import { AppConfig } from './app-config';
import { SettingReport, appConfig, section } from './setting-kinds';

const readSettings = section(appConfig);

/** The one door for configuration from outside: takes a record, without the settings of another kind. */
export function readConfig(content: unknown, report: SettingReport = () => undefined): AppConfig | null {
  return (readSettings(content, report, '') as AppConfig | undefined) ?? null;
}

/** A cut or foreign text counts as no configuration. */
export function parseConfig(text: unknown): AppConfig | null {
  return typeof text === 'string' ? readConfig(parseJson(text)) : null;
}
