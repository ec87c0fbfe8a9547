import { Signal, computed } from '@angular/core';
import { DataState, emptyState } from '@app/widget-framework/data-state/data-state';
import { Followed } from '../profile/follow-profile';

/** Of one of the things that came together: companies differ in what is known of them. */
export function stateOfPart(followed: Followed<unknown>, isThere: () => boolean): Signal<DataState> {
  return computed(() => (isThere() ? followed.state() : emptyState(followed.state())));
}
