import { gunzipSync } from 'fflate';
import type { Package } from './host';

/** Where the parts of the program lie in its package. */
export const PARTS = 'bundles';
/** Texts are packed, as the hosts limit what a program may weigh; they take files of this ending as they are. */
export const PACKED = '.bin';
/** Names the part of every file that does not lie in the first part of its bundle. */
export const PLACES = `${PARTS}/places${PACKED}`;
/** Its files come with the program itself. */
export const INSTALLED = 'main';
/** The code of all that comes after the start screen. */
export const FEATURES = 'features';

/** How often a part is asked for in one go, and milliseconds in between. */
const TRIES = 3;
const PAUSE = 1000;

/** The bundles as a mini game has them: in parts, which are fetched when a file of theirs is first wanted. */
export class ProgramFiles {
  /** By what is fetched; a failure is forgotten, as the network may be back the next time. */
  readonly #fetched = new Map<string, Promise<unknown>>();

  /** `goesOn` tells whether a part is asked for still longer. */
  constructor(
    readonly program: Package,
    readonly goesOn: () => Promise<boolean>,
  ) {}

  /** Where the host finds a file such as "resources/music/home.wav". */
  async pathOf(file: string): Promise<string> {
    const places = await this.#places();
    const slash = file.indexOf('/');
    const part = places[file] ?? file.slice(0, slash);
    if (part !== INSTALLED) await this.fetch(part);
    return `${PARTS}/${part}${file.slice(slash)}`;
  }

  async json(file: string): Promise<unknown> {
    return this.#read(await this.pathOf(file + PACKED));
  }

  /** Afterwards the files of the part are there, and its code has run. */
  fetch(part: string): Promise<unknown> {
    return this.#once(part, () => this.#load(part));
  }

  /** Further parts of a bundle, one after the other, so that nobody waits for them later. */
  async fetchRest(bundle: string): Promise<void> {
    const places = await this.#places();
    for (const part of new Set(Object.values(places))) {
      if (!part.startsWith(`${bundle}_`)) continue;
      // Whoever needs it asks again.
      await this.fetch(part).catch(() => {});
    }
  }

  /** The part of each file that does not lie in its bundle's first one. */
  #places(): Promise<Record<string, string>> {
    return this.#once(PLACES, () => this.#read(PLACES)) as Promise<Record<string, string>>;
  }

  async #read(path: string): Promise<unknown> {
    const answer = await this.program.read(path);
    if (!answer.ok) throw new Error(`${path}: ${answer.error.errMsg}`);
    return JSON.parse(new TextDecoder().decode(gunzipSync(answer.value)));
  }

  async #load(part: string): Promise<void> {
    for (let tries = 1; ; tries++) {
      const answer = await this.program.loadPart(part);
      if (answer.ok) return;
      if (tries % TRIES === 0 && !(await this.goesOn())) {
        throw new Error(`part ${part}: ${answer.error.errMsg}`);
      }
      await new Promise(resolve => setTimeout(resolve, PAUSE));
    }
  }

  #once(name: string, fetch: () => Promise<unknown>): Promise<unknown> {
    const known = this.#fetched.get(name);
    if (known) return known;
    const fetched = fetch();
    this.#fetched.set(name, fetched);
    fetched.catch(() => this.#fetched.delete(name));
    return fetched;
  }
}
