import { VeltaWidget } from '@app/config/views/velta-widgets';
import { WidgetTypes } from '@app/config/views/widget-types';
import { SplitSize } from '@app/constants/layouts';
import { ViewAccess } from '@app/core/navigation/view-access.service';

/** Only who trades there sees option chains. */
export const OPTIONS_EXCHANGE = 'OPRA';

/** The widgets that the user may put into an area of this size. */
export function widgetsFor(
  catalogue: readonly VeltaWidget[],
  viewAccess: Pick<ViewAccess, 'canOpen'>,
  { tradableExchangeList }: { readonly tradableExchangeList: readonly string[] },
  size = SplitSize.Full,
): readonly VeltaWidget[] {
  const hasOptions = tradableExchangeList.includes(OPTIONS_EXCHANGE);
  return catalogue.filter(({ id, fits }) => {
    if (id === WidgetTypes.InitWidget || (id === WidgetTypes.OptionChain && !hasOptions)) return false;
    return viewAccess.canOpen(id) && (!fits || fits.includes(size));
  });
}
