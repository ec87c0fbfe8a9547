import { AppConfig } from './app-config';
import { hostList } from './connection-address';

/** Settings without which nobody can sign in and trade, by their paths. */
export function missingSettings({ buildParams, connectionConfig, institutionParams }: AppConfig): readonly string[] {
  const tradeLines = institutionParams?.tradeRestApiEnabled
    ? (['tradeApi', 'tradePush'] as const)
    : (['trade'] as const);
  const required: Readonly<Record<string, unknown>> = {
    'buildParams.compatibleAppVersion': buildParams?.compatibleAppVersion,
    'buildParams.customisation': buildParams?.customisation,
    ...Object.fromEntries(
      tradeLines.map(line => [`connectionConfig.${line}`, hostList(connectionConfig?.[line]).length]),
    ),
    'institutionParams.institutionId': institutionParams?.institutionId,
    'institutionParams.institutionCode': institutionParams?.institutionCode,
    'institutionParams.passwordHashSalt': institutionParams?.passwordHashSalt,
  };
  return Object.keys(required).filter(path => !required[path]);
}

/** The one among them for whose sake no login ever reaches the trade back end. */
export function loginObstacle(config: AppConfig): string | undefined {
  return missingSettings(config).find(path => /\.(trade|tradeApi|tradePush|passwordHashSalt)$/.test(path));
}
