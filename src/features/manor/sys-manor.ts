import type { ParkParameters } from '#features/home-park/sys-home';
import type { Lent } from '#state/parts';
import type { Configuration } from '#state/tables/configuration';
import { groupBy, WHOLE } from '#state/utils';
import {
  type Building,
  type BuildingLevelRow,
  type CropRow,
  ManorEffect,
  type ManorLevelRow,
  type PlotRow,
} from './rows';

declare module '#features/home-park/sys-home' {
  interface SysHome extends Lent<SysManor> {}
}

/** The tables of the manor, for the client and the server. */
export class SysManor {
  /** Seconds in which a harvest is shown. */
  readonly manorReapingTime = 2;
  /** Rows stand in the order of their levels, plots and kinds, from 1. */
  readonly homeManorlvRefs: readonly ManorLevelRow[];
  readonly homeFincaRefs: readonly PlotRow[];
  readonly homeFincaAwardRefs: readonly CropRow[];
  readonly homeFincalLevelMap: ReadonlyMap<number, BuildingLevelRow[]>;
  readonly #homeArchitectureRefs: readonly Building[];
  readonly #parameters: ParkParameters;

  constructor(configuration: Configuration) {
    this.homeManorlvRefs = configuration.homeManorlvRef;
    this.homeFincaRefs = configuration.homeFincaRef;
    this.homeFincaAwardRefs = configuration.homeFincaAwardRef;
    this.homeFincalLevelMap = groupBy(configuration.homeFincalvRef, ({ type }) => type);
    this.#parameters = configuration.homeConfigRef;
    this.#homeArchitectureRefs = configuration.homeArchitectureRef.map(row => ({
      ...row,
      list: this.homeFincalLevelMap.get(row.id) ?? [],
    }));
  }

  cropOf(type: number | undefined): CropRow | undefined {
    return this.homeFincaAwardRefs[(type ?? 0) - 1];
  }

  /** Seconds in which a kind of crop ripens where nothing speeds it up. */
  getManorSeedTime(type: number): number {
    return this.cropOf(type)?.time ?? 0;
  }

  getManorBuildById(id: number): Building | undefined {
    return this.#homeArchitectureRefs.find(each => each.id === id);
  }

  /** What a building does for the manor at a level. */
  buildingEffect(id: number, level: number, kind: ManorEffect): number {
    const row = this.getManorBuildById(id)?.list[level - 1];
    return row?.effect.find(([each]) => each === kind)?.[2] ?? 0;
  }

  /** What houses of these levels and the owner's card (`ofCard`, in units of 100,000) add to something, as a factor. */
  #bonus(levels: readonly number[], effect: ManorEffect, ofCard: number): number {
    const percent = levels.reduce((sum, level, i) => sum + this.buildingEffect(i + 1, level, effect), 0);
    return 1 + percent / 100 + ofCard / WHOLE;
  }

  /** Seconds in which a kind of crop ripens between such houses. */
  growthTime(type: number, levels: readonly number[], ofCard = 0): number {
    return Math.round(this.getManorSeedTime(type) / this.#bonus(levels, ManorEffect.growth, ofCard));
  }

  /** The main produce of a kind of crop, before anybody has stolen of it. */
  harvestOf(type: number, levels: readonly number[], ofCard = 0): number {
    return Math.floor((this.cropOf(type)?.output[1] ?? 0) * this.#bonus(levels, ManorEffect.harvest, ofCard));
  }

  /** Plots that a manor of this level has. With the owner's card `more` are open, and all that share a level with them. */
  plotsAt(level: number, more = 0): number {
    const openAt = (lv: number) => this.homeFincaRefs.filter(({ openLv }) => openLv <= lv).length;
    const count = Math.min(openAt(level) + more, this.homeFincaRefs.length);
    return openAt(this.homeFincaRefs.find(({ id }) => id === count)?.openLv ?? 0);
  }

  /** Seconds that a manure saves. */
  manureTimeOf(itemId: number): number {
    return this.#parameters.manureEffect.find(([each]) => each === itemId)?.[1] ?? 0;
  }
}
