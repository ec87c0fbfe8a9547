/*
 * Shows a switch for each way in which the customer can be told of one kind of notification. The
 * route's data names the kind and the ways on offer, and every switch has a preference key of its
 * own. Changes gather in a PreferenceChanges, which also answers whether a switch is on, and keep
 * writes them.
 */
import { Component } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { NotificationKind, NotificationWays, waysAtFirst } from '@protocol/codes/notifications';
import { TranslationKey } from '@app/core/localization/translations';
import { Preferences } from '@app/core/preferences/preferences';
import { PreferenceChanges } from '../frame/preference-changes';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

/** One kind of notification, and the ways in which customers can be told of it. The route brings it. */
export interface NotificationSettings {
  readonly kind: NotificationKind;
  readonly lanKey: TranslationKey;
  /**
   * Says which switches appear, not whether they are on.
   */
  readonly notifyMedia: { readonly appNotify: boolean; readonly email: boolean };
}

interface Way {
  /**
   * Serves twice, as the index into waysAtFirst and as the last part of the preference key, so
   * renaming it would lose what is saved.
   */
  readonly name: keyof NotificationWays;
  readonly label: TranslationKey;
  readonly isOffered: boolean;
}

/** How the customer wants to be told of one kind of event. */
@Component({
  selector: 'app-notification-preferences',
  imports: [MatSlideToggle, PreferenceItemComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts[settingsObj.lanKey]">
      @for (way of ways; track way.name) {
        <mat-slide-toggle
          hideIcon
          class="is-row"
          labelPosition="before"
          [aria-label]="texts[way.label] + ' · ' + texts[settingsObj.lanKey]"
          [checked]="isOn(way)"
          (change)="changes.choose(keyOf(way), $event.checked)"
        >
          {{ texts[way.label] }}
        </mat-slide-toggle>
      }
    </app-preference-item>
  `,
})
export class NotificationPreferencesComponent extends PreferenceItemBase {
  /**
   * Read once from the snapshot, and the cast checks nothing: a route to this component has to
   * supply settingsObj in this shape.
   */
  protected readonly settingsObj = this.route.snapshot.data['settingsObj'] as NotificationSettings;
  protected readonly changes = new PreferenceChanges();
  /**
   * Has to stand below settingsObj, since fields are initialised in the order in which they are
   * written.
   */
  protected readonly ways = waysOf(this.settingsObj);

  override keep(): void {
    this.changes.write();
  }

  protected isOn(way: Way): boolean {
    // The starting value depends on both kind and way, and is handed along for the case that
    // nothing is saved or chosen.
    return this.changes.flag(this.keyOf(way), waysAtFirst[this.settingsObj.kind][way.name]);
  }

  protected keyOf({ name }: Way): string {
    // Kind and way follow the common prefix, as in prefix.kind.email. resetSettings builds the
    // same keys by itself, so a change of this form has to be made there too, or a reset would
    // miss these switches.
    return `${Preferences.NotificationSettings}.${this.settingsObj.kind}.${name}`;
  }
}

function waysOf({ notifyMedia: { appNotify, email } }: NotificationSettings): readonly Way[] {
  const ways: readonly Way[] = [
    { name: 'app', label: 'APP_NOTIFICATION', isOffered: appNotify },
    { name: 'email', label: 'BY_EMAIL', isOffered: email },
  ];
  // A way that isn't offered gets no switch, so nothing can be chosen for it here.
  return ways.filter(({ isOffered }) => isOffered);
}
