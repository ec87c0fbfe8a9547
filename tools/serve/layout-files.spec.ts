/*
 * Checks that both layout files hold a layout for every predefined workspace tab; a failure lists
 * the ids that are absent.
 */
import defaultLayout from '../../shared-remote-resources/velta-layout-config/default-layout-config.json' with { type: 'json' };
import shippedLayout from '../../shared-remote-resources/velta-layout-config/qvd-layout-config.json' with { type: 'json' };
import { veltaWorkspaceTabItems } from '../../src/app/config/views/workspace-tabs';

it.each(Object.entries({ defaultLayout, shippedLayout }))('the %s offers every tab', (_name, { workSpaces }) => {
  const offered = new Set(Object.values(workSpaces).map(({ layout }) => layout));
  // A Set compares without converting, hence the ids as strings.
  const ids = veltaWorkspaceTabItems.predefined.map(({ id }) => String(id));
  expect(ids.filter(id => !offered.has(id))).toEqual([]);
});
