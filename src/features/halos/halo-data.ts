import { BuffData } from '#battle/buffs/buff-data';
import type { HaloRecord } from '#messages/records/mount';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import type { PieceInUse } from '#state/slots/in-use';
import { sysData } from '#state/sys-data';
import type { StatsEntry } from '#state/utils';
import { LINES, type Line } from './sys-halo';
import { buffsInUse, haloAttributes, ownsLook, refinedTotal, starsOf, withEntry } from './values';

declare module '#state/player-data' {
  interface PlayerData {
    haloData: HaloData;
  }
}

const isOpen = (id: FunctionOpenId) => sysData.sysFuncOpen.IsOpenFunction(id);

/** A halo as a picture. */
export function pictureOf(lookId: number): PieceInUse | undefined {
  const row = sysData.sysHalo.getHaloAppearanceById(lookId);
  if (!row) return undefined;
  const model = { path: `${DRD.effect.halo}${row.modle}_JJ`, size: 44 };
  return { icon: DRD.icon.itemPath + row.icon, quality: row.quality, model };
}

/** The player's halos. The record comes with the login and, anew, whenever their screen opens. */
export class HaloData {
  constructor(public sHaloData: HaloRecord = {}) {}

  getNormalLv(): number {
    return this.sHaloData.n_lv ?? 0;
  }

  getAdvanceLvById(id: number): number {
    return starsOf(this.sHaloData, id);
  }

  getEnhanceLvAndExpById(id: number): { lv: number; exp: number } {
    const { iLv = 0, iExp = 0 } = this.sHaloData.enhanced_info?.find(each => each.id === id) ?? {};
    return { lv: iLv, exp: iExp };
  }

  getIllusionSkillLv(): number {
    return this.sHaloData.skill_lv ?? 0;
  }

  /** True for a look that the player has. */
  isLock(id: number): boolean {
    return ownsLook(this.sHaloData, id, sysData.sysHalo);
  }

  getAllOwnAttr(): StatsEntry[] {
    return haloAttributes(this.sHaloData, sysData.sysHalo);
  }

  /** For the hero's fights. */
  getBuff(): BuffData[] {
    if (!isOpen(Functions.HALOS)) return [];
    const ids = buffsInUse(this.sHaloData, sysData.sysHalo);
    return ids.map(id => new BuffData(sysData.sysSkill.findBuffById(id)));
  }

  /** The look to draw: the one that is shown, else the best guess. 0 for none; the first look without a record. */
  getCanShowHalo(): number {
    if (Object.keys(this.sHaloData).length === 0) return sysData.sysHalo.haloAppearance[0]?.id ?? 0;
    const { use_m_id, adv_info = [] } = this.sHaloData;
    const unlocked = adv_info.find(({ iLv = 0 }) => iLv > 0)?.id;
    return use_m_id || unlocked || sysData.sysHalo.getNormalInfoByLv(this.getNormalLv())?.appearanceId || 0;
  }

  /** Of the look that is shown. */
  getCurHaloIcon(): PieceInUse | undefined {
    return pictureOf(this.sHaloData.use_m_id ?? 0);
  }

  /** Ids of all looks that the player has. */
  getAllHalo(): number[] {
    const { sysHalo } = sysData;
    const stages = sysHalo.getNormalInfoByLv(this.getNormalLv())?.class ?? 0;
    const usual = Array.from({ length: stages }, (_, i) => sysHalo.getNormalIdByStage(i + 1));
    const advanced = (this.sHaloData.adv_info ?? []).map(({ id = 0 }) => id);
    return [...new Set([...usual, ...advanced])];
  }

  // What the server has answered

  updateNormalUseId(id: number): void {
    this.sHaloData.use_m_id = id;
    overallEventTarget.emit('ChangeFuncIcon');
  }

  updateNormalLv(level: number, exp: number): void {
    Object.assign(this.sHaloData, { n_lv: level, n_exp: exp });
  }

  updateRefinedLv(line: number, level: number): void {
    this.sHaloData[`lh_${line as Line}_lv`] = level;
  }

  updateAdvHaloInfo(id: number, level: number): void {
    this.sHaloData.adv_info = withEntry(this.sHaloData.adv_info, { id, iLv: level });
  }

  updateAdvSkillHalo(id: number): void {
    this.sHaloData.use_id_skill = id;
  }

  updateIllusionSkillLv(level: number): void {
    this.sHaloData.skill_lv = level;
  }

  updateHaloStrengthInfo(id: number, level: number, exp: number): void {
    const { enhanced_info } = this.sHaloData;
    this.sHaloData.enhanced_info = withEntry(enhanced_info, { id, iLv: level, iExp: exp });
  }

  /** An enhancement has gone from one level to another. */
  addAllFight(from: number, to: number): void {
    playerData.attr.addOrreduce(sysData.sysHalo.addStrengthenTotalFight(from, to));
  }

  // Red points

  getUpLvRedPoint(): boolean {
    const { sysHalo } = sysData;
    const canRise = this.getNormalLv() < sysHalo.getMaxNormalLv();
    return (
      isOpen(Functions.HALOS) && canRise && playerData.bag.getAmount(sysHalo.haloParameter.HaloUpgrade) > 0
    );
  }

  getRefineRedPoint(): boolean {
    const { sysHalo } = sysData;
    const total = refinedTotal(this.sHaloData);
    const cost = sysHalo.getRefineTotalLevelCfg(total)?.consumeNum ?? 0;
    const canRise = total < LINES.length * sysHalo.getRefineAttrMaxLevel();
    return (
      isOpen(Functions.HALOS) &&
      canRise &&
      playerData.bag.getAmount(sysHalo.haloParameter.HaloRefining) >= cost
    );
  }

  getAdvancedRedPoint(id: number): boolean {
    const { sysHalo } = sysData;
    const stars = this.getAdvanceLvById(id);
    if (!isOpen(Functions.HALOS) || stars >= sysHalo.getAdvanceMaxLevel(id)) return false;
    const unlocks = [sysHalo.getHaloAppearanceById(id)?.unlockItem ?? 0, 1] as const;
    const price = stars === 0 ? unlocks : sysHalo.getAdvanceCfgByLv(id, stars)?.consumeItem;
    return price !== undefined && playerData.bag.getAmount(price[0]) >= price[1];
  }

  getAllAdvRedPoint(): boolean {
    const looks = sysData.sysHalo.getAdvancedHaloList();
    return looks.some(({ id }) => this.getAdvancedRedPoint(id)) || this.getHaloSpSkillRedPoint();
  }

  /** The shared skill grows once there is a look to use it. */
  getHaloSpSkillRedPoint(): boolean {
    const price = sysData.sysHalo.getSpskillCfg(this.getIllusionSkillLv())?.consumeItem;
    return isOpen(Functions.HALOS) && price !== undefined && playerData.bag.getAmount(price[0]) >= price[1];
  }

  getEnhanceRedPoint(id: number): boolean {
    const { sysHalo } = sysData;
    const { lv, exp } = this.getEnhanceLvAndExpById(id);
    if (!isOpen(Functions.ENHANCEMENT) || !this.isLock(id) || lv >= sysHalo.getMaxHaloStrengthenLv())
      return false;
    const { HaloEnhancement, strengtheningExperience } = sysHalo.haloParameter;
    const need = sysHalo.getHaloStrengthenCfgByLv(lv)?.exp;
    return (
      need !== undefined && strengtheningExperience * playerData.bag.getAmount(HaloEnhancement) + exp >= need
    );
  }

  getAllEnhanceRedPoint(): boolean {
    return this.getAllHalo().some(id => this.getEnhanceRedPoint(id));
  }
}
