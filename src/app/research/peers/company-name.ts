import { Signal, computed } from '@angular/core';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';

/** What the company behind the widget's symbol is called. To be called in a field initialiser. */
export function followCompanyName(): Signal<string> {
  const stock = followSymbol({ feeds: () => [] });
  return computed(() => {
    const { shortDesc = '', symbolCode = '' } = stock()?.live() ?? {};
    return isKnownText(shortDesc) ? shortDesc : symbolCode;
  });
}
