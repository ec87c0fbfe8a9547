import html2canvas from 'html2canvas-pro';
import { jsPDF } from 'jspdf';

const POLICY = 'html2canvas-pro';
/** All that the library writes as markup; everything else it copies node by node. */
const EMPTY_PAGE = /^(<!DOCTYPE [^<>]*>)?<html><\/html>$/i;

/** It makes its policy anew for each picture, which the page forbids, unless it finds the former one. */
function keepPolicy(): void {
  const { trustedTypes } = window;
  if (!trustedTypes) return;
  const policy = trustedTypes.createPolicy(POLICY, {
    createHTML: markup => {
      if (!EMPTY_PAGE.test(markup)) throw new TypeError('Only an empty page is written here');
      return markup;
    },
  });
  Object.assign(trustedTypes, { getPolicy: (name: string) => (name === POLICY ? policy : null) });
}

keepPolicy();

export { html2canvas, jsPDF };
