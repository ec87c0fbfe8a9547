import { LayoutId, SplitSize } from '@app/constants/layouts';
import { AREAS } from './workspace-config';

const { Full, TwoThird, Half, OneThird } = SplitSize;

/** The share of the width that each area takes, in their order. */
const arrangements: Readonly<Partial<Record<LayoutId, readonly SplitSize[]>>> = {
  [LayoutId.LayoutOne]: [Full],
  [LayoutId.LayoutTwo]: [Half, Half],
  [LayoutId.LayoutThree]: [TwoThird, OneThird],
  [LayoutId.LayoutFour]: [OneThird, TwoThird],
  [LayoutId.LayoutFive]: [Full, Full],
  [LayoutId.LayoutSix]: [TwoThird, OneThird, OneThird],
  [LayoutId.LayoutSeven]: [OneThird, OneThird, OneThird],
  [LayoutId.LayoutEight]: [Full, Half, Half],
  [LayoutId.LayoutNine]: [Half, Half, Half, Half],
  [LayoutId.LayoutTen]: [TwoThird, OneThird, OneThird, OneThird, OneThird],
  [LayoutId.LayoutEleven]: [OneThird, OneThird, OneThird, OneThird, OneThird, OneThird],
};

export type OutletSizes = Readonly<Partial<Record<string, SplitSize>>>;

/** The areas of an arrangement with their sizes. */
export function outletSizesOf(layout: LayoutId): OutletSizes {
  const sizes = arrangements[layout] ?? [Full];
  return Object.fromEntries(AREAS.slice(0, sizes.length).map((outlet, index) => [outlet, sizes[index]]));
}

/** The arrangement that the identifier of a workspace of the user's own begins with. */
export function layoutIdOf(workspaceId: string): LayoutId {
  const [name] = workspaceId.split('~');
  return Object.values(LayoutId).find(id => id === name) ?? LayoutId.LayoutOne;
}
