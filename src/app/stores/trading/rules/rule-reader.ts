import { RuleToken, ruleTokens } from './rule-tokens';

/** Rules in use are a few lines long and three levels deep; a text far beyond that was made to harm. */
const MAX_LENGTH = 10_000;
const MAX_DEPTH = 50;

type Expression = (argument: unknown) => unknown;

/** Ends the statements around it: with the value of the rule, or only the switch that it stands in. */
type Stop = { readonly value: unknown } | 'break';
type Statement = (argument: unknown) => Stop | undefined;

const comparisons: Readonly<Record<string, (one: unknown, other: unknown) => boolean>> = {
  '==': (one, other) => String(one) === String(other), // codes come as text or as number
  '===': Object.is,
  '!=': (one, other) => String(one) !== String(other),
  '!==': (one, other) => !Object.is(one, other),
};

const constants: Readonly<Record<string, unknown>> = { true: true, false: false, null: null, undefined };

/**
 * Reads the function of one parameter that an institution stores as a rule: `if`, `switch`, `return`, conditions and
 * literals. It becomes a tree of our own functions; no text is ever run as a program. Undefined when it has any other
 * form.
 */
export function readRuleFunction(text: string): ((argument: unknown) => unknown) | undefined {
  return text.length > MAX_LENGTH ? undefined : new RuleReader(ruleTokens(text)).readFunction();
}

class RuleReader {
  private position = 0;
  private depth = 0;
  private parameter = '';
  private isBroken = false;

  constructor(private readonly tokens: readonly RuleToken[]) {}

  readFunction(): ((argument: unknown) => unknown) | undefined {
    this.expect('function');
    if (this.next?.kind === 'name') this.position++;
    this.expect('(');
    this.parameter = this.take('name');
    this.expect(')');
    const body = this.block();
    this.skipSemicolons();
    if (this.next) this.fail();
    if (this.isBroken) return undefined;
    return argument => {
      const stop = body(argument);
      return typeof stop === 'object' ? stop.value : undefined;
    };
  }

  private block(): Statement {
    this.expect('{');
    const statements: Statement[] = [];
    while (this.next && !this.accept('}')) statements.push(this.nested(() => this.statement()));
    return sequence(statements);
  }

  private statement(): Statement {
    if (this.isNext('{')) return this.block();
    if (this.accept('if')) return this.condition();
    if (this.accept('switch')) return this.choice();
    if (this.accept('return')) return this.result();
    if (this.accept('break')) {
      this.skipSemicolons();
      return () => 'break';
    }
    this.expect(';');
    return () => undefined;
  }

  private condition(): Statement {
    const isMet = this.inParentheses();
    const then = this.nested(() => this.statement());
    const otherwise = this.accept('else') ? this.nested(() => this.statement()) : undefined;
    return argument => (isMet(argument) ? then(argument) : otherwise?.(argument));
  }

  private choice(): Statement {
    const subject = this.inParentheses();
    const { cases, statements } = this.cases();
    return argument => {
      const wanted = subject(argument);
      const chosen =
        cases.find(({ value }) => value && Object.is(value(argument), wanted)) ?? cases.find(({ value }) => !value);
      const stop = chosen && sequence(statements.slice(chosen.first))(argument);
      return stop === 'break' ? undefined : stop;
    };
  }

  /** A case runs on into the ones below it until a `break`, so the statements stand in one list. */
  private cases() {
    const cases: { readonly value: Expression | undefined; readonly first: number }[] = [];
    const statements: Statement[] = [];
    this.expect('{');
    while (this.next && !this.accept('}')) {
      const isCase = this.accept('case');
      if (isCase || this.accept('default')) {
        cases.push({ value: isCase ? this.expression() : undefined, first: statements.length });
        this.expect(':');
      } else {
        statements.push(this.nested(() => this.statement()));
      }
    }
    return { cases, statements };
  }

  private result(): Statement {
    const value = this.isNext(';') ? () => undefined : this.expression();
    if (!this.isNext('}')) this.expect(';');
    return argument => ({ value: value(argument) });
  }

  private inParentheses(): Expression {
    this.expect('(');
    const expression = this.expression();
    this.expect(')');
    return expression;
  }

  private expression(): Expression {
    return this.nested(() => {
      const condition = this.either();
      if (!this.accept('?')) return condition;
      const then = this.expression();
      this.expect(':');
      const otherwise = this.expression();
      return argument => (condition(argument) ? then(argument) : otherwise(argument));
    });
  }

  private either(): Expression {
    let left = this.both();
    while (this.accept('||')) {
      const [one, other] = [left, this.both()];
      left = argument => {
        const value = one(argument);
        if (value) return value;
        return other(argument);
      };
    }
    return left;
  }

  private both(): Expression {
    let left = this.comparison();
    while (this.accept('&&')) {
      const [one, other] = [left, this.comparison()];
      left = argument => one(argument) && other(argument);
    }
    return left;
  }

  private comparison(): Expression {
    const left = this.operand();
    const compare = this.next?.kind === 'sign' ? comparisons[this.next.value] : undefined;
    if (!compare) return left;
    this.position++;
    const right = this.operand();
    return argument => compare(left(argument), right(argument));
  }

  private operand(): Expression {
    const token = this.next;
    if (token?.kind === 'sign') return this.inParentheses();
    this.position++;
    if (token?.kind === 'text') return () => token.value;
    if (token?.kind === 'number') return () => Number(token.value);
    if (token?.kind === 'name' && token.value === this.parameter) return argument => argument;
    if (token?.kind === 'name' && Object.hasOwn(constants, token.value)) return () => constants[token.value];
    return this.fail();
  }

  private get next(): RuleToken | undefined {
    return this.tokens[this.position];
  }

  private isNext(word: string): boolean {
    const { next } = this;
    return next?.value === word && (next.kind === 'name' || next.kind === 'sign');
  }

  private accept(word: string): boolean {
    const isFound = this.isNext(word);
    if (isFound) this.position++;
    return isFound;
  }

  private expect(word: string): void {
    if (!this.accept(word)) this.fail();
  }

  private take(kind: RuleToken['kind']): string {
    const { next } = this;
    if (next?.kind !== kind) this.fail();
    this.position++;
    return next?.value ?? '';
  }

  private skipSemicolons(): void {
    while (this.accept(';'));
  }

  private nested<T>(read: () => T): T {
    this.depth++;
    if (this.depth > MAX_DEPTH) this.fail();
    const result = read();
    this.depth--;
    return result;
  }

  /** Goes to the end of the text, where every loop and every level finds nothing more to read. */
  private fail(): Expression {
    this.isBroken = true;
    this.position = this.tokens.length;
    return () => undefined;
  }
}

function sequence(statements: readonly Statement[]): Statement {
  return argument => {
    for (const statement of statements) {
      const stop = statement(argument);
      if (stop) return stop;
    }
    return undefined;
  };
}
