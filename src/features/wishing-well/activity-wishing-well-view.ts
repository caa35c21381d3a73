/*
 * Shows one well and sends the player's wishes to the server. Each part of the page reads the
 * record and its tables anew through one getter, so the parts can be redrawn alone and in any
 * order. The level is chosen on the device alone, while the great reward, draws and claims are
 * requests. A draw needs a great reward, then a level, then enough items, and the first of these
 * that is missing ends it with its own prompt. Rewards are shown in a common list, which follows
 * the celebration if there is one.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import { drawIn } from '#features/activities/draws';
import { takeReward } from '#features/activities/records';
import { DrawButton } from '#features/prize-draws/draw-button';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { activityRecord } from '#state/activities';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { openHelpWindow, showCommonReward, showPropSourceView, WHOLE } from '#state/utils';
import { closeAtEnd } from '#ui/activities/activity-page';
import { TimedPage } from '#ui/activities/timed-page';
import { PrizeCard } from '#ui/kit/prize-card';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { showItemInfo } from '#ui/widgets/item-info';
import { PropItem } from '#ui/widgets/prop-item';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { chooseLevel, chosenLevel } from './chosen-level';
import { type WellRecord, type WishLevelRow, WishOption } from './rows';
import { copiesLeft, getCurrGreatReward, getRaceCopies, nextStep, type Well } from './well';

/** The ribbon with a number of copies. */
const COPIES = 1;

/** A well with a limited number of prizes. The dearer the wish, the better are those that it draws from. */
export class ActivityWishingWellView extends TimedPage {
  great = ref(PrizeCard);
  /** On its back before the choice. */
  add = ref(Node);
  greatRed = ref(Node);
  replaceBtn = ref(Node);
  chanceTxt = ref(Label);
  /** The prizes of each, the common ones first. */
  tiers = refs(RowList);
  /** How much the player has of what a draw costs. */
  cost = ref(QuantityItem);
  /**
   * This list and the three after it run parallel: place 0 belongs to the level with id 1, place 1
   * to id 2, and so on.
   */
  levels = refs(Toggle);
  levelIcons = refs(Sprite);
  levelTexts = refs(Label);
  levelReds = refs(Node);
  one = ref(DrawButton);
  ten = ref(DrawButton);
  progress = ref(Node);
  progressItem = ref(PropItem);
  progressTxt = ref(Label);
  progressRed = ref(Node);

  override init(parentActId: number, actId: number): void {
    super.init(parentActId, actId);
    // The activity has to be in the configuration, or opening the page throws here.
    this.title.text = sysData.sysActivity.activityConfigs.get(actId)!.name;
    // Of the four parts only this one depends on the bag. It is an arrow field, so it keeps its
    // `this` when handed over as a bare function.
    overallEventTarget.on('BagItemChange', () => this.scheduleOnce(this.refreshWellRace), this);
  }

  /**
   * Undefined while there is no record, in which case the callers do nothing. The run comes from
   * the record, so that the counts and the tables they are compared with belong together.
   */
  get #state(): { record: WellRecord; well: Well } | undefined {
    const record = activityRecord(ACTIVITY_MODE_TYPE.WISH, this._actId);
    return record && { record, well: sysData.sysActGeneric.getWishingWellConfig(this.group, record.timeId) };
  }

  override refresh(): void {
    this.refreshWellRace();
    this.refreshAllWellReward();
    this.refreshGreatReward();
    this.refreshProgressReward();
  }

  /** The levels, and what a draw costs. Before the choice these are the prices of the first one. */
  refreshWellRace = (): void => {
    if (!this.#state) return;
    const { record, well } = this.#state;
    const { actWishingWellData: data } = playerData;
    const chosen = chosenLevel(this._actId);
    // Toggles without a level in this run are hidden. The loop below then fills just those that
    // have one.
    for (const [at, { node }] of this.levels.entries())
      node.active = well.levels.some(({ id }) => id === at + 1);
    for (const level of well.levels) {
      const at = level.id - 1;
      this.levels[at]!.checked = level.id === chosen;
      setItemIcon(this.levelIcons[at]!, level.cost[0]);
      // With 330 copies left at a price of 1 this reads "x1 共剩余330份", and "x1 共剩余320份" after ten
      // draws.
      this.levelTexts[at]!.text = `x${level.cost[1]} 共剩余${getRaceCopies(well, record, level)}份`;
      this.levelReds[at]!.active =
        data.checkNoSelectRaceRed(this._actId) || data.checkWishingWellRaceDrawRed(this._actId, level.id);
    }
    const level = this.#levelOf(well);
    if (!level) return;
    const [item, amount] = level.cost;
    this.cost.init(item);
    this.one.show(item, amount);
    this.ten.show(item, 10 * amount);
    const copies = getRaceCopies(well, record, level);
    // These two lines can put out a red point but never light one. With 5 copies left the point of
    // the single draw stays as it was, and that of ten goes dark.
    this.one.red.active &&= copies >= 1;
    this.ten.red.active &&= copies >= 10;
    // A chance of 500 in units of 100,000 reads as 0.5%.
    this.chanceTxt.text = `每次许愿另有${(100 * level.chance) / WHOLE}%概率获得`;
  };

  /** Whose price counts: before the choice that of the first one. */
  #levelOf({ levels }: Well): WishLevelRow | undefined {
    // The stored 0 is falsy, so it becomes level 1. This serves for display only: a draw looks up
    // the real choice, so nobody pays for a level that he has not picked.
    return levels.find(({ id }) => id === (chosenLevel(this._actId) || 1));
  }

  refreshAllWellReward(): void {
    if (!this.#state) return;
    const { record, well } = this.#state;
    // Before the choice the pool is empty, which turns the prizes of all tiers grey.
    const pool = well.levels.find(({ id }) => id === chosenLevel(this._actId))?.pool ?? [];
    for (const [i, tier] of this.tiers.entries()) {
      const prizes = well.prizes.filter(({ id }) => id === i + 1);
      tier.showRows(prizes, PropItem, (cell, prize) => {
        const [itemId, amount] = prize.item;
        const left = copiesLeft(record, prize);
        // With no copies left the flag is 0 instead of the ribbon's number; with 3 left it is the
        // ribbon, reading "3份".
        cell.setData({ itemId, amount, flagType: left && COPIES, flagStr: `${left}份` });
        cell.gray.active = left === 0 || !pool.includes(prize.id);
      });
    }
  }

  refreshGreatReward(): void {
    if (!this.#state) return;
    const { record, well } = this.#state;
    const great = getCurrGreatReward(well, record);
    if (great) {
      this.great.showItem(...great);
      this.great.setMark('1份');
    }
    // The card, the sign for adding and the red point follow the same condition, so they have to
    // change together.
    this.great.closed = !great;
    this.add.active = !great;
    this.greatRed.active = !great;
    this.replaceBtn.active = well.greatReward.length > 1;
  }

  onclickGreat(): unknown {
    const great = this.#state && getCurrGreatReward(this.#state.well, this.#state.record);
    if (!great) return this.onclickReplaceGreatReward();
    return showItemInfo(great);
  }

  onclickOdds(): void {
    if (this.#state) openHelpWindow(this.#state.well.helpId);
  }

  refreshProgressReward(): void {
    if (!this.#state) return;
    const { record, well } = this.#state;
    const step = nextStep(well, record);
    this.progress.active = !!step;
    if (!step) return;
    // Having spent 7 of 10 leaves 3 missing. The number is 0 or negative when the player has
    // reached the step or gone past it without claiming.
    const missing = step.condition - record.consume;
    this.progressItem.setData(step.reward[0]!);
    this.progressItem.clickHandler = () => this.onclickRecvProgressReward();
    this.progressTxt.text = missing > 0 ? `还差${missing}次` : '可领取';
    this.progressRed.active = missing <= 0;
  }

  /**
   * The level arrives as text. Nothing is sent here, because each draw carries its level along.
   */
  onclickLevel(_event: unknown, level: string): void {
    chooseLevel(this._actId, Number(level));
    this.refreshWellRace();
    this.refreshAllWellReward();
  }

  /** The new record draws the page anew. */
  onclickReplaceGreatReward(): void {
    if (!this.#state) return;
    const { record, well } = this.#state;
    const choose = (position: number) => {
      // The dialog counts places from 0, the server from 1: the third reward is place 2 here and 3
      // in the record. Before the choice the 0 of the record becomes -1 below, which is no place
      // in the list.
      const request = JSON.stringify({ opt: WishOption.choose, num: position + 1 });
      void gameApi.activityApi.requestActivityOption(this._actId, request);
    };
    viewManage.open('view/activity/activity_wanxiang_astrology/activity_select_props', view => {
      view.init({ id: 0, reward: well.greatReward }, { 0: record.select - 1 }, choose);
      closeAtEnd(view, this._actId);
    });
  }

  onclickDraw1(): Promise<void> {
    return this.#draw(1);
  }

  onclickDraw10(): Promise<void> {
    return this.#draw(10);
  }

  #draw = oneAtATime(async (times: number) => {
    if (!this.#state) return;
    const { record, well } = this.#state;
    if (!getCurrGreatReward(well, record)) {
      this.onclickReplaceGreatReward();
      return;
    }
    // No fallback to the first level here, unlike for the prices shown, so a draw without a choice
    // ends in the tip.
    const level = well.levels.find(({ id }) => id === chosenLevel(this._actId));
    if (!level) {
      const item = this.#levelOf(well)?.cost[0] ?? 0;
      const name = times > 1 ? sysData.sysItem.getItemCfg(item)?.name : undefined;
      viewManage.showTips(`请选择${name ?? '许愿签'}数量`);
      return;
    }
    const [item, amount] = level.cost;
    // Ten draws at a price of 3 need 30 items.
    if (playerData.bag.getAmount(item) < times * amount) {
      showPropSourceView(item);
      return;
    }
    // How much the well still holds is for the server to say.
    const request = { opt: WishOption.draw, num: level.id, amount: times };
    const drawn = await drawIn(this._actId, request, ['consumeItems', 'reward']);
    if (!drawn) {
      // The copies are looked at only after a draw has failed, to explain it: 5 left are too few
      // for ten wishes. Other failures get no tip from this method.
      if (getRaceCopies(well, record, level) < times) viewManage.showTips('许愿池中剩余份数不足');
      return;
    }
    this.showWishingWellReward(drawn.reward);
    // The player may have left the page while the answer was on its way. The reward is shown all
    // the same, but only a living page is redrawn.
    if (this.valid) this.refresh();
  });

  /** With the great reward among it, that one comes first. */
  showWishingWellReward(reward: readonly ItemChange[]): void {
    const great = playerData.actWishingWellData.getCurrGreatReward(this._actId);
    // Item and amount must both match, since the same item in another amount is not the great
    // reward.
    const isGreat = reward.some(each => each.itemId === great?.itemId && each.amount === great?.amount);
    if (great && isGreat) celebrate([great.itemId, great.amount], reward);
    else showCommonReward(reward);
  }

  /** Claims the next reward, or shows all of them while it is still to be earned. */
  async onclickRecvProgressReward(): Promise<void> {
    if (!this.#state) return;
    const { record, well } = this.#state;
    const step = nextStep(well, record);
    if (!step) return;
    if (record.consume >= step.condition) {
      const show = step.showGreatReward ? () => celebrate(step.reward[0]!) : showCommonReward;
      await takeReward(this._actId, undefined, step.id, show);
      return;
    }
    // The preview takes the claimed steps as a lookup by id: [1, 3] becomes { 1: 1, 3: 1 }.
    const claimed = Object.fromEntries(record.consumeGet.map(id => [id, 1]));
    const steps = sysData.sysActGeneric.getWishWellProgressRewardPreviewData(this.group, record.timeId);
    const name = sysData.sysItem.getItemCfg(this.#levelOf(well)?.cost[0] ?? 0)?.name ?? '';
    // Only the item's name is filled in here; `#{1}` is plain text to a template string and
    // reaches the preview as it stands.
    viewManage.open(DRD.viewObject.commonRewardPreview, view =>
      view.init(steps, claimed, `累计消耗#{1}个${name}`, null, '#{1}个'),
    );
  }
}

/** All that came with it is shown afterwards. */
function celebrate(great: ItemPair, all: readonly ItemChange[] = []): void {
  // The list waits for the close event, so that it does not cover the celebration.
  viewManage.open(DRD.viewObject.activityWishingWellGreatRewardView, view => {
    view.init(great);
    view.setEventCallback(event => {
      if (event === ViewEvent.close) showCommonReward(all);
    });
  });
}
