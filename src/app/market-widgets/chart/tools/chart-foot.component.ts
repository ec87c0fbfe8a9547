import { Component, computed, inject } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { ChartArrangement } from '../frame/chart-arrangement';
import { ChartScale, ScaleKind } from '../frame/scales';
import { getTimeFrames } from '../frame/time-frames';

type ScaleSwitch = Exclude<keyof ChartScale, 'kind'>;

const kinds: readonly { readonly kind: ScaleKind; readonly text: TranslationKey }[] = [
  { kind: 'normal', text: 'REGULAR' },
  { kind: 'percentage', text: 'PERCENT' },
  { kind: 'indexed', text: 'INDEXED_TO_HUNDRED' },
  { kind: 'logarithm', text: 'LOGARITHMIC' },
];
const switches: readonly { readonly name: ScaleSwitch; readonly text: TranslationKey }[] = [
  { name: 'isInverted', text: 'INVERT_SCALE' },
  { name: 'isPriceOnly', text: 'SCALE_PRICE_CHART_ONLY' },
  { name: 'isAtLeft', text: 'MOVE_SCALE_LEFT' },
];

/** How much time is in sight, and how prices are scaled. */
@Component({
  selector: 'app-chart-foot',
  imports: [IconComponent, MatMenuModule],
  template: `
    <div class="frames" role="group" dir="ltr" [attr.aria-label]="texts.TIME_FRAMES">
      @for (frame of frames(); track frame.text) {
        <button type="button" class="command" (click)="arrangement.showFrame(frame)">{{ frame.title }}</button>
      }
    </div>
    <button
      type="button"
      class="command"
      [attr.aria-label]="texts.CHART_SCALE + ': ' + scaleName()"
      [matMenuTriggerFor]="scaleMenu"
    >
      {{ scaleName() }}<app-icon name="chevron-down icon--small" />
    </button>
    <mat-menu #scaleMenu="matMenu">
      <ng-template matMenuContent>
        @for (each of kinds; track each.kind) {
          @let isChosen = each.kind === arrangement.scale().kind;
          <button
            mat-menu-item
            role="menuitemradio"
            [attr.aria-checked]="isChosen"
            (click)="change({ kind: each.kind })"
          >
            <span class="grow">{{ texts[each.text] }}</span>
            @if (isChosen) {
              <app-icon name="uni-check icon--small" />
            }
          </button>
        }
        <hr />
        @for (each of switches; track each.name) {
          @let isOn = arrangement.scale()[each.name];
          <button mat-menu-item role="menuitemcheckbox" [attr.aria-checked]="isOn" (click)="turn(each.name)">
            <span class="grow">{{ texts[each.text] }}</span>
            @if (isOn) {
              <app-icon name="uni-check icon--small" />
            }
          </button>
        }
      </ng-template>
    </mat-menu>
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
      justify-content: space-between;
      gap: var(--sp-2);
      border-top: 1px solid var(--line-1);
    }
    .frames {
      display: flex;
      min-width: 0;
      overflow: auto hidden;
      scrollbar-width: none;
    }
    .command {
      flex: none;
      height: 24px;
      padding: 0 6px;
      font-size: var(--fs-small);
    }
  `,
})
export class ChartFootComponent {
  private readonly deviceInformationService = inject(DeviceInformationService);
  protected readonly arrangement = inject(ChartArrangement);
  protected readonly texts = injectTexts();
  protected readonly kinds = kinds;
  protected readonly switches = switches;
  protected readonly frames = computed(() => getTimeFrames(this.texts, this.deviceInformationService.isMobileDevice));
  protected readonly scaleName = computed(() => {
    const { kind } = this.arrangement.scale();
    return this.texts[kinds.find(each => each.kind === kind)?.text ?? 'REGULAR'];
  });

  protected change(part: Partial<ChartScale>): void {
    this.arrangement.scale.update(scale => ({ ...scale, ...part }));
  }

  protected turn(name: ScaleSwitch): void {
    this.change({ [name]: !this.arrangement.scale()[name] });
  }
}
