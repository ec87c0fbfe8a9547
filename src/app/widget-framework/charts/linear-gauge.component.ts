import { Component, input } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { MenuEntry } from '../grid/grid-owner';
import { MenuPanelComponent } from '../grid/menu/menu-panel.component';

/** Something that has its place on a scale. */
export interface GaugeMarker {
  /** From the left edge, in per cent. */
  readonly value: number;
  /** Address of its picture. */
  readonly url: string;
  /** It stands below the scale, not above it. */
  readonly isBelow?: boolean;
  readonly name: string;
  /** What can be done with it. */
  readonly menu: readonly MenuEntry[];
}

/** A scale of two colours with markers on it, each of which opens a menu. */
@Component({
  selector: 'app-linear-gauge',
  imports: [MatMenuModule, MenuPanelComponent],
  template: `
    <i class="part" [style.width.%]="leftVal()" [style.background]="leftColor()"></i>
    <i class="part grow" [style.background]="rightColor()"></i>
    @for (marker of optionList(); track $index) {
      <app-menu-panel #panel [entries]="marker.menu" />
      <button
        type="button"
        [class.is-below]="marker.isBelow"
        [style.left.%]="marker.value"
        [attr.aria-label]="marker.name"
        [title]="marker.name"
        [matMenuTriggerFor]="panel.menu()"
      >
        <img [src]="marker.url" alt="" />
      </button>
    }
  `,
  styleUrl: './linear-gauge.component.scss',
})
export class LinearGaugeComponent {
  readonly optionList = input.required<readonly GaugeMarker[]>();
  /** Size of the left part in per cent. */
  readonly leftVal = input.required<number>();
  readonly leftColor = input.required<string>();
  readonly rightColor = input.required<string>();
}
