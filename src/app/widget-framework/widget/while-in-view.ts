import { ApplicationRef, DestroyRef, effect, inject } from '@angular/core';
import { HostWidgetDirective } from './host-widget.directive';

type Effect = Parameters<typeof effect>[0];

/**
 * An effect that runs while the widget around is in view; what it gives to `release` ends when the widget leaves view.
 * To be called in an injection context. Effects of a component rest, with all they hold, while its page is kept in the
 * background: this one belongs to the application.
 */
export function whileInView(run: Effect): void {
  const host = inject(HostWidgetDirective, { optional: true });
  const running = effect(
    release => {
      if (host?.isInView() ?? true) run(release);
    },
    { injector: inject(ApplicationRef).injector, manualCleanup: true },
  );
  inject(DestroyRef).onDestroy(() => {
    running.destroy();
  });
}
