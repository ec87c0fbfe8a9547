import { NgComponentOutlet } from '@angular/common';
import {
  Component,
  DestroyRef,
  ElementRef,
  Type,
  afterNextRender,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { ConnectionIndicator } from '@app/core/connections/connection-status-monitor.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ViewLoader } from '@app/core/navigation/view-loaders';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { WorkspaceCatalogue } from '../workspace-tabs/workspace-catalogue.service';
import { HeaderActionsComponent } from './header-actions.component';
import { HEADER_PANELS } from './header-panels';
import { LogoComponent } from './logo.component';

/** The top of the workstation: logo, market, accounts, and what belongs to the user rather than to a page. */
@Component({
  selector: 'app-header-bar',
  imports: [DemoMarkComponent, HeaderActionsComponent, IconButtonComponent, LogoComponent, NgComponentOutlet],
  templateUrl: './header-bar.component.html',
  host: { '(keydown.escape)': 'isUnfolded.set(false)' },
})
export class HeaderBarComponent {
  readonly connection = input<ConnectionIndicator>();
  /** The panels need what the frame waits for. */
  readonly isReady = input(false);

  private readonly catalogue = inject(WorkspaceCatalogue);
  private readonly notificationService = inject(NotificationService);
  protected readonly texts = injectTexts();

  protected readonly marketPanel = signal<Type<unknown> | null>(null);
  protected readonly accountPanel = signal<Type<unknown> | null>(null);

  private readonly parts = viewChild.required<ElementRef<HTMLElement>>('parts');
  /** A part of the market panel has no room. */
  protected readonly isFolding = signal(false);
  protected readonly isUnfolded = signal(false);

  constructor() {
    const { market, account } = inject(HEADER_PANELS);
    void this.load(market).then(panel => {
      this.marketPanel.set(panel);
    });
    void this.load(account).then(panel => {
      this.accountPanel.set(panel);
    });
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      if (!('ResizeObserver' in globalThis)) return; // tests without a laid-out page
      const parts = this.parts().nativeElement;
      const observer = new ResizeObserver(() => {
        if (!this.isUnfolded()) this.isFolding.set(this.isBelowHeader(parts));
      });
      observer.observe(parts);
      destroyRef.onDestroy(() => {
        observer.disconnect();
      });
    });
  }

  protected get hasAlerts(): boolean {
    return this.catalogue.find('alerts') !== undefined;
  }

  protected openAlerts(): void {
    this.notificationService.notify(NotificationTypes.FaceliftNewWidgetNavigation, { id: 'alerts' });
  }

  /** The keyboard reaches what is folded away, too. */
  protected showFolded({ target }: FocusEvent): void {
    if (target instanceof Element && this.isBelowHeader(target)) this.isUnfolded.set(true);
  }

  protected foldAfter({ currentTarget, relatedTarget }: FocusEvent): void {
    const stays =
      currentTarget instanceof Node && relatedTarget instanceof Node && currentTarget.contains(relatedTarget);
    if (!stays) this.isUnfolded.set(false);
  }

  private isBelowHeader(element: Element): boolean {
    const header = element.closest('header');
    return !!header && element.getBoundingClientRect().bottom > header.getBoundingClientRect().bottom + 1;
  }

  private async load(loader: ViewLoader | undefined): Promise<Type<unknown> | null> {
    return (await loader?.()) ?? null;
  }
}
