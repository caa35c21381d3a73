import type { SkillInfo } from '#messages/records/skill';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { keepNewSkills, newSkills } from './new-skills';
import { SkillGroups } from './skill-groups';
import type { SkillMap } from './skill-levels';

declare module '#state/player-data' {
  interface PlayerData {
    skill: SkillData;
  }
}

const isOpen = () => sysData.sysFuncOpen.IsOpenFunction(Functions.SKILLS);
const ownCareer = () => sysData.sysHero.getRoleCareerById(playerData.getRoleId());

/** The player's skills, and what waits for him there. */
export class SkillData extends SkillGroups {
  /** Delays between casts that the player can choose from, in seconds. */
  readonly skillselet = [0, 1, 2, 3, 5, 8, 10];
  /** By place of skills; 0 for one whose item has just come for the first time. */
  readonly skillSetData: Record<number, number> = {};
  /** Owned skills for which a recommended set has already paid, by its id. */
  collectGets: Record<number, number>;

  constructor(info?: SkillInfo) {
    super(info);
    this.collectGets = { ...info?.collectGets };
  }

  override replaceAll(info?: SkillInfo): void {
    this.collectGets = { ...info?.collectGets };
    super.replaceAll(info);
  }

  /** New skills, or copies of old ones. */
  updateSkillInfo(stars?: SkillMap, levels?: SkillMap): void {
    const came = Object.keys(levels ?? {})
      .map(Number)
      .filter(id => levels![id]! > 0);
    const first = came.filter(id => this.getSkillLV(id) === 0);
    const byStars = this.storeStars(stars ?? {}).delta.cpnum;
    const byLevels = this.storeLevels(levels ?? {}).delta.cpnum;
    if (byStars + byLevels > 0) playerData.attr.addOrreduce(byStars + byLevels);
    for (const id of first) this.setSkillSetData(sysData.sysSkill.findById(id)?.skillPlace ?? 0);
    if (levels) keepNewSkills({ ...newSkills(), ...Object.fromEntries(came.map(id => [id, 1])) });
    overallEventTarget.emit('GetNewSkill');
  }

  // News

  getNewStateById(id: number): boolean {
    return id in newSkills();
  }

  hasNewSkill(): boolean {
    return Object.keys(newSkills()).length > 0;
  }

  /** The player has looked at them. */
  forgetNewSkills(): void {
    keepNewSkills({});
  }

  /** Takes up what came before the skills opened, and drops the marks of other players of this device. */
  checkSkill(): void {
    const { bag } = playerData;
    const own = Object.entries(newSkills()).filter(([id]) => this.getSkillLV(Number(id)) > 0);
    keepNewSkills(Object.fromEntries(own));
    const waiting = sysData.sysSkill.skilllist.filter(
      ({ Id, item = 0 }) => this.getSkillLV(Id) === 0 && bag.getAmount(item) > 0,
    );
    if (waiting.length > 0) bag.resultSkillItemData(waiting.map(({ item = 0 }) => item));
  }

  setSkillSetData(place: number): void {
    this.skillSetData[place] ??= 0;
  }

  getNewSkillPlaceList(): number[] {
    return Object.keys(this.skillSetData)
      .map(Number)
      .filter(place => this.skillSetData[place] === 0);
  }

  getOldSkillPlaceList(): number[] {
    const owned = sysData.sysSkill.skilllist.filter(({ Id }) => this.getSkillLV(Id) > 0);
    return owned.flatMap(({ skillPlace }) => skillPlace ?? []);
  }

  getSkillUsed(): number[] {
    return sysData.sysSkill.getSkillUsed();
  }

  // Red points

  getSkillUpLvRed(id: number): boolean {
    const { sysSkill } = sysData;
    const [level, star] = [this.getSkillLV(id), this.getSkillStar(id)];
    if (!isOpen() || level <= 0 || sysSkill.getMaxSkillLv(id, level, star)) return false;
    const cost = sysSkill.findByIdSkilllV(id, level, star)?.consume ?? 1;
    return playerData.bag.getAmount(ItemIdStatic.ItemIdSkillLvExp) >= cost;
  }

  /** The star can be raised now. */
  getSkillUpStarRed(id: number): boolean {
    if (!this.#hasNextStar(id)) return false;
    const { sysSkill } = sysData;
    const { cost1 = 0, cost2 = [] } = sysSkill.getSkillStarCfg(id, this.getSkillStar(id)) ?? {};
    const row = sysSkill.findById(id)!;
    if (playerData.bag.getAmount(sysSkill.piecesOf(row)?.[0] ?? 0) < cost1) return false;
    // No piece pays twice.
    const spent = (quality: number) => (quality === row.equipQualityId ? cost1 : 0);
    return cost2.every(([quality, count]) => heldPieces(quality) - spent(quality) >= count);
  }

  getFightOnSkillUpStarRed(id: number): boolean {
    return this.isFightOn(id) && this.getSkillUpStarRed(id);
  }

  /** The pieces of others for one of the places, which count from 1. */
  getSkillUpStarPieceRed(id: number, place: number): boolean {
    if (!this.#hasNextStar(id)) return false;
    const cost = sysData.sysSkill.getSkillStarCfg(id, this.getSkillStar(id))?.cost2?.[place - 1];
    return cost !== undefined && heldPieces(cost[0]) >= cost[1];
  }

  #hasNextStar(id: number): boolean {
    const { sysSkill } = sysData;
    const star = sysSkill.shownStar(id, this.getSkillStar(id));
    return isOpen() && this.getSkillLV(id) > 0 && star < sysSkill.getSkillMaxStar(id);
  }

  getAllSkillUpLvRed(): boolean {
    return this.#owned.some(id => this.getSkillUpLvRed(id));
  }

  getAllSkillUpStarRed(): boolean {
    return this.#owned.some(id => this.getSkillUpStarRed(id));
  }

  getAllFightOnSkillUpStarRed(): boolean {
    return this.#owned.some(id => this.getFightOnSkillUpStarRed(id));
  }

  getSkillCollectGets(recommendId: number): number {
    return this.collectGets[recommendId] ?? 0;
  }

  /** Enough skills of a recommended set are there for its next reward. */
  getSkillRecommendRed(recommendId: number): boolean {
    const row = sysData.sysSkill.getSkillRecommendCfg(ownCareer(), recommendId);
    if (!isOpen() || !row) return false;
    const owned = row.position.filter(id => this.getSkillLV(id) > 0).length;
    const paid = this.getSkillCollectGets(recommendId);
    const next = row.award.find(([count = 0]) => count > paid)?.[0];
    return next !== undefined && owned >= next;
  }

  getAllRecommendRed(): boolean {
    const rows = sysData.sysSkill.getSkillRecommendList(ownCareer());
    return rows.some(({ id }) => this.getSkillRecommendRed(id));
  }

  get #owned(): number[] {
    return Object.keys(this.skilldata.skillIdLvs).map(Number);
  }
}

function heldPieces(quality: number): number {
  const pieces = sysData.sysSkill.getSkillPiecesByQuality(quality);
  return pieces.reduce((sum, id) => sum + playerData.bag.getAmount(id), 0);
}
