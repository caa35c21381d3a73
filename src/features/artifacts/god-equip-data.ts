/*
 * Holds the player's artifact progress and soul stones, sends the three soul stone requests and
 * works out which red points to show. Levels, stars and the skill live in `sGodEquipData` and are
 * changed by plain update methods, while the stones live in `#stones`. A change of stones ends in
 * `#changed`, which marks the kept red points stale before it emits, so listeners that call
 * `hasSoulRedPoint` get fresh ones. The red points for prices are not kept: they read the bag at
 * each call.
 */
import { BuffData } from '#battle/buffs/buff-data';
import { GodEquipInfo } from '#messages/records/god-equip';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi, replyOf } from '#startup/game-api';
import { DRD } from '#state/drd';
import type { OverallEventType } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton, type FunctionOpenId, Functions } from '#state/public-def/functions';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import type { StatsEntry } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { soulItemOf, soulStoneOf } from './items';
import { GodEquipType } from './rows';
import { type MergePlan, SOUL_TYPES, type SoulSlot, type SoulStone, SoulStones } from './soul-stones';
import { buffsInUse, ownAttributes, soulAttributes } from './values';

declare module '#state/player-data' {
  interface PlayerData {
    godEquip: GodEquipData;
  }
}

const isOpen = (id: FunctionOpenId) => sysData.sysFuncOpen.IsOpenFunction(id);
const sys = () => sysData.sysGodEquip;

type Reds = Record<number, boolean>;

/** What waits among the soul stones. What is missing is false. */
export interface SoulReds {
  /**
   * True when `rpSlotAll` or `rpBagAll` is.
   */
  all: boolean;
  /** By type: a first or a better stone can be worn. */
  rpSlot: Reds;
  /** By slot: the worn stone can be upgraded. */
  rpSlotUp: Reds;
  /**
   * True when `rpSlot` or `rpSlotUp` has a type.
   */
  rpSlotAll: boolean;
  /** By type: spare stones can be merged. */
  rpBag: Reds;
  rpBagAll: boolean;
  /**
   * True when `rpSlotUp` or `rpBag` has a type. Stones waiting to be put on are left out, so the
   * entrance can mark those more strongly.
   */
  rpUpgradeAll: boolean;
}

/**
 * A price is an item id and an amount. Without a price the answer is false, so a missing row or a
 * last level gives no red point.
 */
const canPay = (price: ItemPair | undefined) =>
  price !== undefined && playerData.bag.getAmount(price[0]) >= price[1];

/** The player's artifacts: the one that grows with him, those that he has won, and the soul stones in them. */
export class GodEquipData {
  /** Of the player whose artifacts are looked at. */
  static otherGodEuipData: GodEquipInfo | null = null;

  /**
   * Completed once here, because the methods below read `g_list` and the levels without checking
   * for missing fields.
   */
  readonly sGodEquipData: ReturnType<typeof GodEquipInfo.complete>;
  readonly #stones: SoulStones;
  /** The item that stands for all soul stones of a type. */
  readonly soulItemMap: ReadonlyMap<number, number> = new Map(
    SOUL_TYPES.map(type => [type, soulItemOf(type, 0)]),
  );
  /** Kept until the stones change: many widgets ask for it at once. */
  rpSoul: SoulReds | undefined;
  /**
   * Starts true so that the first `hasSoulRedPoint` does the work.
   */
  isDirty = true;

  constructor(info: GodEquipInfo = {}) {
    this.sGodEquipData = GodEquipInfo.complete(info);
    this.#stones = new SoulStones(info);
  }

  get soulMap(): ReadonlyMap<string, SoulStone> {
    return this.#stones.soulMap;
  }

  get soulSlotMap(): ReadonlyMap<number, SoulSlot> {
    return this.#stones.soulSlotMap;
  }

  // The hero's own artifact

  getNormalLv(): number {
    return this.sGodEquipData.n_lv;
  }

  updateNormalLv(level: number): void {
    this.sGodEquipData.n_lv = level;
  }

  /**
   * The row of the current level holds the price of the next one: at level 5 the price comes from
   * row 5.
   */
  getUpgradeRedPoint(): boolean {
    const level = this.getNormalLv();
    const row = sys().getNormalInfoByLv(level);
    return isOpen(Functions.ARTIFACTS) && level < sys().getMaxNormalLv() && canPay(row?.consume);
  }

  // Artifacts that are won

  /** Its stars; 0 while it is locked. */
  getAdvanceLvById(id: number): number {
    return this.sGodEquipData.g_list.find(each => each.id === id)?.lv ?? 0;
  }

  /**
   * Overwrites the stars of an owned artifact or adds an entry, so an id is not added twice. It
   * emits nothing, so widgets learn of the change only if the caller tells them.
   */
  updateAdvGodInfo(id: number, lv: number): void {
    const { g_list } = this.sGodEquipData;
    const owned = g_list.find(each => each.id === id);
    if (owned) owned.lv = lv;
    else g_list.push({ id, lv });
  }

  updateAdvGodEquipInfo(id: number, lv: number): void {
    this.updateAdvGodInfo(id, lv);
  }

  /**
   * Emits after the write, so that listeners asking for the piece in use find the new id.
   */
  updateNormalUseId(id: number): void {
    this.sGodEquipData.c_id = id;
    overallEventTarget.emit('ChangeFuncIcon');
  }

  updateGodEquipBuff(id: number): void {
    this.sGodEquipData.c_buff = id;
  }

  getAdvGodEquipRed(id: number): boolean {
    if (!isOpen(Functions.ARTIFACTS)) return false;
    const star = this.getAdvanceLvById(id);
    if (star >= sys().getAdvanceMaxLevel(id)) return false;
    // A locked artifact takes the unlock price from its own row. An owned one takes the price of
    // the next star from the row of its present star: with 2 stars, row 2.
    return canPay((star > 0 ? sys().getAdvanceCfgByLv(id, star) : sys().getGodEquipCfg(id))?.consume);
  }

  getAllGodEquipRed(): boolean {
    const list = sys().getGodEquipList(GodEquipType.advance);
    return this.getGodSpSkillRedPoint() || list.some(({ refId }) => this.getAdvGodEquipRed(refId));
  }

  getIllusionSkillLv(): number {
    return this.sGodEquipData.skill_lv;
  }

  updateIllusionSkillLv(level: number): void {
    this.sGodEquipData.skill_lv = level;
  }

  getGodSpSkillRedPoint(): boolean {
    // Skill rows hold the price of the level itself, unlike the level and star rows, so at level 3
    // the price comes from row 4. Past the highest level there is no row and no red point.
    const next = this.getIllusionSkillLv() + 1;
    const row = next <= sys().getSpSkillMaxLv() ? sys().getSpskillCfg(next) : undefined;
    return isOpen(Functions.ARTIFACTS) && canPay(row?.consume);
  }

  // What shows and what counts

  /** True for what the player has and may wear as a look. */
  isLock(id: number): boolean {
    // A won artifact needs at least one star. Other forms need the hero's artifact to have reached
    // the level where the form begins: from 10, level 12 is enough and level 9 is not. A start of
    // 0 never counts as reached.
    if (sys().getGodEquipCfg(id)?.type === GodEquipType.advance) return this.getAdvanceLvById(id) > 0;
    const from = sys().getGodEquipLv(id);
    return from > 0 && this.getNormalLv() >= from;
  }

  /** The artifact on the hero, as the equipment screen shows it. */
  getGodEquipIcon(): { id: number; type: number; quality: number; res: string } {
    const row = sys().getGodEquipCfg(this.sGodEquipData.c_id);
    if (!row) return { id: 0, type: 0, quality: 0, res: '' };
    const { refId, type, quality, icon } = row;
    return { id: refId, type, quality, res: DRD.icon.itemPath + icon };
  }

  /**
   * 0 when `c_id` has no row in the tables.
   */
  get curGodEquipId(): number {
    return this.getGodEquipIcon().id;
  }

  getAllOwnAttr(): StatsEntry[] {
    return ownAttributes(this.sGodEquipData, sys());
  }

  /** For fights. */
  getBuff(): BuffData[] {
    return buffsInUse(this.sGodEquipData, sys()).map(
      ([buffId, ...values]) =>
        new BuffData(sysData.sysSkill.findBuffById(buffId), values.length > 0 ? values : undefined),
    );
  }

  // Soul stones

  getSoulSlot(type: number): SoulSlot | undefined {
    return this.#stones.soulSlotMap.get(type);
  }

  /**
   * Level 0 is never worn, even when the slot itself reports 0.
   */
  isSoulWear(type: number, level: number): boolean {
    return level > 0 && this.#stones.wornLevel(type) === level;
  }

  hasSoulCanEquip(type: number): boolean {
    return [...this.soulMap.values()].some(({ refId, refNum }) => refId === type && refNum > 0);
  }

  canSoulUpgrade(type: number, level: number): boolean {
    return !this.isMaxSoul(type, level) && this.#stones.count(type, level) >= 2;
  }

  /**
   * A level is the highest when no level row stands one above it, so with rows up to 9, level 9
   * is.
   */
  isMaxSoul(type: number, level: number): boolean {
    return !sys().getSoulRef(type, level + 1).soulLvRef;
  }

  getSoulMaxLv(type: number): number {
    return sys().getSoulMaxLv(type);
  }

  /** With `split`, worn stones are left out of the counts; those of which there is no other stand apart. */
  getSoulList(split = false): { list: SoulStone[]; eliminates: SoulStone[] } {
    const list: SoulStone[] = [];
    const eliminates: SoulStone[] = [];
    // `refNum` includes the worn stone. With `split`, a worn stone of amount 3 is listed with 2,
    // and one of amount 1 goes to `eliminates`. Stones with nothing left that are not worn appear
    // in neither list.
    for (const stone of this.soulMap.values()) {
      const { refId, refLv, refNum } = stone;
      const isWorn = split && this.isSoulWear(refId, refLv);
      const count = isWorn ? refNum - 1 : refNum;
      if (count > 0) list.push({ refId, refLv, refNum: count });
      else if (isWorn) eliminates.push({ ...stone });
    }
    return { list, eliminates };
  }

  getMergeList(type: number): MergePlan {
    return this.#stones.planOf(type, sys());
  }

  getSoulAttr(): StatsEntry[] {
    return soulAttributes(this.#stones, sys());
  }

  /** Gives the result, whatever has come of it. */
  async getMergeSoul(type: number) {
    const result = await gameApi.godEquipApi.requestMergeSoulRef(type);
    const reply = replyOf(result);
    if (!reply) return result;
    // The amounts are new totals, not differences. A stone that the reply does not name keeps its
    // count.
    for (const { lv = 0, cnt = 0 } of reply.mergeList ?? []) this.#stones.set(reply.type ?? type, lv, cnt);
    this.#changed('GodEquipSoulMerge');
    return result;
  }

  /** `level` is the worn one. Gives the result, as merging does. */
  async getUpgradeSoul(type: number, level: number) {
    const result = await gameApi.godEquipApi.requestUpgradeSoulRef(type);
    const reply = replyOf(result);
    if (!reply) return result;
    // A reply without a level means one step up from the worn stone.
    const { lv = level + 1 } = reply;
    this.#stones.upgrade(type, lv);
    this.#changed('GodEquipSoulUpgrade');
    viewManage.open(DRD.viewObject.godEnchantingUpgrade, view => view.setData({ type, lv }));
    return result;
  }

  /**
   * The reply carries nothing that is used here; its presence alone confirms the change, and
   * without it the slot stays as it was.
   */
  async getReplaceSoul(type: number, level: number): Promise<void> {
    const reply = await gameApi.godEquipApi.requestReplaceSoulRef(type, level);
    if (!reply) return;
    this.#stones.wear(type, level);
    this.#changed('GodEquipSoulReplace');
  }

  /** Won stones come as items. */
  updateSoulFromBag(changes: readonly ItemChange[]): void {
    // `newAmount` is the total after the change, so applying it twice does no harm. Item 25_203 is
    // type 2, level 3; an item at level 0 stands for a whole type and is passed over.
    for (const { itemId = 0, newAmount = 0 } of changes) {
      const { type, level } = soulStoneOf(itemId);
      if (level > 0) this.#stones.set(type, level, newAmount);
    }
    this.#changed('GodEquipSoulUpdate');
  }

  /**
   * The flag must be set before the events go out, or a listener that asks for red points would
   * get the old ones.
   */
  #changed(event: OverallEventType & `GodEquipSoul${string}`): void {
    this.isDirty = true;
    overallEventTarget.emit(event);
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.GodEquip);
  }

  /**
   * Callers share the returned object, so they must not alter it. While enchanting is closed the
   * flag stays true and each call works the result out again.
   */
  hasSoulRedPoint(): SoulReds {
    if (!this.isDirty && this.rpSoul) return this.rpSoul;
    // Once enchanting opens, what has been there before counts too.
    this.isDirty = !isOpen(Functions.SOUL_STONES);
    this.rpSoul = this.#soulReds();
    return this.rpSoul;
  }

  #soulReds(): SoulReds {
    const reds: SoulReds = {
      all: false,
      rpSlot: {},
      rpSlotUp: {},
      rpSlotAll: false,
      rpBag: {},
      rpBagAll: false,
      rpUpgradeAll: false,
    };
    if (!isOpen(Functions.SOUL_STONES)) return reds;
    // One pass over the stones fills the three records. A type is written once a stone earns it
    // and is never taken back.
    for (const { refId: type, refLv: level, refNum: count } of this.soulMap.values()) {
      if (count <= 0) continue;
      const isTop = this.isMaxSoul(type, level);
      // Merging counts spare stones, while the upgrade below counts the worn one too: a worn level
      // 3 stone with one more of that level is enough for `rpSlotUp`.
      if (this.#stones.spare(type, level) >= 2 && !isTop) reds.rpBag[type] = true;
      if (this.isSoulWear(type, level) && count >= 2 && !isTop) reds.rpSlotUp[type] = true;
      // With level 2 worn, a level 3 stone in stock marks the slot and another level 2 does not.
      if (level > this.#stones.wornLevel(type)) reds.rpSlot[type] = true;
    }
    // Only true is ever written to these records, so having a key is enough.
    const has = (of: Reds) => Object.keys(of).length > 0;
    reds.rpBagAll = has(reds.rpBag);
    reds.rpSlotAll = has(reds.rpSlot) || has(reds.rpSlotUp);
    reds.rpUpgradeAll = has(reds.rpSlotUp) || reds.rpBagAll;
    reds.all = reds.rpSlotAll || reds.rpBagAll;
    return reds;
  }
}
