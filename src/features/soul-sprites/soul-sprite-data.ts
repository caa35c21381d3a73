/*
 * Holds what the client knows of the player's sprites and carries out each action on them with the
 * server. An action sends a request and changes the lists only when an answer has come, then emits
 * events on which screens redraw. Answers about single seats go through `updateSoulSpriteData`,
 * while `initSoulSpriteData` replaces everything at once. Swaps and level changes run inside
 * `#change`, so that the hero's totals follow. Locks are stored apart, by seat, and have to be
 * moved or cleared along with the sprites. Buffs, attributes and red points are not stored but
 * worked out from the lists at each call.
 */
import { BuffData } from '#battle/buffs/buff-data';
import { GameRoute } from '#messages/game-route';
import type { SoulCallInfo, SoulCollected, SoulSpirit } from '#messages/records/soul-spirit';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton, type FunctionOpenId, Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { entriesOf, mergeStatsData, type StatsEntry, showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips, isConfirmed } from '#ui/widgets/confirm';
import { isLocked, setLocked } from './locks';
import { SoulCall } from './rows';
import { attributesOf, bestSeated, emptySeat, FIGHT_SEATS, levelPrice, type Seat, seatOf } from './seats';

declare module '#state/player-data' {
  interface PlayerData {
    soulSpriteData: SoulSpriteData;
  }
}

declare module '#state/event-payloads' {
  interface EventPayloads {
    SoulSpriteCallNew: [slot: number];
    /**
     * The slot is the seat that keeps the result; `isExperience` is true if at least one of the
     * two was an experience sprite.
     */
    SoulSpriteMerge: [slot: number, isExperience: boolean];
    ActiveSoulSpriteCollect: [];
    SoulSpretUnlock: [];
  }
}

const {
  connector_soulSpiritHandler_soulSpiritInfo: INFO,
  connector_soulSpiritHandler_soulSpiritCallInfo: CALL_INFO,
  connector_soulSpiritHandler_callNewOne: CALL,
  connector_soulSpiritHandler_mergeNewOne: MERGE,
  connector_soulSpiritHandler_swapSeat: SWAP,
  connector_soulSpiritHandler_levelUp: LEVEL_UP,
  connector_soulSpiritHandler_resetLevel: RESET,
  connector_soulSpiritHandler_collectActive: COLLECT,
  connector_soulSpiritHandler_unlockSlot: UNLOCK,
  connector_soulSpiritHandler_transferSoul: TRANSFER,
} = GameRoute;

/** The functions that open the fight seats. */
const seatFunctions: Readonly<Record<number, FunctionOpenId>> = {
  [-1]: Functions.SOUL_SPRITES,
  [-2]: Functions.SECOND_SEAT,
  [-3]: Functions.THIRD_SEAT,
};

const Question = { seat: 270_002, call: 270_003, merge: 270_004 } as const;

/** Merging two sprites of this quality or a better one is worth a question. */
const PRECIOUS = 5;

const sys = () => sysData.sysSoulSprite;
const inGold = (price: number) => `${price}勾玉`;

/** In place of the entry with the same key, or at the end. */
function put<T, K extends keyof T>(entries: T[], entry: T, key: K): void {
  // An old entry is replaced, not changed in place, so whoever still holds the old object sees its
  // old values.
  const at = entries.findIndex(each => each[key] === entry[key]);
  if (at < 0) entries.push(entry);
  else entries[at] = entry;
}

/** Companions of the hero: three fight beside him, the others wait in the bag. */
export class SoulSpriteData {
  fightList: Seat[] = [];
  /** One for each open seat. */
  bagSlotList: Seat[] = [];
  callList: Required<SoulCallInfo>[] = [];
  /** Status 0: its reward waits. */
  collectList: Required<SoulCollected>[] = [];
  /**
   * Highest open slot of the bag, which is also the number of open seats, since they count from 1.
   * It fixes the price of the next one too.
   */
  maxSlot = 0;
  /** Won while the bag was full. The server seats them as soon as there is room and it is asked. */
  #waiting = 0;
  #asking: Promise<boolean> | null = null;
  /** As long as nobody knows whether a swap has happened. */
  #settleLocks: (() => void) | null = null;

  constructor() {
    overallEventTarget.on('updateDayAlarmClock', this.refreshCalls, this);
  }

  initFightList(list: readonly SoulSpirit[] = []): void {
    this.fightList = list.map(seatOf);
  }

  /** Those who ask at the same time get the same answer. */
  getSoulSpriteInfo(): Promise<boolean> {
    // Cleared when the request ends, with or without success; otherwise later calls would get the
    // old answer for good.
    this.#asking ??= this.#fetch().finally(() => {
      this.#asking = null;
    });
    return this.#asking;
  }

  /**
   * Without an answer the lists stay as they were and the result is false.
   */
  async #fetch(): Promise<boolean> {
    const reply = await gameApi.ask(INFO, {});
    if (reply) this.initSoulSpriteData(reply);
    return reply !== undefined;
  }

  /**
   * The seats have to be replaced before `#settleLocks` runs, because it looks up who sits where
   * now. The event comes last, so that listeners read the finished state.
   */
  initSoulSpriteData(info: ReplyOf<'connector.soulSpiritHandler.soulSpiritInfo'>): void {
    const { fightList, bagSlotList = [], callList = [], collectList = [], maxSlot = 0 } = info;
    this.initFightList(fightList);
    this.bagSlotList = bagSlotList.map(seatOf);
    this.#setCalls(callList);
    this.#setCollected(collectList);
    this.maxSlot = maxSlot;
    this.#tellWaiting(info.waiting ?? 0);
    this.#settleLocks?.();
    this.#settleLocks = null;
    overallEventTarget.emit('ChangeFuncIcon');
  }

  /**
   * Compares with the number known so far: from 0 to 2 tells of a full bag, from 2 to 1 of a
   * sprite that has moved in, and an equal number says nothing.
   */
  #tellWaiting(waiting: number): void {
    if (waiting > this.#waiting) viewManage.showTips('魂灵背包已满，新魂灵将在有空位时入住');
    else if (waiting < this.#waiting) viewManage.showTips('等候的魂灵已入住背包');
    this.#waiting = waiting;
  }

  /** A seat has become free. */
  #seatWaiting = (): void => {
    // An answer that changes several seats queues this several times. The first run starts the
    // request and the others join it through `#asking`.
    if (this.#waiting > 0 && this.getLeftSoulBag() > 0) void this.getSoulSpriteInfo();
  };

  #setCalls(calls: readonly SoulCallInfo[]): void {
    this.callList = calls.map(({ type = 0, count = 0 }) => ({ type, count }));
  }

  #setCollected(collected: readonly SoulCollected[]): void {
    this.collectList = collected.map(({ soulId = 0, status = 0 }) => ({ soulId, status }));
  }

  /** Sprites have come as items, or a lost answer may have changed something. */
  async refresh(): Promise<void> {
    // While the function is closed nothing is asked, and the lists keep what they have.
    if (sysData.sysFuncOpen.IsOpenFunction(Functions.SOUL_SPRITES)) await this.getSoulSpriteInfo();
  }

  // What there is

  getCallSoulInfo(type: number): Required<SoulCallInfo> | undefined {
    return this.callList.find(call => call.type === type);
  }

  getBagSoulSpriteCunt(): number {
    return this.bagSlotList.filter(({ soulId }) => soulId > 0).length;
  }

  getLeftSoulBag(): number {
    // With 12 open seats and 9 sprites in the bag, 3 are left. Sprites in the fight do not count.
    return this.maxSlot - this.getBagSoulSpriteCunt();
  }

  getSoulActiveStatus(soulId: number): Required<SoulCollected> | undefined {
    return this.collectList.find(entry => entry.soulId === soulId);
  }

  getFightSoulSprite(): Seat | undefined {
    return bestSeated(this.fightList);
  }

  /**
   * The sign of the slot picks the list. A slot without an entry gives an empty seat of that
   * number, so callers can read `soulId` without a check.
   */
  seatAt(slot: number): Seat {
    const seats = slot < 0 ? this.fightList : this.bagSlotList;
    return seats.find(seat => seat.slot === slot) ?? emptySeat(slot);
  }

  #empty(slot: number): void {
    this.updateSoulSpriteData(emptySeat(slot));
    // The lock belongs to the seat in storage. If it stayed, the next sprite to sit here would be
    // locked without the player's doing.
    setLocked(slot, false);
  }

  #collected(entry: SoulCollected | undefined): void {
    // Answers may come without a new collection entry; then the id is 0 and the list stays
    // untouched.
    const { soulId = 0, status = 0 } = entry ?? {};
    if (soulId > 0) put(this.collectList, { soulId, status }, 'soulId');
  }

  /** Changes seats, and has the totals of the hero follow. */
  #change(change: () => void): void {
    // Adds only the difference: a score of 500 before and 620 after adds 120. `change` has to
    // finish its work at once, because the new score is read right after it, without waiting.
    const before = this.getFightScore();
    change();
    playerData.attr.addOrreduce(this.getFightScore() - before);
    overallEventTarget.emit('AttrChange');
  }

  // Calls

  async onCallSoulSprite(type: number): Promise<void> {
    const row = sys().getSoulSpriteSummonCfg(type);
    const call = this.getCallSoulInfo(type);
    // Until the call list has arrived from the server there is no entry, and the tap has no
    // effect.
    if (!row || !call) return;
    if (this.getLeftSoulBag() <= 0) {
      viewManage.showTips('空余位置不足！');
      return;
    }
    const hasItem = playerData.bag.getAmount(row.costItem) > 0;
    // An item or a free call goes ahead without a question. Gold comes last, and only for the fine
    // call: with no item, no free call, a price of 100 and 250 in gold, the player is asked first.
    // The great call ignores a free count and needs its item.
    const isPaid = hasItem || (type !== SoulCall.great && call.count > 0);
    const isForGold = type === SoulCall.fine && playerData.bag.getAmount(ItemIdStatic.ItemIdGold) >= row.cost;
    if (isPaid) await this.onRequestCallInfo(type);
    else if (isForGold)
      confirmByTips(Question.call, () => void this.onRequestCallInfo(type), { values: [inGold(row.cost)] });
    else viewManage.showTips('道具不足！');
  }

  async onRequestCallInfo(type: number): Promise<void> {
    const reply = await gameApi.askOnce(CALL, { type });
    if (!reply) return;
    // What was paid is booked before the check for a sprite, so it counts even if the answer
    // brings none.
    void playerData.bag.resultData(reply.costItemList);
    const { callInfo, newSoulSpirit, newActiveSoul } = reply;
    if (callInfo && newSoulSpirit) this.updateCallSoulInfo(callInfo, newSoulSpirit, newActiveSoul);
  }

  updateCallSoulInfo(call: SoulCallInfo, sprite: SoulSpirit, collected?: SoulCollected): void {
    const { type = 0, count = 0 } = call;
    // Count, seat and collection are stored before the event, since the main view then redraws and
    // looks for the new sprite in its seat.
    put(this.callList, { type, count }, 'type');
    const seat = seatOf(sprite);
    this.updateSoulSpriteData(seat);
    this.#collected(collected);
    overallEventTarget.emit('SoulSpriteCallNew', seat.slot);
  }

  /** A new day brings free calls. */
  async refreshCalls(): Promise<void> {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.SOUL_SPRITES)) return;
    const reply = await gameApi.ask(CALL_INFO, {});
    if (!reply) return;
    // Replaces only the counts of calls. The seats are not part of this answer.
    this.#setCalls(reply.callList ?? []);
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.wuhun);
  }

  // Seats

  async onMergeSoulSprite(slot: number, target: Seat, from: number, source: Seat): Promise<void> {
    // Unknown ids drop out of `rows`, so both checks below look only at sprites that the table
    // has.
    const rows = [target, source].flatMap(({ soulId }) => sys().getSoulSpriteCfg(soulId) ?? []);
    const isExperience = rows.some(({ exp }) => exp > 0);
    const merge = () => this.requestMergeSoulSprite(slot, from, isExperience);
    // Two sprites of quality 4 merge at once, two of quality 5 raise the question. An experience
    // sprite is swallowed without one, whatever its partner's quality.
    if (isExperience || rows.every(({ quality }) => quality < PRECIOUS)) await merge();
    else confirmByTips(Question.merge, () => void merge());
  }

  async requestMergeSoulSprite(slot: number, from: number, isExperience: boolean): Promise<void> {
    // `slot1` keeps the merged sprite and `slot2` is emptied. `updateMergeSoulSpriteData` relies
    // on the same order.
    const reply = await gameApi.askOnce(MERGE, { slot1: slot, slot2: from });
    if (!reply) return;
    const { newSoulSpirit, newActiveSoul } = reply;
    this.updateMergeSoulSpriteData(slot, from, newSoulSpirit, newActiveSoul);
    overallEventTarget.emit('SoulSpriteMerge', slot, isExperience);
    const row = sys().getSoulSpriteCfg(newSoulSpirit?.soulId ?? 0);
    // Experience sprites are not celebrated, and neither are merges that only fed one.
    const isShown = row && row.exp === 0 && sys().soulSpriteParametersRef.promptQuality.includes(row.quality);
    if (!isExperience && isShown) presentSprite(row.id, newSoulSpirit?.level);
  }

  updateMergeSoulSpriteData(
    slot: number,
    from: number,
    merged: SoulSpirit | undefined,
    collected?: SoulCollected,
  ): void {
    // The result is filed under the target's slot, whatever slot the answer itself names.
    if (merged) this.updateSoulSpriteData({ ...merged, slot });
    this.#empty(from);
    this.#collected(collected);
  }

  /** Turns the sprite of a seat into another, for the one of a second seat and some items. */
  async transferSoul(costSlot: number, otherSlot: number, targetSoulId: number): Promise<boolean> {
    const reply = await gameApi.askOnce(TRANSFER, { costSlot, otherSlot, targetSoulId });
    if (!reply) return false;
    void playerData.bag.resultData(reply.costItemList);
    // `otherSlot` keeps its seat and gets the new id, while `costSlot` gives up its sprite.
    this.onChangeSoulSpriteData(otherSlot, targetSoulId, costSlot, reply.newActiveSoul);
    return true;
  }

  onChangeSoulSpriteData(slot: number, soulId: number, cleared: number, collected?: SoulCollected): void {
    // Only the id changes; level and learnt experience stay with the seat's sprite.
    this.updateSoulSpriteData({ ...this.seatAt(slot), soulId });
    this.#empty(cleared);
    this.#collected(collected);
    overallEventTarget.emit('ChangeFuncIcon');
  }

  async onSwapSoulSpriteSeat(slot1: number, slot2: number): Promise<void> {
    // Has to happen before the request: while it runs, either sprite may be in either seat, and a
    // merge must not swallow a locked one.
    const settleLocks = this.#lockBoth(slot1, slot2);
    // Kept for the case without an answer: the full information asked for below then settles the
    // locks. If that fails too, both seats stay locked until a later one arrives.
    this.#settleLocks = settleLocks;
    const reply = await gameApi.ask(SWAP, { slot1, slot2 });
    if (!reply) {
      // They may have changed places all the same.
      await this.getSoulSpriteInfo();
      return;
    }
    // A swap can bring a sprite into the fight or take one out, so the hero's totals may change.
    this.#change(() => this.updateSwapSoulSpriteData(reply.slotList));
    settleLocks();
    // If it were left in place, the next full answer would put back the locks of this moment over
    // those that the player has set since.
    this.#settleLocks = null;
    overallEventTarget.emit('SoulSpriteSwap');
    overallEventTarget.emit('ChangeFuncIcon');
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.wuhun);
  }

  updateSwapSoulSpriteData(seats: readonly SoulSpirit[] = []): void {
    for (const seat of seats) this.updateSoulSpriteData(seat);
  }

  /** Until it is known who sits where, a lock of one of them holds for both. The answer puts the locks right. */
  #lockBoth(slot1: number, slot2: number): () => void {
    // Example: seat 3 is locked and seat 7 is not. Both are locked for now. If seat 3 then holds
    // what seat 7 held, compared by id, level and experience, the lock ends up on 7; if not, it
    // returns to 3.
    const [first, second] = [isLocked(slot1), isLocked(slot2)];
    const { soulId, level, exp } = this.seatAt(slot2);
    setLocked(slot1, first || second);
    setLocked(slot2, first || second);
    return () => {
      const now = this.seatAt(slot1);
      // The former locks are restored first, since `changeLockState` exchanges what is stored.
      // With both seats still locked, the exchange would change nothing.
      setLocked(slot1, first);
      setLocked(slot2, second);
      if (now.soulId === soulId && now.level === level && now.exp === exp) this.changeLockState(slot1, slot2);
    };
  }

  /** A lock goes with its sprite. */
  changeLockState(slot1: number, slot2: number): void {
    // Both are read before either is written, or the second would get back its own value.
    const [first, second] = [isLocked(slot1), isLocked(slot2)];
    setLocked(slot1, second);
    setLocked(slot2, first);
  }

  updateSoulSpriteData(entry: SoulSpirit): void {
    // Missing fields become 0, so an entry without `soulId` empties its seat. A negative slot goes
    // to the fight list, others to the bag.
    const seat = seatOf(entry);
    put(seat.slot < 0 ? this.fightList : this.bagSlotList, seat, 'slot');
    // Once the others of the same answer are in their places.
    if (this.#waiting > 0) void Promise.resolve().then(this.#seatWaiting);
  }

  /** One seat after the other: each further one costs more, and the answer says nothing of what it has cost. */
  onUnlockSlot = oneAtATime(async (): Promise<void> => {
    const { packNumbers, packUnlock } = sys().soulSpriteParametersRef;
    // With 10 seats at first and `maxSlot` 12, two have been bought, and the next costs
    // `packUnlock[2]`. Past the end of the list the price is undefined: all seats are open.
    const price = packUnlock[this.maxSlot - packNumbers];
    if (price === undefined) viewManage.showTips('已达最大解锁数量');
    else if (playerData.bag.getAmount(ItemIdStatic.ItemIdGold) < price) viewManage.showTips('勾玉不足');
    else if (await isConfirmed(Question.seat, { values: [inGold(price)] })) await this.#unlock(price);
  });

  async #unlock(price: number): Promise<void> {
    // A refused or lost answer leaves gold and seats as they are.
    if (!(await gameApi.askOnce(UNLOCK, {}))) return;
    playerData.bag.reducePopNum(ItemIdStatic.ItemIdGold, price);
    this.maxSlot++;
    // The new seat needs an entry as well as a higher `maxSlot`: the screen shows a seat without
    // an entry under slot 0, and drops on it are ignored.
    this.updateSoulSpriteData(emptySeat(this.maxSlot));
    overallEventTarget.emit('SoulSpretUnlock');
  }

  // Levels

  async onUpLvSoulSprite(slot: number): Promise<void> {
    const reply = await gameApi.askOnce(LEVEL_UP, { slot });
    // `slot` in the answer is not a number but the whole seat with its new level. The same holds
    // for the reset.
    if (!reply?.slot) return;
    void playerData.bag.resultData(reply.costItemList);
    this.#levelChanged(reply.slot);
  }

  async onResetSoulSpriteLv(slot: number): Promise<void> {
    const reply = await gameApi.askOnce(RESET, { slot });
    if (!reply?.slot) return;
    const { expItems = [] } = reply;
    // The items that come back are added to the bag and also shown to the player as a reward.
    void playerData.bag.resultData(expItems);
    showCommonReward(expItems);
    this.#levelChanged(reply.slot);
  }

  #levelChanged(entry: SoulSpirit): void {
    // Needed for sprites in the fight, whose attributes depend on the level. For one in the bag
    // the difference is 0.
    this.#change(() => this.resetSoulSpriteData(entry));
    // A level may have brought a gift.
    overallEventTarget.emit('ChangeBuffEffect');
    overallEventTarget.emit('SoulSpriteUpLv', seatOf(entry));
  }

  resetSoulSpriteData(entry: SoulSpirit): void {
    this.updateSoulSpriteData(entry);
  }

  // Collection

  /** 0 claims all rewards that wait. */
  async onActiveCollect(soulId: number): Promise<void> {
    const reply = await gameApi.askOnce(COLLECT, { soulId });
    if (!reply) return;
    const { collectList = [], collectRewards = [] } = reply;
    // The answer brings the whole list, so claiming one reward and claiming them all need the same
    // handling.
    this.#setCollected(collectList);
    void playerData.bag.resultData(collectRewards);
    showCommonReward(collectRewards);
    overallEventTarget.emit('ActiveSoulSpriteCollect');
  }

  // What the hero has of them

  getBuff(): BuffData[] {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.SOUL_SPRITES)) return [];
    return this.fightList.flatMap(({ soulId, level }) => {
      const row = sys().getSoulSpriteCfg(soulId);
      const unlocks = sys().getSoulSpriteQualityCfg(row?.quality ?? 0)?.magicListUnlock ?? [];
      // A buff works from the level at the same index in `magicListUnlock`. With 1, 20 and 40
      // there, a sprite of level 25 gives its first two buffs. A buff without an unlock level
      // stays off, because no level reaches infinity.
      const active = row?.magicList.filter((_, i) => level >= (unlocks[i] ?? Number.POSITIVE_INFINITY)) ?? [];
      return active.map(id => new BuffData(sysData.sysSkill.findBuffById(id)));
    });
  }

  getFightOnAttrs(): StatsEntry[] {
    const entries = entriesOf(attributesOf(this.fightList, sys()));
    return mergeStatsData(entries, []);
  }

  getFightScore(): number {
    const worthOf = (id: number) => sysData.sysEquip.findByAttrId(id);
    // Each attribute counts with its worth: 100 of one worth 2 and 30 of one worth 5 give 350.
    // `#change` compares these sums.
    return attributesOf(this.fightList, sys()).reduce((sum, [id, value]) => sum + value * worthOf(id), 0);
  }

  // What waits

  /** Only seats in the fight have a red point: sprites in the bag can wait. */
  getFightOnRed(slot: number): boolean {
    // Looks in the fight list alone, so a slot of the bag counts as empty here and gives false.
    const seat = this.fightList.find(each => each.slot === slot) ?? emptySeat(slot);
    const row = sys().getSoulSpriteCfg(seat.soulId);
    // At the highest level there is no red point, however many items the bag holds.
    if (!row || seat.level >= sys().getSoulSpriteLvMax(row.quality)) return false;
    const price = levelPrice(seat, sys());
    return (
      price !== undefined && playerData.bag.getAmount(sys().soulSpriteParametersRef.levelUpItem) >= price
    );
  }

  isSeatOpen(slot: number): boolean {
    // Slots of the bag have no function and are open up to `maxSlot`. Fight seats depend on their
    // function alone, so their negative numbers are not compared with it.
    const functionId = seatFunctions[slot];
    return functionId === undefined ? slot <= this.maxSlot : sysData.sysFuncOpen.IsOpenFunction(functionId);
  }

  /** An open fight seat is empty. */
  getFightSlotRed(slot: number): boolean {
    return this.isSeatOpen(slot) && this.seatAt(slot).soulId === 0;
  }

  getAllFightonRed(): boolean {
    return FIGHT_SEATS.some(slot => this.getFightOnRed(slot));
  }

  getAllFightSlotRed(): boolean {
    return FIGHT_SEATS.some(slot => this.getFightSlotRed(slot));
  }

  /** A call can be made that takes no gold. */
  getCallRed(type: number): boolean {
    const row = sys().getSoulSpriteSummonCfg(type);
    const call = this.getCallSoulInfo(type);
    // Follows the conditions of `onCallSoulSprite` apart from gold. Both have to change together,
    // or the red point would promise a call that is then refused.
    if (!row || !call || this.getLeftSoulBag() <= 0) return false;
    return playerData.bag.getAmount(row.costItem) > 0 || (type !== SoulCall.great && call.count > 0);
  }

  /**
   * Goes by the types in the table; one that the server has sent no entry for gives false.
   */
  getAllCallRedPoint(): boolean {
    return sys().soulSpriteSummonRef.some(({ type }) => this.getCallRed(type));
  }

  getAllCollectRedPoint(): boolean {
    return this.collectList.some(({ status }) => status === 0);
  }
}

/** Celebrates a sprite that the player has won. */
function presentSprite(soulId: number, level = 1): void {
  // The view is loaded first and filled in the callback; a sprite without a level in the answer is
  // shown at level 1.
  viewManage.shortLoad(DRD.viewObject.soulSpriteTopView, view => {
    view.show();
    view.initView(soulId, level);
  });
}

/** The text that covers a closed fight seat. */
export const openTipsOf = (slot: number): string =>
  sysData.sysFuncOpen.getFuncOpenCfg(seatFunctions[slot] ?? 0)?.openTips ?? '';
