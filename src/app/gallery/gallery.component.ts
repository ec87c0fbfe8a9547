import { Directionality } from '@angular/cdk/bidi';
import { Component, DOCUMENT, ViewEncapsulation, computed, effect, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { LocalizationService } from '@app/core/localization/localization.service';
import { controlLook } from '@app/shell/look/control-look';
import { QuoteCellsSectionComponent } from './cells/quote-cells-section.component';
import { RangesSectionComponent } from './cells/ranges-section.component';
import { RecordCellsSectionComponent } from './cells/record-cells-section.component';
import { ButtonsSectionComponent } from './sections/buttons-section.component';
import { ChartsSectionComponent } from './sections/charts-section.component';
import { ChipsSectionComponent } from './sections/chips-section.component';
import { ColumnSettingsSectionComponent } from './sections/column-settings-section.component';
import { FieldsSectionComponent } from './sections/fields-section.component';
import { FloatingSectionComponent } from './sections/floating-section.component';
import { GridGroupsSectionComponent } from './sections/grid-groups-section.component';
import { GridStatesSectionComponent } from './sections/grid-states-section.component';
import { GridLiveSectionComponent } from './sections/grid-live-section.component';
import { GridSearchSectionComponent } from './sections/grid-search-section.component';
import { GridSectionComponent } from './sections/grid-section.component';
import { IconsSectionComponent } from './sections/icons-section.component';
import { PageSectionComponent } from './sections/page-section.component';
import { SmallScreensSectionComponent } from './sections/small-screens-section.component';
import { StatesSectionComponent } from './sections/states-section.component';
import { StepsSectionComponent } from './sections/steps-section.component';
import { TableSectionComponent } from './sections/table-section.component';
import { TabsSectionComponent } from './sections/tabs-section.component';
import { TextSectionComponent } from './sections/text-section.component';
import { TourSectionComponent } from './sections/tour-section.component';
import { WidgetsSectionComponent } from './sections/widgets-section.component';

/** Every control of the interface on one page, to be tried in each theme and direction before a screen uses it. */
@Component({
  selector: 'app-gallery',
  imports: [
    RouterLink,
    ButtonsSectionComponent,
    ChartsSectionComponent,
    ChipsSectionComponent,
    ColumnSettingsSectionComponent,
    FieldsSectionComponent,
    FloatingSectionComponent,
    GridGroupsSectionComponent,
    GridStatesSectionComponent,
    GridLiveSectionComponent,
    GridSearchSectionComponent,
    GridSectionComponent,
    IconsSectionComponent,
    PageSectionComponent,
    QuoteCellsSectionComponent,
    RangesSectionComponent,
    RecordCellsSectionComponent,
    SmallScreensSectionComponent,
    StatesSectionComponent,
    StepsSectionComponent,
    TableSectionComponent,
    TabsSectionComponent,
    TextSectionComponent,
    TourSectionComponent,
    WidgetsSectionComponent,
  ],
  templateUrl: './gallery.component.html',
  styleUrl: './gallery.component.scss',
  encapsulation: ViewEncapsulation.None,
  providers: [controlLook],
})
export class GalleryComponent {
  private readonly root = inject(DOCUMENT).documentElement;
  private readonly directionality = inject(Directionality);
  private readonly localizationService = inject(LocalizationService);

  /** From the address: `?theme=LIGHT&dir=rtl`. */
  private readonly address = toSignal(inject(ActivatedRoute).queryParamMap, { requireSync: true });
  readonly theme = computed(() => this.address().get('theme') ?? 'DARK');
  readonly dir = computed(() => (this.address().get('dir') === 'rtl' ? 'rtl' : 'ltr'));

  protected readonly themes = ['DARK', 'LIGHT', 'LADY'];
  protected readonly directions = ['ltr', 'rtl'];

  constructor() {
    effect(() => {
      this.root.className = `theme-${this.theme().toLowerCase()}`;
      this.root.dir = this.dir();
      this.root.lang = this.dir() === 'rtl' ? 'ar' : 'en';
      this.directionality.valueSignal.set(this.dir());
      this.localizationService.activeLanguageCode = this.dir() === 'rtl' ? 'AR' : 'EN';
    });
  }
}
