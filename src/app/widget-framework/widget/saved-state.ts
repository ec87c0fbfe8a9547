import { inject } from '@angular/core';
import { UserState } from '@auth/user-state';
import { WidgetStates } from './widget-states.service';

/** What the user has set in a widget. To be made while the widget is built: when it saves, he may have signed out. */
export class SavedState {
  readonly #states = inject(WidgetStates);
  readonly #owner = UserState.getInstance().getDeviceOwner();

  save(key: string, values: unknown): void {
    this.#states.save(this.#owner, key, values);
  }

  async load<State>(key: string, defaults?: State): Promise<State | undefined> {
    return ((await this.#states.load(this.#owner, key)) ?? defaults) as State | undefined;
  }
}
