/*
 * Holds the handlers for choices that customers make themselves: language, bracket limits, risk
 * class, consents and notifications. Most are made by setting, which takes one function that reads
 * and checks the request and another that forms the answer. Notifications have a handler of their
 * own, because they go into the back-office file and not into the account settings.
 */
import { ConsentStatus } from '@protocol/codes/accounts';
import { NotificationDeliveryChannel, NotificationPeriod } from '@protocol/codes/corporate-actions';
import { AdminServiceRequestTypes as Type } from '@protocol/trade/message-types';
import type { TradeRecord } from '../../accounts/accounts';
import { Fields } from '../../orders/fields';
import { HandlerGroup, HandlerTable, TradeHandler, WRONG_PARAMETERS } from '../handlers';

/**
 * Compared as written, so 'en' in small letters is refused.
 */
const LANGUAGES: readonly string[] = ['EN', 'AR'];
/** Highest score of the risk questionnaire for each class but the last. */
const riskLimits = [5, 10, 15, 20];

/** What customers decide for themselves. */
export const settingHandlers: HandlerGroup = ({ accounts, backOffice, state }): HandlerTable => {
  /** Saves what `read` makes of the request; nothing means that it can't be used. */
  const setting =
    (read: (fields: Fields) => TradeRecord | undefined, answer: (saved: TradeRecord) => TradeRecord): TradeHandler =>
    ({ userId }, data) => {
      const changes = read(new Fields(data));
      // Refused before anything is stored, so a bad request leaves the settings untouched.
      if (!changes) return WRONG_PARAMETERS;
      accounts.changeSettings(userId, changes);
      state.changed();
      // The answer is formed from the changes just made, not from the full settings.
      return { data: answer(changes) };
    };
  const done = (): TradeRecord => ({ status: 1 });

  return {
    [Type.CustomerPreferredLanUpdate]: setting(fields => {
      const languagePreference = fields.text('languagePreference');
      // Left out altogether when the request doesn't name it, so that no empty flag is saved.
      const contentDisplayFlag = fields.has('contentDisplayFlag')
        ? { contentDisplayFlag: fields.text('contentDisplayFlag') }
        : {};
      return LANGUAGES.includes(languagePreference) ? { languagePreference, ...contentDisplayFlag } : undefined;
    }, done),
    [Type.BracketOrderConfig]: setting(fields => {
      const [takeProfitLimit, stopLossLimit] = [fields.number('takeProfitLimit'), fields.number('stopLossLimit')];
      // Both ends are allowed, so 0 and 100 pass. NaN fails both comparisons and is refused.
      const arePercentages = [takeProfitLimit, stopLossLimit].every(limit => limit >= 0 && limit <= 100);
      const agreedToStopLossTakeProfit = Number(fields.flag('agreedToStopLossTakeProfit'));
      return arePercentages ? { takeProfitLimit, stopLossLimit, agreedToStopLossTakeProfit } : undefined;
    }, done),
    [Type.StoreRiskClassUpdate]: setting(
      fields => {
        const score = fields.number('riskScore');
        // Finds the first limit that the score doesn't exceed; the class is its position plus one.
        // A score of 5 gives class 1, 6 gives class 2 and 20 gives class 4. At 21 no limit fits,
        // findIndex returns -1, and the class is 5, one more than there are limits.
        const limit = riskLimits.findIndex(highest => score <= highest);
        return { corvaneStoreRiskCategory: limit < 0 ? riskLimits.length + 1 : limit + 1 };
      },
      saved => saved,
    ),
    [Type.FractionalTradingAgreement]: setting(
      fields => consent(fields, 'fractionalAgreementStatus'),
      saved => saved,
    ),
    [Type.DisclaimerVisibilityUpdate]: setting(fields => consent(fields, 'disclaimerVisibilityStatus'), done),
    [Type.SaveCANotificationConfiguration]: ({ userId }, data) => {
      const schedules = codesIn(data['notificationScheduleList'], NotificationPeriod);
      const channels = codesIn(data['notificationChannelsList'], NotificationDeliveryChannel);
      // Both lists are checked before either is stored, so one bad code in the channels also keeps
      // the schedules as they were.
      if (!schedules || !channels) return { ...WRONG_PARAMETERS, data: { notificationConfigResponseStatus: 0 } };
      const file = backOffice.files.of(userId);
      file.notificationSchedules = schedules;
      file.notificationChannels = channels;
      state.changed();
      return { data: { notificationConfigResponseStatus: 1 } };
    },
  };
};

/**
 * Gives the change under the name of the field it was read from, or nothing if the number isn't a
 * key of ConsentStatus; setting turns nothing into a refusal.
 */
function consent(fields: Fields, name: string): TradeRecord | undefined {
  const status = fields.number(name);
  return status in ConsentStatus ? { [name]: status } : undefined;
}

/** The codes of a list, when all of them belong to the enumeration. */
function codesIn(list: unknown, codes: object): readonly number[] | undefined {
  // Texts such as "2" are converted, so they count like the number 2. Anything but an array gives
  // undefined.
  const numbers = Array.isArray(list) ? list.map(Number) : undefined;
  // An empty list passes, as every holds for no elements, and so stores an empty choice.
  return numbers?.every(number => number in codes) ? numbers : undefined;
}
