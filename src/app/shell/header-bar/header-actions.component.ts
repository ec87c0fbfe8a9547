/*
 * Gives the template of the header's end the connection, the commands of the frame, the user's
 * menu and the choices of look. The connection comes in from the parent, while the commands and
 * the menu are services of the injector.
 */
import { Component, inject, input } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { ConnectionIndicator } from '@app/core/connections/connection-status-monitor.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { MenuPanelComponent } from '@app/widget-framework/grid/menu/menu-panel.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { FrameActions } from '../frame/frame-actions.service';
import { LookChoices } from '../frame/look-choices';
import { UserMenu } from '../frame/user-menu.service';
import { ConnectionSignComponent } from './connection-sign.component';

/** The buttons at the end of a header: the connection, and what belongs to the user rather than to a page. */
@Component({
  selector: 'app-header-actions',
  imports: [ConnectionSignComponent, IconButtonComponent, IconComponent, MatMenuModule, MenuPanelComponent],
  templateUrl: './header-actions.component.html',
  styles: `
    /* Beside an open menu on an upright tablet: the preferences have both too. */
    @container (max-width: 600px) {
      .look {
        display: none;
      }
    }
  `,
  host: { class: 'header__actions' },
})
export class HeaderActionsComponent {
  /**
   * Undefined as long as the parent binds nothing, so whatever reads it must bear a missing
   * connection.
   */
  readonly connection = input<ConnectionIndicator>();

  protected readonly actions = inject(FrameActions);
  protected readonly userMenu = inject(UserMenu);
  protected readonly texts = injectTexts();

  /**
   * Made with `new`, so each instance of this component has its own. It has to stay a field
   * initializer or move to the constructor if LookChoices is to use `inject()`, which works only
   * in an injection context.
   */
  protected readonly look = new LookChoices();
}
