/*
 * Offers buttons for spans of time and a menu for the price scale, both acting on the shared
 * ChartArrangement. A time frame is handed straight to the arrangement. The menu is derived from
 * two readings: the scale as it is set, which its actions build upon, and the scale as it is
 * shown, which decides the name on the button and the checked kind. A choice writes a new scale,
 * whereupon the entries are computed again.
 */
import { Component, computed, inject } from '@angular/core';
import { MatMenuTrigger } from '@angular/material/menu';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { TranslationKey } from '@app/core/localization/translations';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { MenuPanelComponent } from '@app/widget-framework/grid/menu/menu-panel.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { ChartArrangement } from '../frame/chart-arrangement';
import { ChartScale, ScaleKind } from '../frame/scales';
import { getTimeFrames } from '../frame/time-frames';

/**
 * The menu reads these parts as check marks and negates them, so a key named in the switches below
 * must hold a boolean.
 */
type ScaleSwitch = Exclude<keyof ChartScale, 'kind'>;

/**
 * Alternatives: choosing one replaces the other. The menu lists them in this order, ahead of the
 * switches.
 */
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
  imports: [IconComponent, MatMenuTrigger, MenuPanelComponent],
  template: `
    <div class="frames" role="group" [attr.aria-label]="texts.TIME_FRAMES">
      @for (frame of frames(); track frame.text) {
        <button type="button" class="command" (click)="arrangement.showFrame(frame)">
          {{ frame.title }}
        </button>
      }
    </div>
    <button
      type="button"
      class="command"
      [attr.aria-label]="texts.CHART_SCALE + ': ' + scaleName()"
      [matMenuTriggerFor]="scaleMenu.menu()"
    >
      {{ scaleName() }}<app-icon name="chevron-down icon--small" />
    </button>
    <app-menu-panel #scaleMenu [entries]="entries()" />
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
  private readonly language = inject(LocalizationService).activeLanguageCode;
  protected readonly frames = computed(() =>
    getTimeFrames(this.texts, this.deviceInformationService.isMobileDevice, this.language),
  );
  /**
   * Names the shown kind, which need not be the one set. A kind absent from the table is called
   * REGULAR.
   */
  protected readonly scaleName = computed(() => {
    const { kind } = this.arrangement.shownScale();
    return this.texts[kinds.find(each => each.kind === kind)?.text ?? 'REGULAR'];
  });
  protected readonly entries = computed((): readonly MenuEntry[] => {
    const scale = this.arrangement.scale();
    const shown = this.arrangement.shownScale().kind;
    // While symbols are compared, the regular scale isn't offered: three of the four kinds remain.
    const offered = kinds.filter(({ kind }) => kind !== 'normal' || !this.arrangement.isComparing());
    // Lays the changed part over the scale read above, so the other settings survive: { kind:
    // 'percentage' } leaves isInverted as it was. A new object is set because a signal notifies
    // nobody when given the same one again.
    const entry = (text: TranslationKey, checked: boolean, part: Partial<ChartScale>): MenuEntry => ({
      name: this.texts[text],
      checked,
      action: () => {
        this.arrangement.scale.set({ ...scale, ...part });
      },
    });
    // A switch carries the opposite of its present value: with isAtLeft false, its entry is
    // unchecked and its action stores true. The kinds instead carry their own name, so choosing
    // the checked one again doesn't turn it off.
    return [
      ...offered.map(({ kind, text }) => entry(text, kind === shown, { kind })),
      ...switches.map(({ name, text }) => ({ ...entry(text, scale[name], { [name]: !scale[name] }), isSwitch: true })),
    ];
  });
}
