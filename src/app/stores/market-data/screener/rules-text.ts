import { ScreenerResultField } from '@protocol/codes/research';
import { ListFilterConstant } from '@app/constants/filters';

/** Joins the chosen rules and the industry to the text that the back end evaluates. */
export function rulesText(formulas: readonly string[], industry: string): string {
  const ofIndustry =
    industry === '' || industry === ListFilterConstant.All
      ? []
      : [`${ScreenerResultField.gics} == "${industry.replaceAll('"', '')}"`];
  return [...formulas, ...ofIndustry].map(inBrackets).join(' && ');
}

function inBrackets(rule: string): string {
  return isEnclosed(rule) ? rule : `(${rule})`;
}

/** The first bracket closes at the very end. */
function isEnclosed(rule: string): boolean {
  let depth = 0;
  for (let index = 0; index < rule.length; index++) {
    if (rule[index] === '(') depth++;
    if (rule[index] === ')') depth--;
    if (depth === 0) return index > 0 && index === rule.length - 1;
  }
  return false;
}
