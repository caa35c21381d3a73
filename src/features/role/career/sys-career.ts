import type { AttrPair } from '#features/equipment/rows';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';

/** An awakening stamp. */
export interface StampRow {
  /** Counts from 1 in the order of the table. */
  refId: number;
  /** On the page, from 1 on. */
  location: number;
  /** The family of careers that it belongs to; 0 for all. */
  roleCareerRfid: number;
  name: string;
  icon: string;
}

export interface StampLevelRow {
  stampId: number;
  lv: number;
  /** All that the stamp gives at this level. */
  attr: AttrPair;
  /** For the next level; the last one has none. */
  consume?: ItemPair;
  /** Fight power gained on reaching the level. */
  ComatRef: number;
}

export interface RoleConfigRow {
  /** For one more stamp, whichever it will be. */
  roleStampConsume: ItemPair;
  /** For another beginning, after the free one. */
  resetOccupation: ItemPair;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    roleStampRef: StampRow[];
    roleStampLevelRef: StampLevelRow[];
    roleConfigRef: RoleConfigRow;
  }
}

declare module '#state/sys-data' {
  interface SysData {
    sysCareer: SysCareer;
  }
}

/** Stamps, their levels and prices. */
export class SysCareer {
  static readonly byPosition = ['roleStampRef'] as const;
  readonly stampList: readonly StampRow[];
  readonly stampLv: readonly StampLevelRow[];
  readonly roleCfgRef: RoleConfigRow;

  constructor({ roleStampRef, roleStampLevelRef, roleConfigRef }: Configuration) {
    this.stampList = roleStampRef;
    this.stampLv = roleStampLevelRef;
    this.roleCfgRef = roleConfigRef;
  }

  /** 0 for a place without a stamp. */
  getStampIdByPos(position: number, family: number): number {
    const row = this.#stampsOf(family).find(({ location }) => location === position);
    return row?.refId ?? 0;
  }

  /** Stamps of the player's family of careers. */
  getStampIdsByCareer(): number[] {
    const family = sysData.sysHero.getRoleCareerById(playerData.getRoleId());
    return this.#stampsOf(family).map(({ refId }) => refId);
  }

  #stampsOf(family: number): StampRow[] {
    return this.stampList.filter(({ roleCareerRfid }) => roleCareerRfid === family || roleCareerRfid === 0);
  }

  getStampCfg(id: number): StampRow | null {
    return this.stampList[id - 1] ?? null;
  }

  getStampLvCfg(id: number, level: number): StampLevelRow | null {
    return this.#levelsOf(id).find(({ lv }) => lv === level) ?? null;
  }

  #levelsOf(id: number): StampLevelRow[] {
    return id > 0 ? this.stampLv.filter(({ stampId }) => stampId === id) : [];
  }

  /** How many levels the amount pays for, one after the other. */
  getCanUpLv(id: number, level: number, held: number): number {
    let sum = 0;
    return this.#levelsOf(id).filter(({ lv, consume }) => {
      if (lv < level || !consume) return false;
      sum += consume[1];
      return held >= sum;
    }).length;
  }

  /** What so many levels take together. */
  priceOf(id: number, level: number, count: number): number {
    const steps = this.#levelsOf(id).filter(({ lv }) => lv >= level && lv < level + count);
    return steps.reduce((sum, { consume }) => sum + (consume?.[1] ?? 0), 0);
  }

  /** -1 for a stamp without levels. */
  getStampMaxLv(id: number): number {
    return Math.max(-1, ...this.#levelsOf(id).map(({ lv }) => lv));
  }

  getActiveStampConsume(): ItemPair {
    return this.roleCfgRef.roleStampConsume;
  }

  /** The fight power that lies between two levels. */
  addUpLvTotalFight(id: number, from: number, to: number): number {
    const gained = this.#levelsOf(id).filter(({ lv }) => lv > from && lv <= to);
    return gained.reduce((sum, { ComatRef }) => sum + ComatRef, 0);
  }
}
