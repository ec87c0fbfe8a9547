import { Component, inject } from '@angular/core';
import { SliderMode } from '@app/constants/controls';
import { LocalizationService } from '@app/core/localization/localization.service';
import { RangeSliderComponent } from '@app/widget-framework/range-slider/range-slider.component';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-ranges-section',
  imports: [RangeSliderComponent, SayPipe],
  templateUrl: './ranges-section.component.html',
  styles: ':host { display: grid; gap: var(--sp-4); align-content: start }',
})
export class RangesSectionComponent {
  protected readonly texts = inject(LocalizationService);
  protected readonly SliderMode = SliderMode;
}
