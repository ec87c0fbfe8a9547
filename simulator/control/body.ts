/** A command can't be carried out as it was given; the message goes back to whoever sent it. */
export class CommandError extends Error {}

/** Reads the fields of a command's JSON body. */
export class CommandBody {
  private readonly fields: Readonly<Record<string, unknown>>;

  constructor(text: string) {
    // Parsing happens on construction, so a malformed body is refused before a command has changed
    // anything.
    this.fields = parse(text);
  }

  text(name: string): string {
    const value = this.optionalText(name);
    if (value === undefined) throw new CommandError(`"${name}" is missing`);
    return value;
  }

  optionalText(name: string): string | undefined {
    const value = this.fields[name];
    if (value === undefined || value === null) return undefined;
    // Numbers pass as texts, so a user id may be sent as 700123 or "700123".
    if (typeof value === 'string' || typeof value === 'number') return String(value);
    throw new CommandError(`"${name}" must be a text`);
  }

  number(name: string, otherwise?: number): number {
    // A given 0 stands, because `??` falls back only when the field is absent or null. A value of
    // the wrong type throws even if there is a default.
    const value = this.optionalNumber(name) ?? otherwise;
    if (value === undefined) throw new CommandError(`"${name}" is missing`);
    return value;
  }

  optionalNumber(name: string): number | undefined {
    const value = this.fields[name];
    if (value === undefined || value === null) return undefined;
    // Texts such as "5" are refused, not converted. The finite check matters because `JSON.parse`
    // reads 1e999 as Infinity.
    if (typeof value === 'number' && Number.isFinite(value)) return value;
    throw new CommandError(`"${name}" must be a number`);
  }

  flag(name: string): boolean | undefined {
    const value = this.fields[name];
    // Undefined is kept apart from false, so that a command can tell "not given" from "off". Null
    // is refused here.
    if (value === undefined || typeof value === 'boolean') return value;
    throw new CommandError(`"${name}" must be true or false`);
  }

  record(name: string): Readonly<Record<string, unknown>> {
    const value = this.fields[name];
    if (typeof value === 'object' && value !== null) return value as Record<string, unknown>;
    throw new CommandError(`"${name}" must be an object`);
  }

  oneOf<T extends string>(name: string, values: readonly T[]): T {
    const value = this.text(name);
    const found = values.find(allowed => allowed === value);
    if (found === undefined) throw new CommandError(`"${name}" must be one of ${values.join(', ')}`);
    return found;
  }
}

function parse(text: string): Readonly<Record<string, unknown>> {
  // A command that needs no fields can be posted with an empty body.
  if (text.trim() === '') return {};
  try {
    const value: unknown = JSON.parse(text);
    if (typeof value === 'object' && value !== null) return value as Record<string, unknown>;
  } catch (error) {
    throw new CommandError('The body is no JSON', { cause: error });
  }
  // Reached by valid JSON that is no object, such as 5 or null. Inside the `try`, this error would
  // be caught and replaced by the other message.
  throw new CommandError('The body must be an object');
}
