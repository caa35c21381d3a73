/*
 * Shows a floor of the treasure hunt as a board of cells that the player digs away one by one. The
 * cells are built once in init, and each refresh brings them, the slots, the cost and the found
 * rewards in line with the activity record. A dig goes from the cell through onItemBtnClickCB to
 * the server, and the board is drawn again after the reply. The record is the shared state: the
 * view itself keeps no copy of the floor.
 */
import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { drawIn } from '#features/activities/draws';
import { hasFreeGoods, mallOf } from '#features/exchange-mall/goods';
import { gameApi } from '#startup/game-api';
import { activityRecord } from '#state/activities';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { openHelpWindow, pick, showCommonReward } from '#state/utils';
import { PrizePlanet } from '#ui/activities/prize-planet';
import { TimedPage } from '#ui/activities/timed-page';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { openChoice, showSlots } from './great-slots';
import { floorOf, poolOf } from './hunt-tables';
import { COLUMNS, HIDDEN, HuntOption, isComplete, ROWS } from './rows';

/**
 * Centres of the cells and of the blocks. A block lies over two by two cells: block 4, at (0, 44),
 * covers columns 2 and 3 of rows 2 and 3. The lowest row of cells has no block.
 */
const cellX = [-235, -141, -47, 46, 140, 234];
const cellY = [279, 186, 93, 0, -93, -186, -279];
const blockX = [-188, 0, 188];
const blockY = [232, 44, -144];

/** Seconds. */
const CRUMBLING = 0.25;

export class HuntCell extends Component {
  dig: () => unknown = () => {};
  /**
   * Matches the inactive node a cell starts with. On the first refresh, cells already dug
   * therefore stay hidden without crumbling, and the others appear.
   */
  #isDug = true;

  /** It crumbles before the player's eyes. */
  set isDug(isDug: boolean) {
    // Refreshes set every cell again, so an unchanged value must not start the motion anew.
    if (isDug === this.#isDug) return;
    this.#isDug = isDug;
    const { node } = this;
    if (isDug) {
      tween(node)
        .to(CRUMBLING, { scale: 0.5, opacity: 0 }, 'quadIn')
        .call(() => this.#reset())
        .start();
    } else this.#reset();
  }

  /**
   * Goes by the current state, not by what the motion began with. Size and opacity are restored
   * even on a hidden cell, so that it comes back whole on the next floor.
   */
  #reset(): void {
    this.node.active = !this.#isDug;
    this.node.setScale(1);
    this.node.opacity = 255;
  }

  onclickCell(): unknown {
    return this.dig();
  }
}

/**
 * Blocks count row by row, three to a row: block 5 is column 2 of row 1, at (188, 44).
 */
const place = (node: Node, block: number) =>
  node.setPosition(blockX[block % 3]!, blockY[Math.floor(block / 3)]!);

/** A board of cells. Great rewards that the player has chosen lie below some of them. */
export class ActivitySearchView extends TimedPage {
  floorTxt = ref(Label);
  costTxt = ref(Label);
  slots = ref(RowList);
  blocks = ref(Node);
  cells = ref(Node);
  cellPrefab = ref(Prefab);
  /** A great reward on its block. */
  foundPrefab = ref(Prefab);
  nextBtn = ref(Node);
  /** On the way to the mall. */
  shopRed = ref(Node);

  override init(parentActId: number, actId: number): void {
    super.init(parentActId, actId);
    this.initItemBtn();
    overallEventTarget.on('BagItemChange', () => this.scheduleOnce(this.refreshCostsTxt), this);
  }

  get #record() {
    return activityRecord(ACTIVITY_MODE_TYPE.TREASURE_HUNT, this._actId);
  }

  /**
   * Undefined as long as either the record or the row of its floor is missing; callers then leave
   * the page as it is.
   */
  get #floor() {
    const record = this.#record;
    const row = record && floorOf(this._actId, record, record.floor);
    return row && { record, row };
  }

  initItemBtn(): void {
    // Cells are added row by row. refresh works out row and column from this order, so the two
    // must change together.
    for (let i = 0; i < ROWS; i++)
      for (let j = 0; j < COLUMNS; j++) {
        const node = instantiate(this.cellPrefab);
        node.name = `${i},${j}`;
        node.active = false;
        node.setPosition(cellX[j]!, cellY[i]!);
        node.getComponent(HuntCell)!.dig = () => this.onItemBtnClickCB(i, j);
        this.cells.addChild(node);
      }
  }

  override refresh(): void {
    const floor = this.#floor;
    if (!floor) return;
    const { record, row } = floor;
    this.shopRed.active = hasFreeGoods(this._actId, record);
    this.floorTxt.text = `第${record.floor}层`;
    // With six columns, child 8 is row 1, column 2.
    for (const [at, cell] of this.cells.children.entries())
      cell.getComponent(HuntCell)!.isDug = record.clickInfo[Math.floor(at / COLUMNS)]![at % COLUMNS] === 1;
    showSlots(this.slots, this._actId, record, row);
    this.refreshCostsTxt();
    this.refreshRewardPos();
  }

  /**
   * An arrow function, so that it keeps its view when handed to scheduleOnce.
   */
  refreshCostsTxt = (): void => {
    const [item, amount] = this.#floor?.row.cost ?? [];
    if (item !== undefined) this.costTxt.text = `${playerData.bag.getAmount(item)}/${amount}`;
  };

  /** What has been found, or the way down once that is all. */
  refreshRewardPos(): void {
    // Needs a floor, which refresh has made sure of before the call.
    const { record, row } = this.#floor!;
    const { maxRewardPos = [], selectRewards = {} } = record.rewardInfo[record.floor] ?? {};
    // On the last floor this stays false, so the rewards found there remain on the board.
    const isDone = isComplete(record, row) && !!floorOf(this._actId, record, record.floor + 1);
    // The place is picked just when the button is about to appear. Later refreshes would otherwise
    // move it, so this has to come before active is set.
    if (isDone && !this.nextBtn.active) place(this.nextBtn, pick(maxRewardPos)!);
    this.nextBtn.active = isDone;
    this.blocks.destroyAllChildren();
    for (const [slot, block] of maxRewardPos.entries()) {
      // Skipped here and not filtered out beforehand, because the slot's index is also the key
      // into selectRewards.
      if (block === HIDDEN || isDone) continue;
      const node = instantiate(this.foundPrefab);
      place(node, block);
      this.blocks.addChild(node);
      node.getComponent(PrizePlanet)!.setReward(poolOf(row)[selectRewards[slot]!], false);
    }
  }

  async onItemBtnClickCB(i: number, j: number): Promise<void> {
    const floor = this.#floor;
    if (!floor) return;
    const { record, row } = floor;
    const [item, amount] = row.cost;
    const chosen = Object.keys(record.rewardInfo[record.floor]?.selectRewards ?? {});
    // The order of the checks decides which tip shows: the choice of rewards comes first, then the
    // cost, then whether the floor is finished. Only a dig that passes all three reaches the
    // server.
    if (chosen.length < row.greatRewardNum) {
      openChoice(this._actId, record.floor);
      viewManage.showTips('尚有奖励未选择');
    } else if (playerData.bag.getAmount(item) < amount) {
      viewManage.showTips(`${sysData.sysItem.getItemCfg(item)?.name ?? ''}不足`);
    } else if (isComplete(record, row)) {
      viewManage.showTips('本层已探索完毕，请前往下一层');
    } else {
      const drawn = await drawIn(this._actId, { opt: HuntOption.dig, actId: this._actId, i, j });
      if (!drawn) return;
      showCommonReward(drawn.reward);
      showCommonReward(drawn.maxReward);
      // The page may have been closed during the wait. The rewards are shown even so, but the
      // board is left alone.
      if (this.valid) this.refresh();
    }
  }

  /** The new record draws the board anew. */
  async onNextFloorClickCB(): Promise<void> {
    const request = { opt: HuntOption.nextFloor, actId: this._actId };
    await gameApi.activityApi.requestActivityOption(this._actId, JSON.stringify(request));
  }

  onclickHelp(): void {
    const record = this.#record;
    if (record) openHelpWindow(mallOf(this._actId, record)?.desc);
  }

  onShopBtnClickCB(): void {
    viewManage.open('view/activity/activity_searchgod/activity_exchange_mall', view =>
      view.init(this._actId),
    );
  }

  onPreviewBtnClickCB(): void {
    viewManage.open('view/activity/activity_searchgod/activity_secrettreasure_preview', view =>
      view.init(this._actId),
    );
  }
}
