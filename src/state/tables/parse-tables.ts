import { nextFrameTell } from '#engine/loads';
import { localTime } from '#startup/clock';
import type { Configuration } from './configuration';

/** Characters parsed at a time; some milliseconds on a slow phone. */
const PIECE = 200_000;
/** Milliseconds of a frame that parsing may take. */
const SLICE = 8;

const QUOTE = 34;
const COMMA = 44;
const BACKSLASH = 92;

/**
 * Parses a JSON record of tables without holding up the screen: tables are cut into pieces that go through
 * `JSON.parse` one by one, with frames between them. Throws when the text is damaged.
 */
export async function parseTables(text: string): Promise<Configuration> {
  const tables: Record<string, unknown> = {};
  let begun = localTime();
  for (const [name, piece] of new Cutter(text).tables()) {
    const known = tables[name];
    if (Array.isArray(known)) for (const row of piece as unknown[]) known.push(row);
    else if (isRecord(known)) Object.assign(known, piece);
    else tables[name] = piece;
    if (localTime() - begun < SLICE) continue;
    await new Promise<void>(nextFrameTell);
    begun = localTime();
  }
  return tables as unknown as Configuration;
}

const isRecord = (value: unknown): value is object => typeof value === 'object' && value !== null;

/** Goes through a JSON text by its signs alone; what lies between them is left to `JSON.parse`. */
class Cutter {
  #at = 0;

  constructor(readonly text: string) {}

  *tables(): Generator<[name: string, piece: unknown]> {
    this.#expect('{');
    if (!this.#take('}')) {
      do {
        const name = this.#name();
        this.#expect(':');
        for (const piece of this.#pieces()) yield [name, piece];
      } while (this.#take(','));
      this.#expect('}');
    }
    this.#skipBlank();
    if (this.#at < this.text.length) throw new SyntaxError('more after the tables');
  }

  #name(): string {
    this.#skipBlank();
    const start = this.#at;
    this.#at = this.#endOfText(start);
    return JSON.parse(this.text.slice(start, this.#at));
  }

  /** The value; a long list or record in several, each of which holds some of the members. */
  *#pieces(): Generator<unknown> {
    this.#skipBlank();
    const open = this.text[this.#at]!;
    const close = { '[': ']', '{': '}' }[open];
    if (!close) {
      yield JSON.parse(this.#members(1));
      return;
    }
    this.#at++;
    do yield JSON.parse(open + this.#members(PIECE) + close);
    while (this.#take(','));
    this.#expect(close);
  }

  /** At least one, and more until the text is this long. */
  #members(length: number): string {
    const start = this.#at;
    do this.#skipMember();
    while (this.#at - start < length && this.#take(','));
    return this.text.slice(start, this.#at);
  }

  /** To the comma or bracket behind it. */
  #skipMember(): void {
    const { text } = this;
    let depth = 0;
    for (let at = this.#at; at < text.length; at++) {
      const code = text.charCodeAt(at);
      if (code === QUOTE) at = this.#endOfText(at) - 1;
      // Square and curly brackets differ in this one bit.
      else if ((code & ~32) === 91) depth++;
      else if ((code & ~32) === 93 ? depth-- === 0 : code === COMMA && depth === 0) {
        this.#at = at;
        return;
      }
    }
    throw new SyntaxError('the text is cut off');
  }

  #endOfText(quote: number): number {
    if (this.text.charCodeAt(quote) !== QUOTE) throw new SyntaxError('a name is missing');
    let end = quote;
    do end = this.text.indexOf('"', end + 1);
    while (end >= 0 && this.#isEscaped(end));
    if (end < 0) throw new SyntaxError('the text is cut off');
    return end + 1;
  }

  #isEscaped(at: number): boolean {
    let backslashes = 0;
    while (this.text.charCodeAt(at - 1 - backslashes) === BACKSLASH) backslashes++;
    return backslashes % 2 === 1;
  }

  #take(sign: string): boolean {
    this.#skipBlank();
    if (this.text[this.#at] !== sign) return false;
    this.#at++;
    return true;
  }

  #expect(sign: string): void {
    if (!this.#take(sign)) throw new SyntaxError(`${sign} is missing`);
  }

  #skipBlank(): void {
    while (this.text.charCodeAt(this.#at) <= 32) this.#at++;
  }
}
