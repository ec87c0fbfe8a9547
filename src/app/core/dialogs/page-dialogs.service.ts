import { Dialog, DialogConfig, DialogRef } from '@angular/cdk/dialog';
import { NoopScrollStrategy } from '@angular/cdk/overlay';
import { ComponentType } from '@angular/cdk/portal';
import { Injectable, Injector, TemplateRef } from '@angular/core';
import { MatDialogContainer } from '@angular/material/dialog';
import { PopupContainerComponent } from './popup-container.component';

/** Opens every dialog of the page. One without a backdrop leaves the page behind it in use. */
@Injectable()
export class PageDialogs extends Dialog {
  /** What dialogs find besides the services of the page, unless they are opened with an injector of their own. */
  contentInjector: Injector | undefined;

  override open<R = unknown, D = unknown, C = unknown>(
    content: ComponentType<C> | TemplateRef<C>,
    config?: DialogConfig<D, DialogRef<R, C>>,
  ): DialogRef<R, C> {
    // The overloads take either kind of content, the last one both; the compiler doesn't find it for a union.
    const injector = config?.injector ?? config?.viewContainerRef?.injector ?? this.contentInjector;
    return super.open(content as ComponentType<C>, besideThePage({ ...config, injector }));
  }
}

function besideThePage<D, R, C>(config: DialogConfig<D, DialogRef<R, C>>): DialogConfig<D, DialogRef<R, C>> {
  const { container, hasBackdrop } = config;
  const isModal = hasBackdrop !== false || typeof container !== 'object' || container.type !== MatDialogContainer;
  if (isModal) return config;
  const { providers } = container;
  return {
    ...config,
    container: { type: PopupContainerComponent, providers },
    scrollStrategy: new NoopScrollStrategy(),
  };
}
