import { AppConfig } from '@app/core/configuration/app-config';
import { LoginViewOption } from './login-view-options.service';

export interface LoginPlace {
  readonly language: string;
  /** Name of the help pages that suit the device. */
  readonly help: 'help' | 'help-mob' | 'help-desktop' | 'help-v3';
  /** The language that the page would switch to. */
  readonly otherLanguage: string;
}

/** The contacts and links that the institution has configured, in the order of `LoginViewOptionIndex`. */
export function loginPlatforms(config: AppConfig, place: LoginPlace): readonly LoginViewOption[] {
  const { callCenterPhone = '', callCenterEmail = '' } = config.customisationConfigs ?? {};
  const help = config.help?.[place.help] ?? {};
  return [
    { displayName: 'CALL_CENTRE', link: callCenterPhone, icon: 'phone' },
    { displayName: place.otherLanguage, link: '', icon: 'languages' },
    { displayName: 'SEND_EMAIL', link: callCenterEmail, icon: 'mail' },
    { displayName: 'CONTACT_US', link: config.privacyTermsAndConditionsUrls?.['contactUs'] ?? '', icon: 'inbox' },
    { displayName: 'HELP', link: [help[place.language], help['EN']].find(Boolean) ?? '', icon: 'circle-question-mark' },
  ];
}
