/*
 * Shows the levels of one copy with their rewards, tickets and prices, and starts its fights and
 * sweeps. `init` looks up the table row and the hardest playable level, and the other methods draw
 * from these, so it has to run first. Later events either redraw the numbers or run `init` again
 * with the same id. Fights go through `CopyVisits`, which is handed `getReward` for what was won,
 * while sweeps call `copyApi` directly. The box copy pays for sweeps with gold or videos, the
 * others with tickets, and the halo copy puts a choice of buffs before its waves.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import type { Vec3 } from '#engine/vec3';
import { gameApi, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import {
  getLocalStorage,
  getServerOpenDay,
  setLocalStorage,
  setNodeGray,
  setSprite,
  showCommonReward,
  showPropSourceView,
} from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';
import { watchVideo } from '#ui/widgets/video';
import type { CopyEndReply } from '../copy-api';
import { clearedLevel, hasTicket, ticketLimit } from '../copy-data';
import type { CopyFightParams, CopyHelper } from '../fight/copy-fight';
import { CopyVisits } from '../fight/copy-visits';
import { fetchTickets } from '../hub/tickets';
import type { CopyLevelRow, CopyRow } from '../rows';
import { type Videos, videosOf, watchForTicket } from '../ticket-videos';
import { HaloBuffs } from './halo-buffs';

/**
 * These two copies have branches of their own below; whatever other id is shown takes the general
 * path.
 */
const { halo, pot } = FubenType;
const { ItemIdGold } = ItemIdStatic;
/**
 * Sweeps for gold and sweeps for videos are counted apart, so using up one kind leaves the other.
 */
const { Day0_copyBoxSweep, Day0_copyBoxSweepAd } = CycleOperType;
/** Where the videos for sweeps of the box copy are shown. */
const SWEEP_VIDEO = 1001;

/** 1 while buffs of the halo copy are chosen by themselves. */
const AUTO_CHOICE = '__temp_halo_copy_auto_select';

/**
 * Colours of the gold price: this one while the bag covers it, the next when it doesn't.
 */
const ENOUGH = '#4B4639';
const TOO_LITTLE = '#EB3800';

/** The screen of the box, diamond and halo copies: a level to be fought or swept, and what it brings. */
export class CopyView extends ViewObject {
  title = ref(Label);
  lvLabel = ref(Label);
  countLabel = ref(Label);
  /** Switch of the halo copy, and its tick. */
  node_pick = ref(Node);
  select = ref(Node);
  btn_left = ref(Node);
  btn_right = ref(Node);
  btn_lingquanniu02 = ref(Button);
  btSd = ref(Node);
  lab_sd = ref(Label);
  btn_layout = ref(Node);
  btn_ads = ref(Node);
  /** Videos left, on each button that plays one. */
  ads_num = refs(Label);
  content = ref(Node);
  content1 = ref(Node);
  item_pref = ref(Prefab);
  ticket = ref(Node);
  icon = ref(Sprite);
  pic = ref(Sprite);
  levelLockTips = ref(Label);
  /** What the next sweep of the box copy costs, and how many are left. */
  sweepCostNode = ref(Node);
  itemicon = ref(Node);
  price = ref(Label);
  sweepCost = ref(RichText);
  sweepAdBtn = ref(Node);

  /**
   * Counts from 1, like `maxLevel`, whereas the array of levels counts from 0.
   */
  curLevel = 1;
  maxLevel = 1;
  __copyRef!: CopyRow;
  /**
   * 0 until `init` has run, which is how `init` knows its first call.
   */
  __copyId = 0;
  visits!: CopyVisits;

  init(copyId: number): void {
    // `#refresh` comes through `init` again, so the visits and the subscriptions are made on the
    // first call only. `visits` therefore keeps the id of that call.
    if (!this.__copyId) {
      this.visits = new CopyVisits(copyId as FubenType, this.getReward);
      overallEventTarget.on('CopyEndEvent', this.#refresh, this);
      overallEventTarget.on('BagItemChange', this.#flush, this);
      // A privilege card makes room for more tickets.
      overallEventTarget.on('UpdateActivityRecharge', this.#flush, this);
      overallEventTarget.on('CycleTimeChange', this.#renew, this);
      void fetchTickets();
    }
    this.__copyId = copyId;
    this.__copyRef = sysData.sysCopy.getCopyRefById(copyId)!;
    // With 4 levels cleared this is 5 if the fifth level has opened on the server, and otherwise
    // stays 4. With none cleared it is 1.
    this.maxLevel = sysData.sysCopy.getMaxLevel(copyId, clearedLevel(copyId));
    this.title.text = this.__copyRef.name;
    void setSprite(this.pic, `sprite/copyIcon/${this.__copyRef.pic}`);
    // A sweep takes the level below the hardest, so at `maxLevel` 1 there is nothing to sweep.
    this.btSd.active = this.maxLevel > 1;
    this.#showLevel(this.maxLevel);
    // Has to follow the new `maxLevel`, on which the video button for sweeps depends.
    this.#flush();
    this.node_pick.active = copyId === halo;
    this.#showAutoChoice();
  }

  #refresh = (): void => this.init(this.__copyId);

  /** With a new day come new sweeps and videos, and perhaps a level. */
  #renew = (): void => {
    // Kept before the refresh, since `init` overwrites both and jumps to the hardest level.
    const { curLevel, maxLevel } = this;
    this.#refresh();
    // Who was looking at level 2 of 5 stays there; if level 6 has just opened, the screen remains
    // on 6.
    if (this.maxLevel === maxLevel) this.#showLevel(curLevel);
  };

  get #level(): CopyLevelRow | undefined {
    return this.__copyRef.copyLevelRefs[this.curLevel - 1];
  }

  // Levels

  #showLevel(level: number): void {
    const { maxLevel } = this;
    // Keeps the level between 1 and `maxLevel`, so the arrows can pass a neighbour without
    // checking it.
    this.curLevel = Math.min(Math.max(1, level), maxLevel);
    this.lvLabel.text = `第${this.curLevel}层`;
    this.btn_left.active = this.curLevel > 1;
    this.btn_right.active = this.curLevel < maxLevel;
    // Only the hardest level can be fought from here; on lower ones the player can just look and
    // sweep.
    this.btn_lingquanniu02.node.active = this.curLevel === maxLevel;
    this.lab_sd.text = this.curLevel < maxLevel ? '扫荡' : '扫荡上一难度';
    this.createReward(this.curLevel);
    this.#showLock();
  }

  onclickAdd(): void {
    this.#showLevel(this.curLevel + 1);
  }

  onclickReduce(): void {
    this.#showLevel(this.curLevel - 1);
  }

  /** Levels of the box copy ask for a level of the role. */
  #showLock(): void {
    const needed = this.#level?.unlockingConditions3 ?? 0;
    // A level that names no role level needs 0, which everybody has. If it needs 30, a role of
    // level 29 is locked out and one of level 30 is not.
    const isLocked = this.__copyId === pot && (playerData.role._roleData.level ?? 1) < needed;
    this.btn_lingquanniu02.interactable = !isLocked;
    setNodeGray(this.btn_lingquanniu02.node, isLocked);
    this.levelLockTips.node.active = isLocked && this.curLevel === this.maxLevel;
    this.levelLockTips.text = `${needed}级解锁`;
  }

  /** The server lets nobody fight twice in a level of the box copy. */
  #tellWhenNext(): void {
    // Index `maxLevel` holds the level after the hardest playable one: with `maxLevel` 5 it is
    // level 6. No row there means that the ladder is finished.
    const next = this.__copyRef.copyLevelRefs[this.maxLevel];
    const days = (next?.unlockingConditions ?? 0) - getServerOpenDay();
    if (!next) this.viewManage.showTips('已全部通关');
    else if (days > 0) this.viewManage.showTips(`${days}天后开放`);
  }

  createReward(level: number): void {
    // A level without a row falls back to empty lists, so both contents are still filled, with
    // nothing.
    const { award = [], award2 = [] } = this.__copyRef.copyLevelRefs[level - 1] ?? {};
    const fill = (content: Node, rewards: readonly ItemPair[]) =>
      showRows(content, this.item_pref, rewards, PropItem, (cell, reward) => cell.setData(reward));
    fill(this.content, award);
    fill(this.content1, award2);
    this.content1.active = award2.length > 0;
  }

  // Tickets and videos

  get #tickets(): number {
    const { item } = this.__copyRef;
    return item ? playerData.bag.getAmount(item) : 0;
  }

  /** Videos of today: for sweeps in the box copy, else for tickets. */
  get #videos(): Videos {
    if (this.__copyId !== pot) return videosOf(this.__copyRef);
    const all = sysData.sysCopy.copyParamRef.potCopyAd;
    // With 3 videos a day and 1 watched, 2 are left; the floor of 0 holds if the counter exceeds
    // the table's limit.
    return { all, left: Math.max(0, all - playerData.cycle.getCysNum(Day0_copyBoxSweepAd)) };
  }

  /**
   * An arrow field, like `#refresh` and `#renew`, because it is handed over as a bare function and
   * needs its `this`.
   */
  #flush = (): void => {
    this.flushItem();
    this.flushSweepItem();
  };

  flushItem(): void {
    const { item } = this.__copyRef;
    this.ticket.active = !!item;
    if (item) setItemIcon(this.icon, item);
    this.countLabel.text = `${this.#tickets}/${ticketLimit(this.__copyId)}`;
    // The two nodes exclude each other: either the copy can be entered, or a video is offered in
    // place of that.
    this.btn_layout.active = this.#canEnter;
    this.btn_ads.active = !this.#canEnter;
    const { all, left } = this.#videos;
    for (const label of this.ads_num) label.text = `${left}/${all}`;
  }

  /** Sweeps of the box copy get dearer from time to time. */
  flushSweepItem(): void {
    const { itemicon, price, sweepAdBtn, sweepCost, sweepCostNode } = this;
    const isBox = this.__copyId === pot;
    sweepCostNode.active = isBox;
    sweepCost.node.active = isBox;
    // `onclickAds` checks only the videos left, so hiding the button at `maxLevel` 1 is what keeps
    // a video from being spent on a sweep of level 0.
    sweepAdBtn.active = isBox && this.#videos.left > 0 && this.maxLevel > 1;
    if (!isBox) return;
    const { potCopyCost } = sysData.sysCopy.copyParamRef;
    const used = playerData.cycle.getCysNum(Day0_copyBoxSweep);
    // Prices stand in the order of the day's sweeps. With [0, 50, 100] and 1 sweep used, the next
    // costs 50 and 2 of 3 are left; after 3 the lookup gives undefined, which means no more today.
    const cost = potCopyCost[used];
    // Hides the gold icon both for a free sweep and when none is left, as the text then holds no
    // number.
    itemicon.active = !!cost;
    if (cost === undefined) price.text = '今天扫荡次数已用完';
    else price.text = cost === 0 ? '首次免费' : String(cost);
    price.color = playerData.bag.getAmount(ItemIdGold) >= (cost ?? 0) ? ENOUGH : TOO_LITTLE;
    const left = potCopyCost.length - used;
    sweepCost.text = `今日次数：<color=#4b4639>${left}</color>/${potCopyCost.length}`;
  }

  onclickAds(): void {
    if (this.__copyId !== pot) watchForTicket(this.__copyRef);
    else if (this.#videos.left === 0) this.viewManage.showTips('今日广告次数已用完');
    else {
      // The sweep runs in the callback of the video and adds to the counter for videos, so it
      // leaves the gold prices as they are.
      watchVideo(SWEEP_VIDEO, () => {
        this.viewManage.showTips('广告观看完成');
        return this.#sweep(Day0_copyBoxSweepAd, true);
      });
    }
  }

  // Sweeping

  async onSaoDang(): Promise<void> {
    if (this.maxLevel <= 1) this.viewManage.showTips('还未通关无法进行扫荡');
    else if (this.__copyId !== pot) {
      // `#hasTicket` tells the player itself what is lacking, as `#canPaySweep` does below, so a
      // refusal needs nothing more here.
      if (this.#hasTicket()) await this.#sweep();
    } else if (this.#canPaySweep()) await this.#sweep(Day0_copyBoxSweep);
  }

  /** The box copy has tickets to be shown, and asks for none. */
  get #canEnter(): boolean {
    return this.__copyId === pot || hasTicket(this.__copyId);
  }

  #hasTicket(): boolean {
    if (this.#canEnter) return true;
    this.viewManage.showTips(`${sysData.sysItem.getItemCfg(this.__copyRef.item!)?.name}不足`);
    return false;
  }

  #canPaySweep(): boolean {
    // Looks up the same price as `flushSweepItem`. This method only checks it and deducts nothing.
    const cost = sysData.sysCopy.copyParamRef.potCopyCost[playerData.cycle.getCysNum(Day0_copyBoxSweep)];
    // Has to come before the comparison: gold < undefined is false, so a used-up day would
    // otherwise count as paid.
    if (cost === undefined) this.viewManage.showTips('今日扫荡次数已用完');
    else if (playerData.bag.getAmount(ItemIdGold) < cost) showPropSourceView(ItemIdGold);
    else return true;
    return false;
  }

  async #sweep(counter?: number, isAd = false): Promise<void> {
    const { copyApi } = gameApi;
    // The level swept doesn't depend on the one on show: with `maxLevel` 5 it is level 4.
    const level = this.maxLevel - 1;
    const reply = replyOf(
      await (isAd
        ? copyApi.copyEnd(this.__copyId, level, 0, 1, undefined, 0, [], 1)
        : copyApi.copyEnd(this.__copyId, level, 0, 1)),
    );
    // Without a reply nothing is counted and no reward is shown.
    if (!reply) return;
    // Counted before the refresh, which reads the counter for the next price. Sweeps for tickets
    // pass no counter.
    if (counter) playerData.cycle.countUp(counter);
    // The view may have been closed during the request. The reward is shown even then.
    if (this.valid) this.#refresh();
    showCommonReward(reply.totalRewards ?? []);
  }

  // Fighting

  async onclickFF(): Promise<void> {
    if (!this.#hasTicket()) return;
    // A level that opens on day 5 gives 2 on day 3. One without a day gives a number below 1 once
    // the server is open, and so passes.
    const days = (this.#level?.unlockingConditions ?? 0) - getServerOpenDay();
    if (days > 0) {
      this.viewManage.showTips(`${days}天后开放`);
      return;
    }
    // Kept across the wait, because a fight that ends runs `init`, which may move `curLevel` on to
    // another level.
    const level = this.curLevel;
    const isFought = await this.visits.challenge(level, () => this.#rules);
    // The hint is for a box level that was cleared before and has not been fought now; it says
    // when the next one comes.
    if (!isFought && this.__copyId === pot && level <= clearedLevel(pot)) this.#tellWhenNext();
  }

  get #rules(): CopyFightParams {
    const { map, name, Ttime = 0 } = this.__copyRef;
    const { baseCamp = [], level } = this.#level ?? {};
    const rules = {
      title: name,
      seconds: Ttime,
      map,
      monsterGroups: baseCamp,
      level,
    };
    if (this.__copyId !== halo) return rules;
    // Made anew whenever the rules are read, so the buffs won and those already offered don't
    // carry over to the next rules.
    const buffs = new HaloBuffs();
    return {
      ...rules,
      // The wave's monsters are brought only once the choice is made. The switch is read at each
      // wave, so a change during the fight counts from the next one.
      wave: (fight, _, camp) => buffs.offer(fight, this.#isAuto, () => fight.bring(camp)),
    };
  }

  getReward = async ({ totalRewards = [] }: CopyEndReply, fight: CopyHelper, from: Vec3): Promise<void> => {
    // The reward window waits until the drops have been played out.
    await fight.dropRewards(totalRewards, from);
    showCommonReward(totalRewards);
  };

  // Buffs of the halo copy

  onclickPick(): void {
    setLocalStorage(AUTO_CHOICE, this.#isAuto ? '0' : '1');
    this.#showAutoChoice();
  }

  /**
   * Anything but '1' is off, also when nothing has been stored yet.
   */
  get #isAuto(): boolean {
    return getLocalStorage(AUTO_CHOICE) === '1';
  }

  #showAutoChoice(): void {
    this.select.active = this.#isAuto;
  }
}
