/*
 * Builds an icon from plain DOM nodes, with the path and classes that parseIcon reads from the
 * names.
 */
import { parseIcon } from './icon-name';

const SVG = 'http://www.w3.org/2000/svg';

/** The same icon as `<app-icon>`, for elements that no template draws. */
export function iconElement(document: Document, names: string): HTMLElement {
  const { path, classes } = parseIcon(names);
  const icon = document.createElement('span');
  icon.className = `icon ${classes}`;
  icon.ariaHidden = 'true';
  // The namespace is needed: createElement would give an unknown HTML element that draws nothing.
  const drawing = document.createElementNS(SVG, 'svg');
  drawing.setAttribute('viewBox', '0 0 24 24');
  const line = document.createElementNS(SVG, 'path');
  line.setAttribute('d', path);
  drawing.append(line);
  icon.append(drawing);
  return icon;
}
