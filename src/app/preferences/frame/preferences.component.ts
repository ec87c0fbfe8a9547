import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { LayoutBaseComponent } from '@app/widget-framework/layouts/layout-base.component';

/** The area of the settings: their list, or one of their pages. */
@Component({
  selector: 'app-preferences',
  imports: [RouterOutlet],
  template: `
    <router-outlet
      (activate)="onActivate($event)"
      (deactivate)="onDeactivate()"
      (attach)="onAttach($event)"
      (detach)="onDetach($event)"
    />
  `,
  styles: `
    :host {
      display: block;
      padding: var(--gap-card);
      overflow: auto;
    }
  `,
})
export class PreferencesComponent extends LayoutBaseComponent {}
