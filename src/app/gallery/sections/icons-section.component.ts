import { Component } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { ICON_DRAWINGS } from '@app/widget-framework/icon/icon-drawings';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-icons-section',
  imports: [IconComponent, MatTooltip, SayPipe],
  template: `
    <h2>{{ 'Icons' | say: 'الأيقونات' }}</h2>
    <div class="gallery__line" style="gap: 12px">
      @for (name of names; track name) {
        <app-icon [name]="name + ' icon--large'" [matTooltip]="name" />
      }
    </div>
  `,
})
export class IconsSectionComponent {
  protected readonly names = Object.keys(ICON_DRAWINGS);
}
