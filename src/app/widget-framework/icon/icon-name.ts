import { signal } from '@angular/core';
import { FIRST_DRAWINGS } from './first-drawings';
import type { ICON_DRAWINGS } from './icon-drawings';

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

const drawings = signal<Readonly<Record<string, string>>>(FIRST_DRAWINGS);
let loading: Promise<void> | undefined;

/** Those that the login page does without. */
export function loadDrawings(): Promise<void> {
  return (loading ??= import('./icon-drawings').then(file => {
    drawings.set(file.ICON_DRAWINGS);
  }));
}

export interface ParsedIcon {
  /** The data of the icon's path; empty when no word names an icon. */
  readonly path: string;
  /** Further words, which style the icon, with those that belong to the drawing. */
  readonly classes: string;
}

/**
 * Reads a class text such as `fa fa-trash red-text`: the first known name is the icon, the rest stay classes. Whoever
 * reads it reactively reads it again once all drawings are there.
 */
export function parseIcon(text: string | undefined): ParsedIcon {
  const words = (text ?? '').split(/\s+/).filter(word => word !== '');
  const known = drawings();
  const name = words.find(word => Object.hasOwn(known, word));
  if (name === undefined) {
    if (words.length > 0) void loadDrawings();
    return { path: '', classes: words.join(' ') };
  }

  const classes = words.filter(word => word !== name);
  if (MIRRORED.has(name)) classes.push('icon--turns');
  if (SOLID.has(name)) classes.push('icon--solid');
  return { path: known[name] ?? '', classes: classes.join(' ') };
}
