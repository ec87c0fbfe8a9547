/*
 * Checks how contentOf merges a saved workspace with the arrangement of the institution, area by
 * area for the widgets but as a whole for the links.
 */
import { WidgetTypes } from '@app/config/views/widget-types';
import { LayoutId, LinkColour } from '@app/constants/layouts';
import { contentOf } from './starting-content';
import { LinkedWidgets, areaWith } from './workspace-config';

const { OrderList, WatchList } = WidgetTypes;
const delivered: LinkedWidgets = { [LinkColour.Yellow]: ['watchList~widget1', 'orderList~widget2'] };
/**
 * The second area is arranged here and missing from the saved workspace, so it shows which source
 * fills a gap.
 */
const given = {
  widgetsInEachWorkSpace: { workspaceDefault: { layout: LayoutId.LayoutTwo, linkedWidgets: delivered } },
  componentsInEachWidget: { 'workspaceDefault|widget2': { 1: { widgetId: OrderList, active: 1 } } },
};

describe('contentOf', () => {
  // No colours at all means never linked, so the delivered links apply. A colour with an empty
  // list is a choice of the user and must survive.
  it.each<[string, LinkedWidgets, LinkedWidgets]>([
    ['as delivered when it was saved without any', {}, delivered],
    [
      'as the user has set them',
      { [LinkColour.Cyan]: ['watchList~widget1'] },
      { [LinkColour.Cyan]: ['watchList~widget1'] },
    ],
    ['off when the user has taken them off', { [LinkColour.Yellow]: [] }, { [LinkColour.Yellow]: [] }],
  ])('links the areas of a saved workspace %s', (_name, linkedWidgets, expected) => {
    // Its own widgets are empty, which sends contentOf to the saved workspaces.
    const workspace = { id: 'workspaceDefault', isPredefinedWS: true, config: {}, widgets: {}, linkedWidgets: {} };
    const saved = { workspaceDefault: { widgets: { widget1: areaWith([WatchList]) }, linkedWidgets } };
    const content = contentOf(workspace, saved, given);
    expect(content.linkedWidgets).toEqual(expected);
    expect(content.widgets).toEqual({ widget1: areaWith([WatchList]), widget2: areaWith([OrderList]) });
  });
});
