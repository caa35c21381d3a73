import type { GodEquipInfo } from '#messages/records/god-equip';
import type { SysGodEquip } from './sys-god-equip';

/** There is one slot for each type. */
export const SOUL_TYPES = [1, 2, 3, 4, 5, 6];

export interface SoulStone {
  /** The type. */
  refId: number;
  refLv: number;
  /** With the one that is worn. */
  refNum: number;
}

export interface SoulSlot {
  /** Also the type. */
  slotId: number;
  slotUseLv: number;
}

/** What a merge takes and what it makes, as counts by level. */
export interface MergePlan {
  type: number;
  consume: Record<number, number>;
  generate: Record<number, number>;
}

/** Two spare stones of a level make one of the next, from the lowest level up as far as it goes. */
export function mergePlan(type: number, top: number, spareOf: (level: number) => number): MergePlan {
  const plan: MergePlan = { type, consume: {}, generate: {} };
  let carried = 0;
  for (let level = 1; level < top; level++) {
    const spare = spareOf(level);
    const total = spare + carried;
    carried = Math.floor(total / 2);
    const change = (total % 2) - spare;
    if (change > 0) plan.generate[level] = change;
    if (change < 0) plan.consume[level] = -change;
  }
  if (carried > 0) plan.generate[top] = carried;
  return plan;
}

/** The soul stones of a player and the slots in which he wears some of them. */
export class SoulStones {
  /** By type and level, such as "3_5". */
  readonly soulMap = new Map<string, SoulStone>();
  readonly soulSlotMap = new Map<number, SoulSlot>();

  constructor({ refs_list = [], refs_slot_list = [] }: GodEquipInfo = {}) {
    for (const { refId = 0, refLv = 0, refNum = 0 } of refs_list) this.set(refId, refLv, refNum);
    for (const { slotId = 0, slotUseLv = 0 } of refs_slot_list) this.wear(slotId, slotUseLv);
  }

  count(type: number, level: number): number {
    return this.soulMap.get(`${type}_${level}`)?.refNum ?? 0;
  }

  set(type: number, level: number, count: number): void {
    const key = `${type}_${level}`;
    const stone = this.soulMap.get(key);
    if (stone) stone.refNum = count;
    else this.soulMap.set(key, { refId: type, refLv: level, refNum: count });
  }

  wear(type: number, level: number): void {
    const slot = this.soulSlotMap.get(type);
    if (slot) slot.slotUseLv = level;
    else this.soulSlotMap.set(type, { slotId: type, slotUseLv: level });
  }

  /** 0 for an empty slot. */
  wornLevel(type: number): number {
    return this.soulSlotMap.get(type)?.slotUseLv ?? 0;
  }

  /** Without the one that is worn. */
  spare(type: number, level: number): number {
    return this.count(type, level) - (this.wornLevel(type) === level ? 1 : 0);
  }

  planOf(type: number, sys: SysGodEquip): MergePlan {
    return mergePlan(type, sys.getSoulMaxLv(type), level => this.spare(type, level));
  }

  /** The worn stone and a spare one of its level become one of the next, which is worn. */
  upgrade(type: number, level: number): void {
    this.set(type, level - 1, this.count(type, level - 1) - 2);
    this.set(type, level, this.count(type, level) + 1);
    this.wear(type, level);
  }
}
