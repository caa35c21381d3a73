import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { optional, ref, refs } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import type { Vec3 } from '#engine/vec3';
import { gameApi } from '#startup/game-api';
import { getLocalStorage, setLocalStorage } from '#state/local-storage';
import { setNodeGray } from '#state/models';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID, PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { getServerOpenDay } from '#state/server-time';
import { setSprite } from '#state/sprites';
import { sysData } from '#state/sys-data';
import { showCommonReward, showPropSourceView } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';
import { watchVideo } from '#ui/widgets/video';
import { answer, type CopyEndReply } from '../copy-api';
import { cardBonus, clearedLevel } from '../copy-data';
import type { CopyFight } from '../fight/copy-fight';
import { CopyVisits } from '../fight/copy-visits';
import type { CopyLevelRow, CopyRow, Reward } from '../rows';

const { halo, pot } = FubenType;
const { ItemIdGold } = ItemIdStatic;
const { Day0_copyBoxSweep, Day0_copyBoxSweepAd, Day0_copyTypeDiamond, Day0_copyTypeZhenfa } = CycleOperType;
const { LIFE_CARD, MONTH_CARD } = PRIVILEGE_CARD_ID;

/** By copy: the place of its videos, what counts those of today, and what cards add to its tickets. */
const kinds: Record<
  number,
  { video: number; watched: number; effect: PRIVILEGE_EFFECT; cards: PRIVILEGE_CARD_ID[] }
> = {
  [FubenType.pot]: {
    ...{ video: 1001, watched: Day0_copyBoxSweepAd },
    ...{ effect: PRIVILEGE_EFFECT.TAOGUAN_MAX, cards: [MONTH_CARD, LIFE_CARD] },
  },
  [FubenType.diamond]: {
    ...{ video: 1002, watched: Day0_copyTypeDiamond },
    ...{ effect: PRIVILEGE_EFFECT.CHOUKA_MAX, cards: [MONTH_CARD, LIFE_CARD] },
  },
  [FubenType.halo]: {
    ...{ video: 1004, watched: Day0_copyTypeZhenfa },
    ...{ effect: PRIVILEGE_EFFECT.ZHENFA_MAX, cards: [LIFE_CARD] },
  },
};

/** 1 while buffs of the halo copy are chosen by themselves. */
const AUTO_CHOICE = '__temp_halo_copy_auto_select';

const ENOUGH = '#4B4639';
const TOO_LITTLE = '#EB3800';

const raise = (counter: number) =>
  playerData.cycle.updateData(counter, playerData.cycle.getCysNum(counter) + 1);

/** The screen of the box, diamond and halo copies: a level to be fought or swept, and what it brings. */
export class CopyView extends ViewObject {
  title = ref(Label);
  lvLabel = ref(Label);
  countLabel = ref(Label);
  /** Switch of the halo copy, and its tick. */
  node_pick = optional(Node);
  select = optional(Node);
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
  content1 = optional(Node);
  item_pref = ref(Prefab);
  ticket = ref(Node);
  icon = ref(Sprite);
  pic = ref(Sprite);
  levelLockTips = ref(Label);
  /** What the next sweep of the box copy costs, and how many are left. */
  sweepCostNode = optional(Node);
  itemicon = optional(Node);
  price = optional(Label);
  sweepCost = optional(RichText);
  sweepAdBtn = optional(Node);

  curLevel = 1;
  maxLevel = 1;
  __copyRef!: CopyRow;
  __copyId = 0;
  visits!: CopyVisits;

  override onDestroy(): void {
    overallEventTarget.offOwner(this);
  }

  init(copyId: number): void {
    if (!this.__copyId) {
      this.visits = new CopyVisits(copyId as FubenType, this.getReward);
      overallEventTarget.on('CopyEndEvent', this.#refresh, this);
      overallEventTarget.on('BagItemChange', this.flushItem, this);
    }
    this.__copyId = copyId;
    this.__copyRef = sysData.sysCopy.getCopyRefById(copyId)!;
    this.maxLevel = sysData.sysCopy.getMaxLevel(copyId, clearedLevel(copyId));
    this.title.text = this.__copyRef.name;
    void setSprite(this.pic, `sprite/copyIcon/${this.__copyRef.pic}`);
    this.btSd.active = this.maxLevel > 1;
    this.#showLevel(this.maxLevel);
    this.flushItem();
    this.flushSweepItem();
    if (this.node_pick) this.node_pick.active = copyId === halo;
    this.#showAutoChoice();
  }

  #refresh = (): void => this.init(this.__copyId);

  get #level(): CopyLevelRow | undefined {
    return this.__copyRef.copyLevelRefs[this.curLevel - 1];
  }

  // Levels

  #showLevel(level: number): void {
    const { maxLevel } = this;
    this.curLevel = Math.min(Math.max(1, level), maxLevel);
    this.lvLabel.text = `第${this.curLevel}层`;
    this.btn_left.active = this.curLevel > 1;
    this.btn_right.active = this.curLevel < maxLevel;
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

  /** Levels of the box copy ask for a level of the role, and are fought once. */
  #showLock(): void {
    const isBox = this.__copyId === pot;
    const needed = this.#level?.unlockingConditions3 ?? 0;
    let reason = '';
    if (isBox && (playerData.role._roleData.level ?? 1) < needed) reason = `${needed}级解锁`;
    else if (isBox && clearedLevel(pot) >= this.maxLevel) reason = this.#whenNext();
    this.btn_lingquanniu02.interactable = !reason;
    setNodeGray(this.btn_lingquanniu02.node, !!reason);
    this.levelLockTips.node.active = !!reason && this.curLevel === this.maxLevel;
    this.levelLockTips.text = reason;
  }

  #whenNext(): string {
    const next = this.__copyRef.copyLevelRefs[this.maxLevel];
    return next ? `${(next.unlockingConditions ?? 0) - getServerOpenDay()}天后开放` : '已全部通关';
  }

  createReward(level: number): void {
    const { award = [], award2 = [] } = this.__copyRef.copyLevelRefs[level - 1] ?? {};
    const fill = (content: Node, rewards: readonly Reward[]) =>
      showRows(content, this.item_pref, rewards, PropItem, (cell, [itemId, amount]) =>
        cell.setData({ itemId, amount }),
      );
    fill(this.content, award);
    if (this.content1) fill(this.content1, award2);
  }

  // Tickets and videos

  get #tickets(): number {
    const { item } = this.__copyRef;
    return item ? playerData.bag.getAmount(item) : 0;
  }

  /** Videos that may be watched today. */
  get #videos(): number {
    const isBox = this.__copyId === pot;
    return (isBox ? sysData.sysCopy.copyParamRef.potCopyAd : this.__copyRef.advertisementCound) ?? 0;
  }

  get #watched(): number {
    return playerData.cycle.getCysNum(kinds[this.__copyId]!.watched);
  }

  flushItem = (): void => {
    const { item, upperLimit = 0 } = this.__copyRef;
    const { cards, effect } = kinds[this.__copyId]!;
    const more = cards.reduce((sum, card) => sum + cardBonus(card, effect), 0);
    this.ticket.active = !!item;
    if (item) setItemIcon(this.icon, item);
    this.countLabel.text = `${this.#tickets}/${upperLimit + more}`;
    const isEmpty = !!item && this.#tickets === 0;
    this.btn_ads.active = isEmpty;
    this.btn_layout.active = !isEmpty;
    for (const label of this.ads_num) label.text = `${this.#videos - this.#watched}/${this.#videos}`;
  };

  /** Sweeps of the box copy get dearer from time to time. */
  flushSweepItem(): void {
    const { itemicon, price, sweepAdBtn, sweepCost } = this;
    if (this.__copyId !== pot || !price || !itemicon || !sweepCost) return;
    const { potCopyCost } = sysData.sysCopy.copyParamRef;
    const used = playerData.cycle.getCysNum(Day0_copyBoxSweep);
    const cost = potCopyCost[used];
    itemicon.active = !!cost;
    if (cost === undefined) price.text = '今天扫荡次数已用完';
    else price.text = cost === 0 ? '首次免费' : String(cost);
    price.color = playerData.bag.getAmount(ItemIdGold) >= (cost ?? 0) ? ENOUGH : TOO_LITTLE;
    const left = potCopyCost.length - used;
    sweepCost.text = `今日次数：<color=#4b4639>${left}</color>/${potCopyCost.length}`;
    if (sweepAdBtn) sweepAdBtn.active = this.#watched < this.#videos && this.maxLevel > 1;
  }

  onclickAds(): void {
    if (this.#watched >= this.#videos) {
      this.viewManage.showTips('今日广告次数已用完');
      return;
    }
    watchVideo(kinds[this.__copyId]!.video, () => {
      this.viewManage.showTips('广告观看完成');
      void this.onWatchAdsReward();
    });
  }

  /** A sweep in the box copy, else a ticket. */
  async onWatchAdsReward(): Promise<void> {
    const { copyApi } = gameApi;
    const { watched } = kinds[this.__copyId]!;
    if (this.__copyId === pot) {
      await this.#sweep(watched, true);
      return;
    }
    const reply = await answer(done => copyApi.watchCopyAds(this.__copyId, done));
    if (!reply) return;
    raise(watched);
    if (this.valid) this.#refresh();
  }

  // Sweeping

  async onSaoDang(): Promise<void> {
    if (this.maxLevel <= 1) this.viewManage.showTips('还未通关无法进行扫荡');
    else if (this.__copyId !== pot) {
      if (this.#hasTicket()) await this.#sweep();
    } else if (this.#canPaySweep()) await this.#sweep(Day0_copyBoxSweep);
  }

  #hasTicket(): boolean {
    const { item } = this.__copyRef;
    if (!item || this.#tickets > 0) return true;
    this.viewManage.showTips(`${sysData.sysItem.getItemCfg(item)?.name}不足`);
    return false;
  }

  #canPaySweep(): boolean {
    const cost = sysData.sysCopy.copyParamRef.potCopyCost[playerData.cycle.getCysNum(Day0_copyBoxSweep)];
    if (cost === undefined) this.viewManage.showTips('今日扫荡次数已用完');
    else if (playerData.bag.getAmount(ItemIdGold) < cost) showPropSourceView(ItemIdGold);
    else return true;
    return false;
  }

  async #sweep(counter?: number, isAd = false): Promise<void> {
    const { copyApi } = gameApi;
    const level = this.maxLevel - 1;
    const reply = await answer<CopyEndReply>(done =>
      isAd
        ? copyApi.copyEnd(this.__copyId, level, 0, 1, done, 0, [], 1)
        : copyApi.copyEnd(this.__copyId, level, 0, 1, done),
    );
    if (!reply) return;
    if (counter) raise(counter);
    if (this.valid) this.#refresh();
    showCommonReward(reply.totalRewards ?? []);
  }

  // Fighting

  async onclickFF(): Promise<void> {
    if (!this.#hasTicket()) return;
    const { map, name, Ttime = 0 } = this.__copyRef;
    const { baseCamp = [], baseCamp2, level } = this.#level ?? {};
    await this.visits.challenge(this.curLevel, () => ({
      ...{ title: `${name} 第${this.curLevel}层`, seconds: Ttime, map },
      ...{ waves: baseCamp, baseCamp2, level },
    }));
  }

  getReward = async ({ totalRewards = [] }: CopyEndReply, fight: CopyFight, from: Vec3): Promise<void> => {
    await fight.dropRewards(totalRewards, from);
    showCommonReward(totalRewards);
  };

  // Buffs of the halo copy

  onclickPick(): void {
    setLocalStorage(AUTO_CHOICE, getLocalStorage(AUTO_CHOICE) === '1' ? '0' : '1');
    this.#showAutoChoice();
  }

  #showAutoChoice(): void {
    if (this.select) this.select.active = getLocalStorage(AUTO_CHOICE) === '1';
  }
}
