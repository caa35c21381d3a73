import { SysHalo } from '#features/halos/sys-halo';
import type { Lent } from '#state/parts';
import type { Configuration } from '#state/tables/configuration';
import type {
  DecorationAttrRow,
  DecorationRow,
  DecorationStarRow,
  RoomBuff,
  WeaknessRow,
  YieldRow,
} from './rows';

declare module '#features/home-park/sys-home' {
  interface SysHome extends Lent<SysPractice> {}
}

const NO_BUFF: RoomBuff = [0, 0, 0];

/** The tables of the practice rooms, for the client and the server. */
export class SysPractice {
  readonly homeDecorateRefs: readonly DecorationRow[];
  readonly #homeDecorateStarRefs: readonly DecorationStarRow[];
  readonly #homeDecorateAttrRefs: readonly DecorationAttrRow[];
  readonly #weakness: readonly WeaknessRow[];
  readonly #homePractiseRefs: readonly YieldRow[];
  readonly #halos: SysHalo;

  constructor(configuration: Configuration) {
    this.homeDecorateRefs = configuration.homeDecorateRef;
    this.#homeDecorateStarRefs = configuration.homeDecorateStarRef;
    this.#homeDecorateAttrRefs = configuration.homeDecorateAttrRef;
    this.#weakness = configuration.homePractiseBuffRef;
    this.#homePractiseRefs = configuration.homePractiseRef;
    this.#halos = new SysHalo(configuration);
  }

  getPratiseDecoraConf(id: number): DecorationRow | undefined {
    return this.homeDecorateRefs.find(row => row.id === id);
  }

  getPratiseDecoraConfByType(type: number): DecorationRow[] {
    return this.homeDecorateRefs.filter(row => row.type === type);
  }

  /** What the star costs; nothing for those that have none. */
  getPratiseDecoraStarConf(id: number, star = 0): DecorationStarRow | undefined {
    return this.#homeDecorateStarRefs.find(({ talentTd, lv }) => talentTd === id && lv === star);
  }

  getPratiseDecorateAttrConf(star: number): DecorationAttrRow | undefined {
    return this.#homeDecorateAttrRefs[star - 1];
  }

  getPratiseBuffConf(layers: number): WeaknessRow | undefined {
    return this.#weakness[layers - 1];
  }

  /** Of a halo. */
  yieldsOf(halo: number): YieldRow {
    const quality = this.#halos.getHaloAppearanceById(halo)?.quality ?? 1;
    return this.#homePractiseRefs.find(({ id }) => id === quality) ?? this.#homePractiseRefs[0]!;
  }

  /** What all decorations that are shown do together. */
  buffOf(shown: readonly number[]): RoomBuff {
    return shown.reduce<RoomBuff>((sum, id) => {
      const { buff } = this.getPratiseDecoraConf(id) ?? { buff: NO_BUFF };
      return [sum[0] + buff[0], sum[1] + buff[1], sum[2] + buff[2]];
    }, NO_BUFF);
  }
}
