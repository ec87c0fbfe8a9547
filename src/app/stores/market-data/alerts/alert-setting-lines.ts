import { Translations } from '@app/core/localization/translations';
import { AlertCriterion, NamedCode, TickGroup, categoryList, criterionOf, levelTimings } from './alert-criteria';
import { AlertEntity } from './alert-entity';
import { settingsOf } from './alert-settings';

type Settings = Readonly<Record<string, unknown>>;

/** What the customer has set an alert to, in the words of its form: "Tell me about: Dividends". Not for price alerts. */
export function settingLines(language: Translations, alert: AlertEntity): readonly string[] {
  const settings: Settings = settingsOf(alert);
  const nameIn = (codes: readonly NamedCode[], code: unknown) => {
    const lanKey = codes.find(({ id }) => id === String(code))?.lanKey;
    return lanKey && language[lanKey];
  };
  const category = nameIn(categoryList, settings['selectedCategory']);
  const timing = nameIn(levelTimings, settings['earlyTiming']);
  return [
    ...(category ? [`${language.ALERT_CATEGORY}: ${category}`] : []),
    ...(timing ? [`${language.ALERT_TIMING} ${timing}`] : []),
    ...ticked(criterionOf(alert.type), settings).map(({ lanKey, ticks }) => {
      return `${language[lanKey]}: ${ticks.map(tick => language[tick.lanKey]).join(language.LIST_SEPARATOR)}`;
    }),
  ];
}

/** The groups in which something is ticked, with that alone. */
function ticked(criterion: AlertCriterion | undefined, settings: Settings): readonly TickGroup[] {
  const groups = criterion?.tickGroups ?? [];
  const chosen = groups.map(group => ({
    ...group,
    ticks: group.ticks.filter(({ id }) => String(settings[id]) === 'true'),
  }));
  return chosen.filter(({ ticks }) => ticks.length > 0);
}
