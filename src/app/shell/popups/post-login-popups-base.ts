import { Directive } from '@angular/core';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';

/** The base of every frame: what is put before a user who has just logged in. */
@Directive()
export abstract class PostLoginPopupsBase extends BaseWidgetComponent {
  /** Called by the frame once a login, when everything that the popups ask for is there. */
  protected showPostLoginPopups(): void {}
}
