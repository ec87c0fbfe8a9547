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

export function parseConfig(text: unknown): AppConfig | null {
  if (typeof text !== 'string') return null;
  try {
    return readConfig(JSON.parse(text));
  } catch {
    return null; // cut or foreign text counts as no configuration
  }
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
