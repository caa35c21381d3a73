/*
 * Gives the practice rooms their lookups over four configuration tables, which the constructor
 * keeps by reference. Decorations and star costs are searched by their columns, while star
 * attributes and weakness layers are read by place in the table. The declaration below merges
 * these members into the type of SysHome, so callers reach them through it.
 */
import type { Lent } from '#state/parts';
import type { Configuration } from '#state/tables/configuration';
import type { DecorationAttrRow, DecorationRow, DecorationStarRow, WeaknessRow } from './rows';

declare module '#features/home-park/sys-home' {
  interface SysHome extends Lent<SysPractice> {}
}

/** The tables of the practice rooms, for the client and the server. */
export class SysPractice {
  readonly homeDecorateRefs: readonly DecorationRow[];
  readonly #homeDecorateStarRefs: readonly DecorationStarRow[];
  readonly #homeDecorateAttrRefs: readonly DecorationAttrRow[];
  readonly #weakness: readonly WeaknessRow[];

  constructor(configuration: Configuration) {
    this.homeDecorateRefs = configuration.homeDecorateRef;
    this.#homeDecorateStarRefs = configuration.homeDecorateStarRef;
    this.#homeDecorateAttrRefs = configuration.homeDecorateAttrRef;
    this.#weakness = configuration.homePractiseBuffRef;
  }

  getPratiseDecoraConf(id: number): DecorationRow | undefined {
    return this.homeDecorateRefs.find(row => row.id === id);
  }

  getPratiseDecoraConfByType(type: number): DecorationRow[] {
    return this.homeDecorateRefs.filter(row => row.type === type);
  }

  /** What the star costs; nothing for those that have none, such as what everybody has from the start. */
  getPratiseDecoraStarConf(id: number, star = 0): DecorationStarRow | undefined {
    // A row marked tacitly ends the lookup before the cost table is read. An unknown id passes
    // this test and finds no cost row either.
    if (this.getPratiseDecoraConf(id)?.tacitly) return undefined;
    return this.#homeDecorateStarRefs.find(({ talentTd, lv }) => talentTd === id && lv === star);
  }

  getPratiseDecorateAttrConf(star: number): DecorationAttrRow | undefined {
    // Star 1 is row 0, so the table must stay in order. Star 0 reads index -1 and gives undefined.
    return this.#homeDecorateAttrRefs[star - 1];
  }

  getPratiseBuffConf(layers: number): WeaknessRow | undefined {
    return this.#weakness[layers - 1];
  }
}
