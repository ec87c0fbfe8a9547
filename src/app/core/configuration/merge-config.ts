import { AppConfig } from './app-config';

/** Taken from the server's copy only where ours has the section too. */
const SHARED_SECTIONS = ['utilityService', 'registration', 'predefinedWatchlistsConfig'] as const;

/** Our configuration with the connection settings of the server's copy; a section that it lacks stays ours. */
export function withConnectionSettings(base: AppConfig, server: AppConfig): AppConfig {
  const taken: Record<string, unknown> = {};
  for (const section of ['connectionConfig', 'institutionParams'] as const) {
    if (server[section]) taken[section] = server[section];
  }
  for (const section of SHARED_SECTIONS) {
    if (server[section] && base[section]) taken[section] = server[section];
  }
  return { ...base, ...taken };
}

/** Null when one of them carries no version. */
export function areVersionsCompatible(base: AppConfig, server: AppConfig): boolean | null {
  const ours = base.buildParams?.compatibleAppVersion;
  const theirs = server.buildParams?.compatibleAppVersion;
  return ours && theirs ? ours === theirs : null;
}
