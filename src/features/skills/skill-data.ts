import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { GameRoute } from '#messages/game-route';
import type { SkillInfo } from '#messages/records/skill';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { type Lent, lend } from '#state/parts';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { keepNewSkills, newSkills } from './new-skills';
import { SkillGroups } from './skill-groups';
import { SkillLevels, type SkillMap } from './skill-levels';
import { SkillRedPoints } from './skill-red-points';

declare module '#state/player-data' {
  interface PlayerData {
    skill: SkillData;
  }
}

type Parts = Lent<SkillLevels> & Lent<SkillGroups> & Lent<SkillRedPoints>;

export interface SkillData extends Parts {}

/** The player's skills. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: `lend` brings what the parts have
export class SkillData {
  readonly levels: SkillLevels;
  readonly groups: SkillGroups;
  /** Delays between casts that the player can choose from, in seconds. */
  readonly skillselet = [0, 1, 2, 3, 5, 8, 10];
  /** By place of skills; 0 for one whose item has just come for the first time. */
  readonly skillSetData: Record<number, number> = {};
  /** Owned skills for which a recommended set has already paid, by its id. */
  collectGets: Record<number, number>;

  constructor(info?: SkillInfo) {
    this.levels = new SkillLevels(info);
    this.groups = new SkillGroups(this.levels, info);
    this.collectGets = { ...info?.collectGets };
    lend(this, this.levels, this.groups, new SkillRedPoints(this));
  }

  /** What the server has, after replies may have been lost. */
  replaceAll(info?: SkillInfo): void {
    this.collectGets = { ...info?.collectGets };
    this.groups.replaceSkills(info);
  }

  /** Another career may have other skills: only the server knows which. */
  async fetchForCareer(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.connector_skillNewHandler_getInfo, {});
    if (!reply) {
      gameApi.catchUp();
      return;
    }
    this.replaceAll(reply.skillInfo);
    const { bag } = playerData;
    const { sysSkill } = sysData;
    // Gifts may have brought some before he could use them.
    const isHeld = ({ item = 0 }: SkillRow) => bag.getAmount(item) > 0;
    if (sysSkill.skilllist.some(row => isHeld(row) && sysSkill.isOwnCareer(row))) bag.resultSkillItemData([]);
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

  /** Takes up skills, and copies of them, that still lie in the bag; drops the marks of other players of this device. */
  checkSkill(): void {
    const { bag } = playerData;
    const own = Object.entries(newSkills()).filter(([id]) => this.getSkillLV(Number(id)) > 0);
    keepNewSkills(Object.fromEntries(own));
    const waiting = sysData.sysSkill.skilllist.filter(({ item = 0 }) => bag.getAmount(item) > 0);
    if (waiting.length > 0) bag.resultSkillItemData(waiting.map(({ item = 0 }) => item));
  }

  setSkillSetData(place: number): void {
    this.skillSetData[place] ??= 0;
  }

  /** The player has seen them in the grid. */
  forgetNewPlaces(): void {
    for (const place of this.getNewSkillPlaceList()) this.skillSetData[place] = 1;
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

  getSkillCollectGets(recommendId: number): number {
    return this.collectGets[recommendId] ?? 0;
  }
}
