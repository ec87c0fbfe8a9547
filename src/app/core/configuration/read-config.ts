import { isRecord, parseJson } from '@protocol/json';
import { AppConfig } from './app-config';

/** Sections that other sections' meaning depends on: any other shape would stop the application. */
const OBJECT_SECTIONS = [
  'buildParams',
  'customisationConfigs',
  'connectionConfig',
  'institutionParams',
  'utilityService',
  'registration',
  'languages',
  'logManager',
  'metaTags',
  'instConfig',
] as const satisfies readonly (keyof AppConfig)[];

/** The one door for configuration from outside: takes an object, without the sections that are none. */
export function readConfig(content: unknown): AppConfig | null {
  if (!isRecord(content)) return null;
  const config = { ...content };
  for (const section of OBJECT_SECTIONS) {
    if (!isRecord(config[section])) delete config[section];
  }
  return config;
}

/** A cut or foreign text counts as no configuration. */
export function parseConfig(text: unknown): AppConfig | null {
  return typeof text === 'string' ? readConfig(parseJson(text)) : null;
}
