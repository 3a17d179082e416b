/*
 * Gives handlers typed access to untyped request data. The named readers each bring a test for
 * #read, which returns the stored value unchanged or throws a Refusal that names the field. Nested
 * records become Fields of their own, so the same checks apply at every depth.
 */
import { isRecord } from '../../../src/core/values';
import { Refusal } from '../rules/refusal';

/** Reads a request's JSON record; a field that is not what it should be ends the request with 400. */
export class Fields {
  readonly #values: Record<string, unknown>;

  constructor(values: unknown) {
    // A body that is a list, a text or null counts as empty, so required fields fail with 400
    // instead of a TypeError.
    this.#values = isRecord(values) ? values : {};
  }

  /** Sent at all, if only as null. */
  has(name: string): boolean {
    return name in this.#values;
  }

  /** `fields.optional('text', 'note')`: undefined for a field that is missing or null. */
  optional<Kind extends 'text' | 'number' | 'count' | 'instant' | 'record' | 'records'>(kind: Kind, name: string) {
    // The kind doubles as the name of the reader method, so a new kind needs a method called the
    // same. 0 and an empty text are values and do reach the reader.
    return (this.#values[name] ?? null) === null ? undefined : (this[kind](name) as ReturnType<Fields[Kind]>);
  }

  text(name: string): string {
    return this.#read(name, (value) => typeof value === 'string');
  }

  number(name: string): number {
    // Does not convert: the text '5' is refused, and so is 1e999, which JSON parses to Infinity.
    return this.#read(name, Number.isFinite);
  }

  flag(name: string): boolean {
    return this.#read(name, (value) => typeof value === 'boolean');
  }

  count(name: string): number {
    // Whole numbers from 1 up: 0, -2 and 1.5 are refused.
    return this.#read(name, (value) => Number.isSafeInteger(value) && Number(value) > 0);
  }

  instant(name: string): string {
    // Returns the text as sent, not a Date; callers parse it again to compare.
    return this.#read(name, (value) => typeof value === 'string' && !Number.isNaN(Date.parse(value)));
  }

  oneOf<const Choice extends string>(name: string, choices: readonly Choice[]): Choice {
    return this.#read(name, (value) => choices.some((choice) => choice === value));
  }

  texts(name: string): string[] {
    // An empty list passes.
    return this.#read(name, (value) => Array.isArray(value) && value.every((entry) => typeof entry === 'string'));
  }

  record(name: string): Fields {
    return new Fields(this.#read(name, isRecord));
  }

  records(name: string): Fields[] {
    // Entries are not checked here. One that is no record becomes empty Fields and fails at its
    // first required read.
    return this.#read<unknown[]>(name, Array.isArray).map((entry) => new Fields(entry));
  }

  /**
   * The cast to T is unchecked, so isValid has to prove the type that the caller declares.
   */
  #read<T>(name: string, isValid: (value: unknown) => boolean): T {
    if (!isValid(this.#values[name])) throw new Refusal(400, 'VALIDATION', `Die Angabe „${name}“ ist ungültig.`);
    return this.#values[name] as T;
  }
}
