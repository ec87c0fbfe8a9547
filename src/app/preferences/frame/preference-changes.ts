import { inject, signal } from '@angular/core';
import { PreferenceService } from '@app/core/preferences/preference.service';

type Value = string | number | boolean | null;

/** What a form changes among the preferences: it shows at once, and is written when the customer saves, nothing else. */
export class PreferenceChanges {
  private readonly preferenceService = inject(PreferenceService);
  private readonly values = signal<Readonly<Record<string, Value>>>({});

  /** `fallback` is what holds as long as nothing was ever chosen. */
  text(key: string, fallback = ''): string {
    const changed = this.values()[key];
    const text = changed === undefined ? this.preferenceService.getPrefAsString(key) : String(changed ?? '');
    return text || fallback;
  }

  /** Undefined when there is none, and not a number for what is none. */
  number(key: string): number | undefined {
    const text = this.text(key);
    return text ? Number(text) : undefined;
  }

  flag(key: string, fallback = false): boolean {
    return this.text(key, String(fallback)) === 'true';
  }

  /** Null takes a choice back. */
  choose(key: string, value: Value): void {
    this.values.update(values => ({ ...values, [key]: value }));
  }

  write(): void {
    for (const [key, value] of Object.entries(this.values())) {
      this.preferenceService.setPropertyNote(key, this.preferenceService.prefObj, value);
    }
    this.values.set({});
  }
}
