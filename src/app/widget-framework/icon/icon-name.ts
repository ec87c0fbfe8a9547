import { ICON_DRAWINGS } from './icon-drawings';

export type IconName = keyof typeof ICON_DRAWINGS;

/** Directions of reading; every other icon looks alike in both. */
const MIRRORED: ReadonlySet<string> = new Set<IconName>([
  'uni-angle-left',
  'uni-angle-right',
  'uni-arrow-left',
  'log-out',
  'arrow-up-right',
]);

const SOLID: ReadonlySet<string> = new Set<IconName>(['uni-arrow-up-b', 'uni-arrow-down-b']);

export interface ParsedIcon {
  /** The data of the icon's path; empty when no word names an icon. */
  readonly path: string;
  /** Further words, which style the icon, with those that belong to the drawing. */
  readonly classes: string;
}

/** Reads a class text such as `fa fa-trash red-text`: the first known name is the icon, the rest stay classes. */
export function parseIcon(text: string | undefined): ParsedIcon {
  const words = (text ?? '').split(/\s+/).filter(word => word !== '');
  const name = words.find(isIconName);
  if (name === undefined) return { path: '', classes: words.join(' ') };

  const classes = words.filter(word => word !== name);
  if (MIRRORED.has(name)) classes.push('icon--turns');
  if (SOLID.has(name)) classes.push('icon--solid');
  return { path: ICON_DRAWINGS[name], classes: classes.join(' ') };
}

function isIconName(word: string): word is IconName {
  return Object.hasOwn(ICON_DRAWINGS, word);
}
