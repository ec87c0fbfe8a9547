import { readRuleFunction } from './rule-reader';

describe('rule functions', () => {
  it.each([
    ["function(t){ if (t == '1') { return '0'; } return '6'; }", '1', '0'],
    ["function(t){ if (t == '1') { return '0'; } return '6'; }", '2', '6'],
    ["function f(type) { return type === '1' || type === 'P' ? 0 : 6 }", 'P', 0],
    ["function(t){ return t == 2 && t != '3' ? 'a' : t == '3' ? 'b' : 'c' }", '3', 'b'],
    [
      "function(t){ switch (t) { case '1': case '2': return 0; case '3': break; default: return 1; } return 6; }",
      '2',
      0,
    ],
    [
      "function(t){ switch (t) { case '1': case '2': return 0; case '3': break; default: return 1; } return 6; }",
      '3',
      6,
    ],
    ["function(t){ switch (t) { case '1': return 0; default: return 1; } }", 'x', 1],
    ["function(t){ if (t === '1') return 0; else if (t === '2') return 1; }", '3', undefined],
    ['function(t){ // by type\n return t; /* as it is */ }', '5', '5'],
  ])('read %s for "%s"', (text, argument, result) => {
    expect(readRuleFunction(text)?.(argument)).toBe(result);
  });

  it.each([
    'function(t){ return fetch("https://example.com"); }',
    'function(t){ return t.constructor; }',
    'function(t){ return constructor; }',
    'function(t){ t = 1; }',
    "function(t){ return 'a\\x62'; }",
    'function(t){ while (true) {} }',
    'function(t){ return t',
    'function(t){ return t; } alert(1)',
    `function(t){ return ${'('.repeat(5000)}t; }`,
    `function(t){ return '${'/*'.repeat(10_000)}'; }`,
    'function',
    '',
  ])('are not understood in any other form: %.60s', text => {
    expect(readRuleFunction(text)).toBeUndefined();
  });
});
