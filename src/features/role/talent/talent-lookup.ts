import type { AttrPair } from '#features/equipment/rows';
import type { ItemPair } from '#state/public-def/items';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils/lists';

/** A talent: a seat in the tree of its type. */
export interface TalentRow {
  id: number;
  type: number;
  /** From 1 on. */
  seat: number;
  name: string;
  icon: string;
  /** Any of these opens it; the single entry of seat -1 stands for none. */
  fatherNode: [seat: number, level: number][];
}

export interface TalentLevelRow {
  /** The talent. */
  id: number;
  level: number;
  /** Points that must have been spent on talents before. */
  talentMax: number;
  /** For the next level; the last one has none. */
  consume?: ItemPair;
  /** All that the talent gives at this level. */
  attr: AttrPair[];
  /** 0 for none. */
  skill: number;
  text: string;
  /** Fight power gained on reaching the level. */
  ComatRef: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    roleTalentTypeRef?: { id: number; name: string }[];
    roleTalentRef?: TalentRow[];
    roleTalentLevelRef?: TalentLevelRow[];
  }
}

/** What the open seats depend on. */
export interface Learnt {
  levelOf(type: number, seat: number): number;
  /** Points that have been spent. */
  points: number;
  isAwakened: boolean;
}

/** Takes an awakened career. */
const AWAKENED_SEAT = 8;
const NO_PARENT = -1;

export const isRoot = ({ fatherNode }: TalentRow): boolean =>
  fatherNode.length === 1 && fatherNode[0]![0] === NO_PARENT;

export const takesAwakening = ({ seat }: TalentRow): boolean => seat === AWAKENED_SEAT;

/** Talents and their levels. A game without talents has no such tables. */
export class TalentTables {
  readonly talentTypeRef: readonly { id: number; name: string }[];
  readonly talentRef: readonly TalentRow[];
  readonly talentLevel: readonly TalentLevelRow[];
  /** The highest level by talent. */
  readonly talenMaxLvMap: ReadonlyMap<number, number>;

  constructor({ roleTalentTypeRef = [], roleTalentRef = [], roleTalentLevelRef = [] }: Configuration) {
    this.talentTypeRef = roleTalentTypeRef;
    this.talentRef = roleTalentRef;
    this.talentLevel = roleTalentLevelRef;
    const levels = groupBy(roleTalentLevelRef, ({ id }) => id);
    this.talenMaxLvMap = new Map(
      [...levels].map(([id, rows]) => [id, Math.max(...rows.map(({ level }) => level))]),
    );
  }

  findByTalentRef(type: number): TalentRow[] {
    return this.talentRef.filter(row => row.type === type);
  }

  /** The name of the type. */
  findByTalentTypeRef(type: number): string {
    return this.talentTypeRef.find(({ id }) => id === type)?.name ?? '';
  }

  findTalantId(type: number, seat: number): TalentRow | undefined {
    return this.talentRef.find(row => row.type === type && row.seat === seat);
  }

  findTalant(id: number, level: number): TalentLevelRow | undefined {
    return this.talentLevel.find(row => row.id === id && row.level === level);
  }

  getTalentMaxLv(id: number): number {
    return this.talenMaxLvMap.get(id) ?? 0;
  }

  /** That it has reached its highest level does not close a seat. */
  isSeatOpen(row: TalentRow, learnt: Learnt): boolean {
    const { type, fatherNode } = row;
    const hasParent = fatherNode.some(([seat, level]) => learnt.levelOf(type, seat) >= level);
    return (
      (isRoot(row) || hasParent) &&
      (learnt.isAwakened || !takesAwakening(row)) &&
      learnt.points >= this.pointsFor(row, learnt)
    );
  }

  /** Points that must have been spent before the next level. */
  pointsFor({ id, type, seat }: TalentRow, { levelOf }: Learnt): number {
    return this.findTalant(id, levelOf(type, seat) + 1)?.talentMax ?? 0;
  }
}
