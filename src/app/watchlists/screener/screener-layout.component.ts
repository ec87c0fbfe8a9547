/*
 * Stacks two named router outlets, of which the second exists only while there is room for it.
 * Without it the criteria take the full height instead of at most 62 percent. Each outlet reports
 * its widget to the base class under its own number, and the outlet names must match those in the
 * routes.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';
import { injectHasRoom } from './has-room';

/** The criteria of the screener above what they have found. */
@Component({
  selector: 'app-layout-screener',
  imports: [RouterOutlet],
  template: `
    <div class="criteria" [class.is-alone]="!hasRoom()">
      <router-outlet name="outlet1" (activate)="onActivate($event, 1)" (deactivate)="onDeactivate(1)" />
    </div>
    @if (hasRoom()) {
      <div class="results">
        <router-outlet name="outlet2" (activate)="onActivate($event, 2)" (deactivate)="onDeactivate(2)" />
      </div>
    }
  `,
  styles: `
    :host,
    div {
      display: flex;
      flex-direction: column;
      min-height: 0;
    }
    :host {
      flex: 1 1 auto;
      height: 100%;
    }
    .criteria {
      flex: 0 1 auto;
      max-height: 62%;
      border-bottom: 1px solid var(--line-1);
    }
    .results,
    .is-alone {
      flex: 1 1 0;
      max-height: none;
      border: 0;
    }
  `,
})
export class ScreenerLayoutComponent extends LayoutBaseComponent {
  /**
   * A function, not a fixed answer: the template asks again at each check.
   */
  protected readonly hasRoom = injectHasRoom();
}
