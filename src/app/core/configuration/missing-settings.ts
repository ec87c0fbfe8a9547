import { AppConfig } from './app-config';
import { hostList } from './connection-address';

const SALT = /^[A-Z]{8}$/;

const isText = (value: unknown) => typeof value === 'string' && value !== '';

/** Settings without which nobody can sign in and trade, by their paths; one of another kind counts as missing. */
export function missingSettings({ buildParams, connectionConfig, institutionParams }: AppConfig): readonly string[] {
  const tradeLine = institutionParams?.tradeRestApiEnabled ? 'tradeApi' : 'trade';
  const required: Readonly<Record<string, boolean>> = {
    'buildParams.compatibleAppVersion': isText(buildParams?.compatibleAppVersion),
    'buildParams.customisation': isText(buildParams?.customisation),
    [`connectionConfig.${tradeLine}`]: hostList(connectionConfig?.[tradeLine]).some(isText),
    'institutionParams.institutionId': isText(institutionParams?.institutionId),
    'institutionParams.institutionCode': isText(institutionParams?.institutionCode),
    'institutionParams.passwordHashSalt': SALT.test(String(institutionParams?.passwordHashSalt)),
  };
  return Object.keys(required).filter(path => !required[path]);
}
