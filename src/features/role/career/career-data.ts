/*
 * Keeps the player's stamps and works out from them which attributes they add, whether the
 * awakening is within reach and which red points to show. The methods read one stamp list that
 * falls back to an empty one while there is no decoded data, so a player without stamps needs no
 * special case. The red points join that list with the bag, the role's level and the tables in
 * sysData. Changes to the list go through updateStampLv.
 */
import type { Stamp } from '#messages/records/career';
import type { DecodedParts } from '#state/player/login-order';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { type AttrRecord, entriesOf, mergeStatsData, StatsDataToAttr, type StatsEntry } from '#state/utils';
import { nextCareers } from '../sys-hero';

declare module '#state/player-data' {
  interface PlayerData {
    awakenData: AwakenData;
  }
}

/** So many stamps make an awakening. */
export const ALL_STAMPS = 8;

const isOpen = (id: number) => sysData.sysFuncOpen.IsOpenFunction(id);

const holds = ([itemId, amount]: readonly [number, number]) => playerData.bag.getAmount(itemId) >= amount;

/** The player's stamps, and whether his career can go on. */
export class AwakenData {
  constructor(readonly awakenData?: DecodedParts['awakenData']) {}

  /** Nothing is ever taken from the player. */
  get #stamps(): readonly Stamp[] {
    return this.awakenData?.infos ?? [];
  }

  getAttr(): AttrRecord {
    return StatsDataToAttr(isOpen(Functions.AWAKENING) ? this.getAllOwnAttr() : []);
  }

  getAllOwnAttr(): StatsEntry[] {
    const { sysCareer } = sysData;
    if (this.#stamps.length === 0) return [];
    // Walks the stamps of the career, not those held, so a held stamp of another family adds
    // nothing. Where the table has no row for a level, the empty array makes flatMap drop it.
    const rows = sysCareer
      .getStampIdsByCareer()
      .flatMap(id => sysCareer.getStampLvCfg(id, this.findStampLv(id)) ?? []);
    return mergeStatsData([], entriesOf(rows.map(({ attr }) => attr)));
  }

  /** 0 while it is not active. */
  findStampLv(id: number): number {
    return this.#stamps.find(stamp => stamp.id === id)?.iLv ?? 0;
  }

  /**
   * Held stamps keep their place and take the new level, unknown ones go to the end: with 1 and 9
   * held, an update for 1 and 2 gives 1, 9, 2. Without awakenData the update is dropped.
   */
  updateStampLv(stamps: readonly Stamp[] = []): void {
    if (!this.awakenData) return;
    const changed = new Map(stamps.map(stamp => [stamp.id, stamp]));
    const kept = this.#stamps.map(stamp => changed.get(stamp.id) ?? stamp);
    const fresh = stamps.filter(({ id }) => !this.#stamps.some(stamp => stamp.id === id));
    this.awakenData.infos = [...kept, ...fresh];
  }

  getHeroAwakenStatus(): number {
    return this.awakenData?.status ?? 0;
  }

  isAllStampActive(): boolean {
    return this.#stamps.filter(({ iLv = 0 }) => iLv > 0).length >= ALL_STAMPS;
  }

  isAwakenRoleCareer(career: number): boolean {
    return sysData.sysHero.findByIdList(career)?.awakening === 1 && this.isAllStampActive();
  }

  // Red points

  /** Once all are active, the stones can only be turned into something else. */
  getUnLockStampRedPoint(): boolean {
    if (!isOpen(Functions.AWAKENING) || !holds(sysData.sysCareer.getActiveStampConsume())) return false;
    return !this.isAllStampActive() || this.isAwakenRoleCareer(playerData.getRoleId());
  }

  getStampUpLvRedPoint(id: number, level: number): boolean {
    const { sysCareer } = sysData;
    // A stamp at level 0 has to be activated first, which the other red point covers. At its
    // highest level nothing is left to buy.
    if (!isOpen(Functions.AWAKENING) || level <= 0 || level >= sysCareer.getStampMaxLv(id)) return false;
    const consume = sysCareer.getStampLvCfg(id, level)?.consume;
    return consume !== undefined && holds(consume);
  }

  getAllStampUpLvRedPoint(): boolean {
    return this.#stamps.some(({ id = 0, iLv = 0 }) => this.getStampUpLvRedPoint(id, iLv));
  }

  getCareerEvolveRedPoint(): boolean {
    const career = playerData.getRoleId();
    if (!isOpen(Functions.CAREER) || this.isAwakenRoleCareer(career)) return false;
    const row = sysData.sysHero.findByIdList(career);
    const [next] = nextCareers(row);
    if (!row || !next || (playerData.role._roleData.level ?? 1) < row.lvMAX) return false;
    // Where the way branches, the first next career stands for all.
    return sysData.sysHero.findByIdList(next)?.awakening !== 1 || this.isAllStampActive();
  }
}
