type Comparison = (one: number, other: number) => boolean;

const comparisons: Readonly<Record<string, Comparison>> = {
  '>': (one, other) => one > other,
  '>=': (one, other) => one >= other,
  '<': (one, other) => one < other,
  '<=': (one, other) => one <= other,
  '==': (one, other) => one === other,
  '!=': (one, other) => one !== other,
};

const ORDER_VALUE = String.raw`\(price \* quantity\)`;
const OPERAND = String.raw`(${ORDER_VALUE}|\d+(?:\.\d+)?)`;
const CONDITION = new RegExp(String.raw`^(?:return\s+)?${OPERAND}\s*(>=|<=|==|!=|>|<)\s*${OPERAND}\s*;?$`);

/**
 * Whether an order of this value may show the market a part of its quantity. The rule is the text of a function that
 * compares "(price * quantity)" with a number. It is read, never run; one of any other form allows nothing.
 */
export function maySplitQuantity(rule: string | undefined, orderValue: number | undefined): boolean {
  if (!rule?.includes('(price * quantity)') || !orderValue) return false;
  const condition = rule.slice(rule.lastIndexOf('{') + 1, rule.lastIndexOf('}')).trim();
  const [, one = '', operator = '', other = ''] = CONDITION.exec(condition) ?? [];
  const read = (operand: string) => (operand.startsWith('(') ? orderValue : Number(operand));
  return comparisons[operator]?.(read(one), read(other)) ?? false;
}
