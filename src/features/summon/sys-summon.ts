import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { checkMutilTask } from '#state/tables/task-conditions';
import { type DisplayItem, groupBy, WHOLE } from '#state/utils';
import type { MilestoneRow, OddsRow, PoolRow, PrizeRow, WishRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysSummon: SysSummon;
  }
}

/** A tier of what can be drawn, and how likely it is. */
export interface SummonProbEntry {
  items: DisplayItem[];
  /** The quality, and what the prizes are called. */
  txt: [quality: string, prizes: string];
  /** 1 for certain. */
  prob: number;
  color: string;
}

const itemOf = ({ reward: [first] }: PrizeRow): DisplayItem => {
  const [itemId, amount] = first ?? [0, 0];
  return { itemId, amount };
};

/** The item of a skill for the skill itself and for its pieces. */
export function skillItemOf(itemId: number): number | undefined {
  const item = sysData.sysItem.getItemCfg(itemId);
  if (item?.type === ItemType.ItemTypeSkill) return itemId;
  return item?.type === ItemType.ItemTypeSkillPiece ? item.effect?.[0] : undefined;
}

/** Skills of other careers are not drawn. */
function isOfOwnCareer(itemId: number): boolean {
  const skills = sysData.sysSkill.skilllist.filter(({ item }) => item && item === skillItemOf(itemId));
  return skills.length === 0 || skills.some(row => sysData.sysSkill.isOwnCareer(row));
}

/** The pools of summons, and what this player can draw from them. */
export class SysSummon {
  readonly callpropTypeRef: readonly PoolRow[];
  readonly callpropBaseRef: readonly OddsRow[];
  readonly callpropRewardMap: ReadonlyMap<number, PrizeRow>;
  readonly callpropGreatRewardRefMap: ReadonlyMap<number, readonly MilestoneRow[]>;
  readonly #wishes: ReadonlyMap<number, WishRow>;
  readonly #wishTexts: ReadonlyMap<number, readonly string[]>;

  constructor(configuration: Configuration) {
    this.callpropTypeRef = configuration.callpropType;
    this.callpropBaseRef = configuration.callpropBase;
    this.callpropRewardMap = new Map(configuration.callpropReward.map(row => [row.id, row]));
    this.callpropGreatRewardRefMap = groupBy(configuration.callpropGreatReward, ({ type }) => type);
    this.#wishes = new Map(configuration.callpropWish.map(row => [row.id, row]));
    this.#wishTexts = new Map(configuration.callpropWishDesc.map(({ id, desc }) => [id, desc]));
  }

  poolOf(type: number): PoolRow | undefined {
    return this.callpropTypeRef.find(row => row.type === type);
  }

  getRewardItemsByRewardId(ids: readonly number[]): DisplayItem[] {
    return ids.flatMap(id => this.callpropRewardMap.get(id) ?? []).map(itemOf);
  }

  getRewardIdByRewardItems({ itemId, amount }: DisplayItem, ids: readonly number[]): number | undefined {
    const isSame = (row: PrizeRow) => itemOf(row).itemId === itemId && itemOf(row).amount === amount;
    return [...this.callpropRewardMap.values()].find(row => ids.includes(row.id) && isSame(row))?.id;
  }

  /** The odds after so many draws. */
  getCurrTypeActivePool(type: number, total: number): OddsRow | undefined {
    const rows = this.callpropBaseRef.filter(row => row.type === type);
    const next = rows.findIndex(({ area }) => area > total);
    return next < 0 ? rows.at(-1) : rows[next - 1];
  }

  /** `wish` is the place of the wish among those that can be chosen, -1 for none. */
  getProbDataByPool(type: number, row: OddsRow, wish: number): SummonProbEntry[] {
    const { qualityType, showName = '' } = this.poolOf(type) ?? {};
    const tiers = [...row.show1, ...(row.showWish1?.[wish] ?? [])];
    const ids = [...(row.show2 ?? []), ...(row.showWish2?.[wish] ?? [])];
    return tiers.map(([quality, chance], i) => {
      const look = sysData.sysEquip.fingColorId(quality);
      const name = (qualityType === 1 ? look?.skillName : look?.name) ?? '';
      return {
        items: this.getRewardItemsByRewardId((ids[i] ?? []).filter(id => this.#isOpen(id))),
        txt: [name, showName],
        prob: chance / WHOLE,
        color: look?.colour ?? '#ffffff',
      };
    });
  }

  #isOpen(prizeId: number): boolean {
    const row = this.callpropRewardMap.get(prizeId);
    return !!row && checkMutilTask(row.condition) && isOfOwnCareer(itemOf(row).itemId);
  }

  // Wishes

  getWish(slotId: number): WishRow | undefined {
    return this.#wishes.get(slotId);
  }

  /** Slots that the player has come far enough for. */
  getOpenWishByType(type: number): number[] {
    const slots = this.poolOf(type)?.wish ?? [];
    return slots.filter(id => this.#wishes.has(id) && checkMutilTask(this.#wishes.get(id)!.condition));
  }

  /** What can be wished for by players of this career, some of them later. */
  wishAreaOf(type: number): number[] {
    const isFitting = (id: number) =>
      this.getRewardItemsByRewardId([id]).some(each => isOfOwnCareer(each.itemId));
    return (this.poolOf(type)?.wishArea ?? []).filter(isFitting);
  }

  getOpenWishPoolByType(type: number): number[] {
    return (this.poolOf(type)?.wishArea ?? []).filter(id => this.#isOpen(id));
  }

  /** What the wish does for players of a family of careers. */
  getWishText(prizeId: number, family: number): string {
    return this.#wishTexts.get(prizeId)?.[family - 1] ?? '';
  }

  /** Whether the pieces make a whole skill. */
  checkFragIsEnough({ itemId, amount }: DisplayItem): boolean {
    const skill = sysData.sysItem.getItemCfg(itemId)?.effect?.[0];
    if (!skill) return false;
    return amount >= (sysData.sysItem.getItemCfg(skill)?.sell?.[1] ?? Number.POSITIVE_INFINITY);
  }
}
