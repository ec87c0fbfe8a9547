import { Signal } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { whileInView } from '@app/widget-framework/widget/while-in-view';

/** Nobody tells how a built portfolio gets on: who shows one that is under way asks again. To be called in a constructor. */
export function askWhile(isUnderWay: Signal<boolean>, ask: () => void): void {
  whileInView(onLeave => {
    if (!isUnderWay()) return;
    const timer = setInterval(ask, TimeIntervals.FiveSeconds);
    onLeave(() => {
      clearInterval(timer);
    });
  });
}
