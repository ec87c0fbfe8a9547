/*
 * Places four data state components in one row: awaited, none, a changeable one and silent. Only
 * the third reads a signal; its retry event moves that signal from failed to awaited, while the
 * others keep their fixed input.
 */
import { Component, signal } from '@angular/core';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-states-section',
  imports: [DataStateComponent, SayPipe],
  template: `
    <app-data-state state="awaited" />
    <app-data-state state="none" [message]="'There are no orders today.' | say: 'لا أوامر اليوم.'" />
    <app-data-state [state]="answer()" (retry)="answer.set('awaited')" />
    <app-data-state
      [state]="{ kind: 'silent', reason: 'Nobody has answered in time.' | say: 'لم يرد أحد في الوقت المحدد.' }"
    />
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(4, minmax(0, 1fr));
      gap: var(--gap-area);
      background: var(--surface-0);
    }
    app-data-state {
      height: 216px;
      border-radius: var(--r-2);
      background: var(--surface-1);
      overflow: hidden;
    }
  `,
})
export class StatesSectionComponent {
  /**
   * Starts as failed so that there is something to retry. Nothing sets it back, so after a retry
   * it stays awaited until the component is created again.
   */
  protected readonly answer = signal<DataState>('failed');
}
