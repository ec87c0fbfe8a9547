import { Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-buttons-section',
  imports: [IconButtonComponent, IconComponent, MatButton, MatButtonToggleModule, SayPipe],
  templateUrl: './buttons-section.component.html',
})
export class ButtonsSectionComponent {
  protected readonly periods = ['1D', '1W', '1M', '1Y', '5Y'];
}
