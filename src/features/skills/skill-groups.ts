/*
 * Keeps which skills stand in the slots of each group and which group is active. The groups live
 * as JSON text in the record that `SkillLevels` holds; only the names are kept here. Reading
 * decodes that text anew, and a change writes a whole group back through `#setGroup`. Changes are
 * stored before events go out, so listeners that read the groups find the new state.
 */
import type { SkillInfo } from '#messages/records/skill';
import { overallEventTarget } from '#state/overall-event-target';
import { EquipButton } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { decoded } from '#state/utils';
import { recordOf, type SkillLevels, tellSkillRed } from './skill-levels';

/**
 * Only for a group without an entry; a stored one keeps the length it was stored with.
 */
const SLOTS = 5;

export interface GroupChange {
  /** The slots as they are now. */
  list1: number[];
  /** All skills whose cards have changed, and 0. */
  list2: number[];
}

/** Which skills fight. Slots count from 0 here. */
export class SkillGroups {
  readonly #levels: SkillLevels;
  #names: Record<number, string>;

  constructor(levels: SkillLevels, info?: SkillInfo) {
    this.#levels = levels;
    this.#names = { ...info?.groupNames };
  }

  /** With all levels and stars, as the server has them. */
  replaceSkills(info?: SkillInfo): void {
    // The record is replaced as a whole, which is why this class reads it through `#data` each
    // time and holds no reference of its own.
    this.#levels.skilldata = recordOf(info);
    this.#names = { ...info?.groupNames };
    overallEventTarget.emit('SkillUp', Object.keys(this.#data.skillIdLvs).map(Number));
    overallEventTarget.emit('SkillChangeGroupName');
    // The id is already in the new record; the call is for its events.
    this.changeSkillGruop(this.#data.skillGroupId);
  }

  get #data() {
    return this.#levels.skilldata;
  }

  getSkillGroup(groupId: number): number[] {
    // Negative ones rest until the player has a career again that can use them.
    return this.#groups[groupId]?.map(id => Math.max(id, 0)) ?? Array(SLOTS).fill(0);
  }

  getSkillGroupName(groupId: number): string {
    // An empty name also falls back to the default, which counts from 1: group 0 is shown as 1.
    return this.#names[groupId] || `方案${groupId + 1}`;
  }

  isFightOn(id: number): boolean {
    // Without the check for `id > 0`, asking for 0 would find an empty slot.
    return id > 0 && this.getSkillGroup(this.#data.skillGroupId).includes(id);
  }

  /** 0 when none is deployed. */
  getHighFightOnSkill(): number {
    const deployed = this.getSkillGroup(this.#data.skillGroupId).filter(id => id > 0);
    const scoreOf = (id: number) => sysData.sysSkill.findById(id)?.score ?? 0;
    // Score decides first, then star, then level. The filter has made a new array, so sorting
    // leaves the slots in their order.
    const [best = 0] = deployed.sort(
      (a, b) =>
        scoreOf(b) - scoreOf(a) ||
        this.#levels.getSkillStar(b) - this.#levels.getSkillStar(a) ||
        this.#levels.getSkillLV(b) - this.#levels.getSkillLV(a),
    );
    return best;
  }

  /** Replaces a whole group. */
  usedSkill(groupId: number, slots: readonly number[]): GroupChange {
    // Has to be read before the group is overwritten. A skill in both the old and the new slots
    // appears twice in `list2`.
    const before = this.#groups[groupId] ?? [];
    this.#setGroup(groupId, slots);
    const change = { list1: [...slots], list2: [...before, ...slots] };
    overallEventTarget.emit('SkillUsedAll', change);
    overallEventTarget.emit('SkillChangeIcon', EquipButton.Skill);
    tellSkillRed();
    return change;
  }

  /** The skills whose cards have changed. */
  usedSkillId(groupId: number, id: number, slot: number): number[] {
    // The skill first leaves any slot it holds, so it never stands in two. With [1102, 1101, 0, 0,
    // 0], putting 1103 into slot 1 gives [1102, 1103, 0, 0, 0] and returns [1103, 1101].
    const slots = this.getSkillGroup(groupId).map(each => (each === id ? 0 : each));
    const before = slots[slot] ?? 0;
    slots[slot] = id;
    this.#setGroup(groupId, slots);
    overallEventTarget.emit('SkillUsed');
    this.#tellChange();
    return before > 0 ? [id, before] : [id];
  }

  reduceSkill(groupId: number, id: number): void {
    this.#setGroup(
      groupId,
      this.getSkillGroup(groupId).map(each => (each === id ? 0 : each)),
    );
    overallEventTarget.emit('SkillReduce');
    this.#tellChange();
  }

  changeSkillGruop(groupId: number): void {
    this.#data.skillGroupId = groupId;
    overallEventTarget.emit('SkillChangeGroup');
    this.#tellChange();
  }

  changeGroupNmae(groupId: number, name: string): void {
    this.#names[groupId] = name;
    overallEventTarget.emit('SkillChangeGroupName');
  }

  get #groups(): Record<number, number[]> {
    // A fresh object on every read: changing it has no effect until `#setGroup` writes it back.
    return decoded(this.#data.allGroup, {});
  }

  #setGroup(groupId: number, slots: readonly number[]): void {
    // The other groups are carried over as they were; only this one is replaced or added.
    this.#data.allGroup = JSON.stringify({ ...this.#groups, [groupId]: slots });
  }

  #tellChange(): void {
    overallEventTarget.emit('SkillChangeIcon', EquipButton.Skill);
    tellSkillRed();
  }
}
