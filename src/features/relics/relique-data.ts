/*
 * Keeps what the player has of relics, and answers what they give him and where a dot is due.
 * Relic items come in through autoUnLockRelique or checkReliqueNeedActive, lead to one unlock
 * request, and count as owned only after its reply. Attributes and buffs are not stored: they are
 * worked out on each call from levels, stars and worn relics by the functions in './values'. The
 * questions about dots build on each other, from one relic to a type to all slots. Most of this
 * reads the tables through sys(), so those must be filled first.
 */
import { BuffData } from '#battle/buffs/buff-data';
import type { AttrPair } from '#features/equipment/rows';
import type { ItemChange } from '#messages/records/item-change';
import type { ReliqueInfo } from '#messages/records/relique';
import { gameApi } from '#startup/game-api';
import { countedNow } from '#state/activities';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { EquipButton } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { ActivityRankRankType } from '#state/public-def/ranks';
import { PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import {
  type AttrRecord,
  decoded,
  entriesOf,
  getServerOpenDay,
  mergeStatsData,
  pairsOf,
  revealNum,
  StatsDataToAttr,
} from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { DrawKind, type RelicRow } from './rows';
import {
  masterAttributes,
  type Relics,
  SLOTS,
  slotAttributes,
  starAttributes,
  talentAttributes,
  talentBuffs,
  totalLevel,
} from './values';

declare module '#state/player-data' {
  interface PlayerData {
    reliqueData: ReliqueData;
  }
}

/** Plans that a player can keep, 0 to 4. */
export const PLANS = [0, 1, 2, 3, 4] as const;

/** Of the grounds behind relics, from quality 2 on. */
export const ReliqueQualityBg = [2, 3, 4, 5, 6, 7, 8].map(quality => `kit/cell_${quality}`);

/** Rankings count draws anyway until this day of the server. */
const RANKED_DAYS = 8;

/**
 * Looked up at each call, because the tables need not be there yet when the module loads.
 */
const sys = () => sysData.sysRelique;
/**
 * Having exactly the price is enough: 100 in the bag pay a cost of 100.
 */
const canPay = ([itemId, count]: readonly [number, number]) => playerData.bag.getAmount(itemId) >= count;

/** The player's relics, the slots that hold them, and his plans for these. */
export class ReliqueData {
  readonly reliqueData: {
    /** Strengthening levels by slot, "1" to "7". Closed slots have none. */
    idLvs: Map<string, number>;
    /** By plan. */
    allGroupName: Map<string, string>;
    /** The active plan. */
    setGroupId: number;
  };
  /** Of the relics that he owns. */
  readonly idStars: Record<number, number>;
  /** Relics by slot, 0 for none. */
  allGroup: number[][] = [[]];
  /** Draws that count towards the guaranteed one. */
  minCount: number;
  score: number;
  /** Relics that he has not looked at yet. */
  readonly #unseen = new Set<number>();

  /**
   * Without a record the player starts with no relics, closed slots and plan 0. Maps and stars are
   * copied, so later changes do not reach back into the record.
   */
  constructor(info: ReliqueInfo = {}) {
    this.reliqueData = {
      idLvs: new Map(Object.entries(info.idLvs ?? {})),
      allGroupName: new Map(Object.entries(info.allGroupName ?? {})),
      setGroupId: info.setGroupId ?? 0,
    };
    this.idStars = { ...info.idStars };
    this.minCount = info.minCount ?? 0;
    this.score = info.score ?? 0;
    this.paresReliqueGroupData(info.allGroup);
  }

  // Plans

  paresReliqueGroupData(allGroup = ''): void {
    // An empty text leaves the plans as they are.
    if (allGroup) this.updateAllGroupData(allGroup);
  }

  /** As the server writes them. */
  updateAllGroupData(allGroup: string): void {
    const plans = decoded<Record<number, number[]>>(allGroup, {});
    // Brings the plans into a fixed order. One that the text leaves out becomes an empty list, and
    // keys outside PLANS are dropped: {"1":[3]} gives [[], [3], [], [], []].
    this.allGroup = PLANS.map(plan => plans[plan] ?? []);
  }

  getReliqueGroup(plan: number): readonly number[] {
    const relics = this.allGroup[plan] ?? [];
    // Fills up to one entry for each slot, so callers can index by slot minus one: a stored [3]
    // reads as 3 followed by zeros. An unknown plan gives zeros alone.
    return SLOTS.map((_, i) => relics[i] ?? 0);
  }

  updateGroupData(plan: number, relics: readonly number[]): void {
    // Stores a copy, so the caller can go on changing his own list.
    this.allGroup[plan] = [...relics];
  }

  changeReliqueGroupId(plan: number): void {
    this.reliqueData.setGroupId = plan;
  }

  getReliqueGroupName(plan: number): string {
    // An empty name counts as none. Plans count from 0 but are shown from 1, so plan 0 falls back
    // to 方案1.
    return this.reliqueData.allGroupName.get(String(plan)) || `方案${plan + 1}`;
  }

  updateGroupName(plan: number, name: string): void {
    this.reliqueData.allGroupName.set(String(plan), name);
  }

  /** Relics that the active plan wears. */
  get worn(): readonly number[] {
    // Worked out on each read, so it follows a change of plan or of its relics at once.
    return this.getReliqueGroup(this.reliqueData.setGroupId);
  }

  // Levels and stars

  getReliqueLV(slot: number): number {
    return this.reliqueData.idLvs.get(String(slot)) ?? 0;
  }

  updateReliqueLV(slot: number, level: number): void {
    const isWorn = this.worn[slot - 1]! > 0;
    // The slot's own gain counts only while the active plan wears a relic in it; the master bonus
    // below counts either way.
    const gain = isWorn ? (sys().getReliqueStrengthCfg(slot, level)?.ComatRef ?? 0) : 0;
    // Has to be read before the new level is stored, since the master row depends on the total
    // level. If it rises from 100 to 150 and the slot gains 20, 70 are added.
    const before = this.getMasterFight();
    this.reliqueData.idLvs.set(String(slot), level);
    playerData.attr.addOrreduce(gain + this.getMasterFight() - before);
  }

  getReliqueStarLv(id: number): number {
    return this.idStars[id] ?? 0;
  }

  updateReliqueStarLV(id: number, star: number): void {
    this.idStars[id] = star;
  }

  isReliqueActive(id: number): boolean {
    return this.getReliqueStarLv(id) > 0;
  }

  /** The first relic of a type opens its slot. */
  updateOwnRelique(id: number): void {
    // Keeps a relic that has gained more stars from being set back to 1.
    if (this.isReliqueActive(id)) return;
    this.idStars[id] = 1;
    this.#unseen.add(id);
    const type = sys().getReliqueCfg(id)?.type ?? 0;
    // A slot that is open already keeps its level when another relic of its type arrives.
    if (!this.isReliqueSlotOpen(type)) this.reliqueData.idLvs.set(String(type), 1);
  }

  isReliqueSlotOpen(slot: number): boolean {
    return this.getReliqueLV(slot) > 0;
  }

  getReliqueNum(): number {
    return Object.values(this.idStars).filter(star => star > 0).length;
  }

  getAllStrengthLv(): number {
    return totalLevel(this.#relics);
  }

  // Relics that come as items

  /** All relics among the changes are the player's already. */
  isActiveRelique(changes: readonly ItemChange[]): boolean {
    if (changes.length === 0) return false;
    // With no relic among the changes the loop does not run and the answer is true, which lets
    // autoUnLockRelique stop early for ordinary items. Owned relics send the events too, because a
    // further copy can make a star affordable.
    for (const id of this.#gained(changes)) {
      overallEventTarget.emit('ReliqueScoreRed');
      overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.Relique);
      if (!this.isReliqueActive(id)) return false;
    }
    return true;
  }

  #gained(changes: readonly ItemChange[]): number[] {
    // Missing fields count as 0 and fail the test, as does a loss with an amount of -1.
    const isGained = ({ itemId = 0, amount = 0 }: ItemChange) =>
      amount > 0 && sysData.sysItem.getItemCfg(itemId)?.type === ItemType.ItemTypeRelique;
    const ids = changes.filter(isGained).map(({ itemId = 0 }) => sys().getReliqueIdByItem(itemId));
    return ids.filter(id => id > 0);
  }

  getNeedActiveList(changes: readonly ItemChange[]): number[] {
    // The set joins repeated copies: a gain of 1, 5 and 5 with relic 1 owned gives [5].
    return [...new Set(this.#gained(changes))].filter(id => !this.isReliqueActive(id));
  }

  /** The bag calls it after all changes. What comes before the tables waits until the player looks at his relics. */
  autoUnLockRelique(changes: readonly ItemChange[]): void {
    // The order matters: isActiveRelique reads the item table, so isFilled must be asked before
    // it.
    if (!sysData.isFilled || changes.length === 0 || this.isActiveRelique(changes)) return;
    this.#activate(this.getNeedActiveList(changes));
  }

  /** Items that have lain in the bag since an answer was lost. */
  checkReliqueNeedActive(): void {
    // Goes by what lies in the bag and not by a list of changes. A relic that has been unlocked is
    // left out, so calling it again does no harm.
    const relics = SLOTS.flatMap(type => sys().getReliqueListByType(type));
    this.#activate(
      relics
        .filter(row => !this.isReliqueActive(row.id) && playerData.bag.getAmount(row.unlock) > 0)
        .map(({ id }) => id),
    );
  }

  #activate(ids: readonly number[]): void {
    if (ids.length === 0) return;
    void this.onActivieteRelique(ids);
    // A relic without a row for its first star adds 0.
    const gain = ids.reduce((sum, id) => sum + (sys().getReliqueStarCfg(id, 1)?.ComatRef ?? 0), 0);
    playerData.attr.addOrreduce(gain);
  }

  async onActivieteRelique(ids: readonly number[]): Promise<void> {
    if (ids.length === 0) return;
    const reply = await gameApi.reliqueApi.unlock(ids);
    // Without a reply no relic becomes owned, so checkReliqueNeedActive can ask for it again.
    if (!reply) return;
    // The relics are marked first, so that the bag and the listeners of the event already find
    // them owned.
    for (const id of ids) this.updateOwnRelique(id);
    void playerData.bag.resultData(reply.consumeItems);
    overallEventTarget.emit('ReliqueAllGroupInfo');
  }

  /** Presents the precious relics among what was drawn. */
  showBigReliqueView(rewards: readonly ItemChange[]): void {
    for (const id of sys().getValuedReliqueIds(rewards)) {
      // The view expects the item that unlocks the relic and not the relic's id, hence the way
      // through its row.
      viewManage.open(DRD.viewObject.reliqueBigReward, view => view.setData(sys().getReliqueCfg(id)!.unlock));
    }
  }

  // What the hero has of them

  get #relics(): Relics {
    // levels is a fresh object, but stars is the live record, so whoever receives this must not
    // write to it.
    return { levels: Object.fromEntries(this.reliqueData.idLvs), stars: this.idStars, worn: this.worn };
  }

  getBuff(): BuffData[] {
    // The first number of each entry is the buff, the rest are its values: [7, 50, 20] becomes
    // buff 7 with 50 and 20.
    return talentBuffs(this.#relics, sys()).map(
      ([buffId, ...values]) => new BuffData(sysData.sysSkill.findBuffById(buffId), values),
    );
  }

  /** By the levels of slots. */
  getAllOwnAttr(): AttrPair[] {
    return slotAttributes(this.#relics, sys());
  }

  /** By stars. */
  getAllStarAttr(): AttrPair[] {
    return starAttributes(this.#relics, sys());
  }

  getMasterAttr(): AttrPair[] {
    return masterAttributes(this.#relics, sys());
  }

  getMasterFight(): number {
    // A total level without a master row counts 0.
    return sys().getMasterCfg(this.getAllStrengthLv())?.ComatRef ?? 0;
  }

  /** By talents of worn relics. */
  getFightAttrList(): AttrPair[] {
    return talentAttributes(this.#relics, sys());
  }

  getFightAttr(): Record<number, number> {
    // Object.fromEntries keeps just the last of several equal keys, so the pairs go through
    // contactAttr first.
    return Object.fromEntries(this.contactAttr([], this.getFightAttrList()));
  }

  /** Values of the same attribute become one. */
  contactAttr(a: readonly AttrPair[], b: readonly AttrPair[]): AttrPair[] {
    return pairsOf(mergeStatsData(entriesOf(a), entriesOf(b)));
  }

  get #allAttr(): AttrPair[] {
    const sources = [this.getAllStarAttr(), this.getMasterAttr(), this.getFightAttrList()];
    // Starts from the attributes of the slots and merges stars, master and talents into them one
    // after another.
    return sources.reduce((sum, source) => this.contactAttr(sum, source), this.getAllOwnAttr());
  }

  getAttr(): AttrRecord {
    return StatsDataToAttr(entriesOf(this.#allAttr));
  }

  getAllReliqueAttrDesc(): string {
    const three = this.#allAttr.slice(0, 3);
    const names = three.map(([id]) => sysData.sysEquip.attrName(id)).join('&');
    // Up to three names share one number, the value of the first attribute. Without attributes the
    // pair [0, 0] stands in.
    const [id, value] = three[0] ?? [0, 0];
    return `<color=#643308>${names}</color><color=#3d95d1>(+${revealNum(id, value)})</color>`;
  }

  /** The best worn relic. */
  getBestWorn(): RelicRow | undefined {
    // Ids without a row drop out before the sort. Among relics of equal quality the higher id
    // wins, so the result does not depend on the order of slots.
    const rows = this.worn.flatMap(id => sys().getReliqueCfg(id) ?? []);
    return rows.sort((a, b) => b.quality - a.quality || b.id - a.id)[0];
  }

  getReliqueIcon(): { bg: string; icon: string } {
    const row = this.getBestWorn();
    if (!row) return { bg: '', icon: '' };
    // The backgrounds start with quality 2 at index 0, so quality 5 takes index 3, which is
    // kit/cell_5. The quality has to lie between 2 and 8.
    return {
      bg: DRD.icon.relique + ReliqueQualityBg[row.quality - 2],
      icon: DRD.icon.relique + row.icon,
    };
  }

  // What waits in the slots

  getCanUpgradeFuwenRed(slot: number, id: number): boolean {
    const level = this.getReliqueLV(slot);
    if (!this.isReliqueSlotOpen(slot) || !this.isReliqueActive(id)) return false;
    const row = sys().getReliqueStrengthCfg(slot, level);
    // The row of the present level holds the price of the next one. At the highest level the
    // answer is no, whatever the bag holds.
    return level < sys().getMaxStrengthLvByType(slot) && !!row && canPay(row.consume);
  }

  #owned(type: number): RelicRow[] {
    return sys()
      .getReliqueListByType(type)
      .filter(({ id }) => this.isReliqueActive(id));
  }

  /** The slot of that type can be strengthened. */
  getAllRedByType(type: number): boolean {
    // Level and price belong to the slot, so the relic matters here only as proof that the player
    // owns one of the type.
    return this.#owned(type).some(({ id }) => this.getCanUpgradeFuwenRed(type, id));
  }

  getCanUpStarFuwenRed(id: number): boolean {
    const star = this.getReliqueStarLv(id);
    // Stars are paid in copies of the unlocking item, so consume is a plain amount here and not a
    // pair of item and amount.
    const row = sys().getReliqueStarCfg(id, star);
    return (
      !!row &&
      star < sys().getMaxReliqueStarById(id) &&
      playerData.bag.getAmount(sys().getReliqueCfg(id)!.unlock) >= row.consume
    );
  }

  /** 0 for none. */
  getCanUpStarReliqueId(type: number): number {
    // With several candidates it is the first in the order of the table list.
    return this.#owned(type).find(({ id }) => this.getCanUpStarFuwenRed(id))?.id ?? 0;
  }

  getAllStarRedByType(type: number): boolean {
    return this.getCanUpStarReliqueId(type) > 0;
  }

  getReliqueCanEquipedRed(plan: number, type: number, id: number): boolean {
    return this.getReliqueGroup(plan)[type - 1] === 0 && this.isReliqueActive(id);
  }

  /** The slot is empty, and the player has something for it. */
  getEquipFuwenRedByGroup(plan: number, type: number): boolean {
    return this.#owned(type).some(({ id }) => this.getReliqueCanEquipedRed(plan, type, id));
  }

  getHighQualityRedByReliqueId(type: number, id: number): boolean {
    // An empty slot has no row and gives false, which leaves it to the question of what can be
    // equipped. Equal quality is not enough, and only the active plan is looked at.
    const worn = sys().getReliqueCfg(this.worn[type - 1] ?? 0);
    return !!worn && this.isReliqueActive(id) && sys().getReliqueCfg(id)!.quality > worn.quality;
  }

  getHighQualityRed(type: number): boolean {
    return this.#owned(type).some(({ id }) => this.getHighQualityRedByReliqueId(type, id));
  }

  /** Something that the player has not looked at, and does not wear. */
  getNewReliqueRedByType(plan: number, type: number): boolean {
    const worn = this.getReliqueGroup(plan)[type - 1];
    return this.#owned(type).some(({ id }) => id !== worn && this.#unseen.has(id));
  }

  markSeen(type: number): void {
    // The marks go before the event, so listeners that ask again no longer find them.
    for (const { id } of this.#owned(type)) this.#unseen.delete(id);
    overallEventTarget.emit('ReliqueScoreRed');
  }

  getCurGroupAllCanEquipRed(): boolean {
    return SLOTS.some(type => this.getEquipFuwenRedByGroup(this.reliqueData.setGroupId, type));
  }

  getAllActiveReliqueCanUpRed(): boolean {
    return SLOTS.some(type => this.getAllRedByType(type));
  }

  getAllStarCanUpRed(): boolean {
    return SLOTS.some(type => this.getAllStarRedByType(type));
  }

  getCurGroupAllHighRed(): boolean {
    return SLOTS.some(type => this.getHighQualityRed(type));
  }

  getCurGroupAllNewRed(): boolean {
    return SLOTS.some(type => this.getNewReliqueRedByType(this.reliqueData.setGroupId, type));
  }

  // What waits in the draws

  get adsLeft(): number {
    // Never below 0, even when the counter has passed the limit: 3 allowed and 4 counted give 0.
    return Math.max(
      0,
      sys().reliqueCfgRef.drawAd - playerData.cycle.getCysNum(CycleOperType.Day0_relique_ad),
    );
  }

  getAdsRed(): boolean {
    return this.adsLeft > 0;
  }

  getLuckyDrawRed(kind: number): boolean {
    // Every kind other than one is judged by the price of five.
    const cost = sys().getDrawCost(kind === DrawKind.one ? DrawKind.one : DrawKind.five);
    return !!cost && canPay(cost);
  }

  getReliqueScoreRed(): boolean {
    return this.score >= sys().reliqueCfgRef.expend && hasScoreCard();
  }

  /** Outside the draws it reminds of the points until the player has been there. */
  getOtherReliqueScoreRed(): boolean {
    // initView of the draws clears the flag, after which this stays false even with enough points.
    return playerData.first_relique_score && this.getReliqueScoreRed();
  }

  /** A ranking counts the draws. */
  isOpenReliqueRankActivity(): boolean {
    // Until day 7 the answer is yes without a look at the activities; from day 8 on, one that
    // ranks relic draws has to be running.
    if (getServerOpenDay() < RANKED_DAYS) return true;
    return countedNow().some(({ rank }) => rank === ActivityRankRankType.reliqueGet);
  }
}

/** Draws for points belong to a privilege card. */
export const hasScoreCard = (): boolean =>
  playerData.activityRechargeData.checkCardEffect(PRIVILEGE_EFFECT.RELIQUE);
