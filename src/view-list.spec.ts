import english from './assets/localization/en.json';
import { instrumentTypes } from './app/config/instrument-types';
import { viewList } from './app/config/views/view-list';
import { veltaWorkspaceTabItems } from './app/config/views/workspace-tabs';
import { ICON_DRAWINGS } from './app/widget-framework/icon/icon-drawings';

const names: Record<string, string> = english.TRANSLATIONS.EN;
const { customLayouts, workspaceGroups } = veltaWorkspaceTabItems;

describe('tables of views', () => {
  it('name icons that are drawn and texts that exist', () => {
    const entries = [
      ...Object.values(viewList),
      ...customLayouts.map(({ config }) => config),
      ...workspaceGroups.map(({ icon, label }) => ({ icon, tooltip: label })),
    ];
    expect(entries.filter(({ icon }) => !(icon in ICON_DRAWINGS))).toEqual([]);
    expect(entries.filter(({ tooltip }) => !(tooltip in names))).toEqual([]);
    expect(instrumentTypes.filter(({ label }) => !(label in names))).toEqual([]);
  });
});
