/*
 * Turns touches on the grid into digs and plays back what came of them. A touch marks cells
 * through `#aim`; letting go sends the cell to `onClickMine` or `onClickUseTool`, and both end in
 * `#dig`, which waits for the mine in `playerData.homeData` to change and then shows the step from
 * the old cells to the new ones. `#isDigging` and the grid's own movement keep a second dig from
 * starting meanwhile. `start` has to fetch the mine first, as the digging methods take `homeData`
 * for granted.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import type { TouchEvent } from '#engine/touch';
import { Label } from '#engine/ui/label';
import { eventOf } from '#features/activities/system-events';
import { pointAt } from '#features/guide/guide-mask';
import { flyItem } from '#features/home-park/fly-items';
import type { MineCell } from '#messages/connector/home-res-handler';
import type { ItemChange } from '#messages/records/item-change';
import { cvSdk } from '#startup/platform/cv-sdk';
import { secondsLeftIn } from '#state/activities';
import { audioManage } from '#state/audio-manage';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { SystemActiveType } from '#state/public-def/activities';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { SubscribeType } from '#state/public-def/subscriptions';
import { sysData } from '#state/sys-data';
import { WxSubscribeMessage } from '#state/tables/sys-subscribe';
import {
  changeNumToK,
  dropItems,
  getSecond,
  openHelpWindow,
  showCommonReward,
  showPropSourceView,
  showRedPoint,
  timeConvert,
} from '#state/utils';
import { countDown, stopClock } from '#ui/kit/count-down';
import { FullScreenView } from '#ui/views/full-screen-view';
import { type Dug, IN_MINE } from './home-data';
import { HammerId, MineralId } from './items';
import { MineGrid } from './mine-grid';
import { requestMineData } from './mine-state';
import { MineTools } from './mine-tools';
import { Miner } from './miner';
import { COLUMNS, FIRST_ITEM, isTreasure, MineType, Tool, ToolType } from './rules';
import { targetOf } from './targets';
import { ToolStrike } from './tool-strike';

/** Key of the guide state. */
const GUIDE = 16;
/** The text about the first cells, and the frame around them. */
const EXPLAINED = { desId: 5, rectId: 4 };

/** The mine: the player digs down, cell by cell. */
export class ParkMineView extends FullScreenView {
  grid = ref(MineGrid);
  /** The cells that are lit before anything has been dug. */
  rect_node = ref(Node);
  miner = ref(Miner);
  strike = ref(ToolStrike);
  depthLb = ref(Label);
  money1 = ref(Label);
  money2 = ref(Label);
  /** To which what was found flies. */
  money1Icon = ref(Node);
  money2Icon = ref(Node);
  tools = ref(MineTools);
  /** What shows once the server has told of the mine. */
  known = refs(Node);
  timeLb = ref(Label);
  timeNode = ref(Node);
  btn_auto = ref(Node);
  btn_card = ref(Node);
  /**
   * Set before the blow or the animation begins and cleared once the answer is there; the movement
   * of the grid after that is covered by `is_move`.
   */
  #isDigging = false;
  /** The host asks for reminders once in a visit. */
  #mayAsk = true;

  override onLoad(): void {
    overallEventTarget.emit('SubscribeViewStateChange', { state: false });
    this.btn_auto.active = this.btn_card.active = !playerData.isReview;
    const { node } = this.grid;
    node.on('touch-start', this.#aim, this);
    node.on('touch-move', this.#aim, this);
    node.on('touch-end', this.#release, this);
    // A cancelled touch takes the marks away without digging.
    node.on('touch-cancel', this.#clearAim, this);
    // A new day brings new videos.
    for (const event of ['BagItemChange', 'updateDayAlarmClock'] as const)
      overallEventTarget.on(event, () => this.scheduleOnce(this.updateMoney), this);
    // Also after news of the mine itself.
    watchDots(this, this.updateMoney, [RedPointType.home]);
    watchDots(this, this.#updatePrivilegeRed);
    this.#updatePrivilegeRed();
  }

  override async start(): Promise<void> {
    if (!(await requestMineData())) {
      this.close();
      return;
    }
    // The player may have left while the server was asked.
    if (!this.valid) return;
    // Each visit starts with the pickaxe, whatever tool was chosen before.
    this.#mine.setToolType(ToolType.hammer);
    this.#mine.toSubscribe(IN_MINE);
    this.refresh();
    this.#guide();
  }

  override hide(): void {
    super.hide();
    overallEventTarget.emit('SubscribeViewStateChange', { state: true });
    // `hide` also runs when `start` gave up for want of an answer, so there may be no mine yet.
    playerData.homeData?.toSubscribe();
  }

  get #mine() {
    // To be used just where the mine is known to be loaded; elsewhere ask `playerData.homeData`
    // and allow for null.
    return playerData.homeData!;
  }

  /** The mine as it is now, however it has come to that. */
  override refresh = (): void => {
    if (!playerData.homeData) return;
    for (const part of this.known) part.active = true;
    // Without rows that leave, the grid stops any movement and stands at its final place at once.
    this.grid.show({ cells: this.#mine.getMineCells(), lit: this.#mine.lit });
    const { deepest } = this.grid;
    // In untouched ground `deepest` is -1, and the miner stays where he is.
    if (deepest >= 0) this.miner.standIn(this.grid.placeOf(deepest));
    this.#showDepth();
    this.updateMoney();
  };

  #showDepth(): void {
    this.depthLb.text = `深度 ${changeNumToK(this.#mine.getDepth(), 0)}米`;
  }

  /**
   * An arrow function, because it is handed to the scheduler and to `watchDots` without its
   * object.
   */
  updateMoney = (): void => {
    const mine = playerData.homeData;
    if (!mine) return;
    this.money1.text = `${changeNumToK(playerData.bag.getAmount(HammerId), 0)}/${mine.gaoziMax}`;
    this.money2.text = changeNumToK(playerData.bag.getAmount(MineralId), 0);
    this.tools.updateToolsInfo();
    this.timeNode.active = mine.nextPickaxe > 0;
    // Zero means that no pickaxe is due, so a clock left from an earlier call must stop.
    if (mine.nextPickaxe === 0) {
      stopClock(this.timeLb);
      return;
    }
    // `nextPickaxe` is a point in time in seconds: 1060 at second 1000 leaves 60. It is compared
    // with the present time on each call, so delays do not add up.
    const left = () => mine.nextPickaxe - getSecond();
    countDown(
      this.timeLb,
      left,
      time => `${timeConvert(time, false)}后镐子+1`,
      () => {
        // The new pickaxes must be made first: the update after it then reads the next due time
        // and starts another countdown, or stops the clock when there is none.
        mine.makePickaxes();
        this.updateMoney();
      },
    );
  };

  // Aiming

  #clearAim = (): void => {
    for (const item of this.grid.items) item.changeSelectState(null);
    this.tools.refuse(false);
  };

  /**
   * Aiming, letting go and digging alone all ask this before they act.
   */
  get #isBusy(): boolean {
    return this.#isDigging || this.grid.is_move;
  }

  #aim = (event: TouchEvent): void => {
    if (this.#isBusy) return;
    this.#clearAim();
    const index = this.grid.getTouchIdx(event.placeIn(this.grid.node));
    if (index < 0) {
      // Beside the cells, and below the rows that tools reach, any chosen tool is crossed out.
      this.tools.refuse(true);
      return;
    }
    const { cells, isUseful } = targetOf(this.grid.items, this.tools.toolType, index);
    // On a useless cell just the pickaxe is crossed out; drill and bomb show it by the marks on
    // the cells alone.
    this.tools.refuse(!isUseful && this.tools.toolType === ToolType.hammer);
    for (const each of cells) this.grid.items[each]?.changeSelectState(isUseful);
  };

  #release = (event: TouchEvent): void => {
    // Done before the check for a running dig, so that no mark remains when a dig began while the
    // finger was down.
    this.#clearAim();
    if (this.#isBusy) return;
    const index = this.grid.getTouchIdx(event.placeIn(this.grid.node));
    if (index < 0) return;
    if (this.tools.toolType === ToolType.hammer) this.onClickMine(index);
    else void this.onClickUseTool(index);
  };

  // Digging

  onClickMine(index: number): void {
    // The refusals go from the cell to the bag: bare ground, unlit cell, box of a finished event,
    // and last the lack of pickaxes. A treasure passes that last test with an empty bag.
    const item = this.grid.items[index]!;
    void audioManage.playOneShot('sound/sound_13');
    if (!item.canClickMine()) this.viewManage.showTips('不可对空地使用镐子');
    else if (!item.isLight) this.viewManage.showTips('区域未通，不可操作');
    else if (this.#isStale(item.data)) {
      this.viewManage.showTips('活动已结束');
      Object.assign(item.data, { reward: 0 });
      this.refresh();
    } else if (!isTreasure(item.data.type) && playerData.bag.getAmount(HammerId) === 0) {
      showPropSourceView(HammerId, false);
    } else {
      this.#askForReminder();
      // Set before the miner leaps, since `#dig` begins only with his blow and another tap could
      // come in between.
      this.#isDigging = true;
      const { grid } = this;
      this.miner.strike(grid.placeOf(index), grid.placeOf(grid.besideOf(index)), () => {
        item.shake();
        // The mine counts columns and rows from 1: index 0 is column 1, row 1, and index COLUMNS
        // is column 1, row 2.
        void this.#dig(index, () => this.#mine.dig((index % COLUMNS) + 1, Math.floor(index / COLUMNS) + 1));
      });
    }
  }

  /** A box of an event that is over holds nothing. */
  #isStale({ reward = 0 }: MineCell): boolean {
    const actId = eventOf(SystemActiveType.homeResBox)?.actId ?? 0;
    // Rewards from 1 up to just below FIRST_ITEM stand for event boxes; 0 is an empty cell, and
    // larger numbers are ordinary items.
    return reward > 0 && reward < FIRST_ITEM && secondsLeftIn(actId) <= 0;
  }

  /** The pickaxes will not be full for some time. */
  #askForReminder(): void {
    // This is asked before the dig, so a bag with exactly `gaoziMax` pickaxes still goes on. With
    // more than that the chance is kept for a later dig of the same visit.
    if (!this.#mayAsk || playerData.bag.getAmount(HammerId) > this.#mine.gaoziMax) return;
    this.#mayAsk = false;
    cvSdk.subscribeSystemMessage(WxSubscribeMessage.mine, SubscribeType.homeRes);
  }

  async onClickUseTool(index: number): Promise<void> {
    const { item } = this.tools;
    if (playerData.bag.getAmount(item) === 0) {
      showPropSourceView(item, false);
      return;
    }
    const { cells, isUseful } = targetOf(this.grid.items, this.tools.toolType, index);
    if (!isUseful) {
      this.viewManage.showTips('这里没有可以挖的');
      return;
    }
    this.#isDigging = true;
    const isBomb = this.tools.toolType === ToolType.bomb;
    if (!isBomb) void audioManage.playOneShot('sound/sound_14');
    const [x, y] = [(index % COLUMNS) + 1, Math.floor(index / COLUMNS) + 1];
    // The animation starts now and runs beside the request; its promise is awaited further down.
    const isSeen = isBomb ? this.strike.playBombAni(this.grid.placeOf(index)) : this.#drill(cells);
    await this.#dig(index, async () => {
      const dug = await this.#mine.use(isBomb ? Tool.bomb : Tool.drill, x, y);
      // The result waits for the animation even if the server is quicker, so the cells do not
      // change while drill or bomb is still to be seen.
      await isSeen;
      return dug;
    });
    if (this.valid) this.updateMoney();
  }

  /** Each cell trembles when the drill comes through. */
  #drill(column: readonly number[]): Promise<void> {
    const waiting = column.map(index => this.grid.items[index]!);
    const [from, to] = [column[0]!, column.at(-1)!].map(index => this.grid.placeOf(index));
    return this.strike.playDrillAni(from!, to!, y => {
      // A frame may pass several cells, hence a loop: with cells at 300, 180 and 60 and the drill
      // at 170, the first two shake and the third waits.
      while (waiting[0] && waiting[0].node.y >= y) waiting.shift()!.shake();
    });
  }

  /** Shows what has come of it: everything is stored by then. Whatever happens, the grid is free again. */
  async #dig(index: number, ask: () => Promise<Dug | undefined>): Promise<void> {
    // The cells are copied one by one, because this old picture is edited below and must not
    // change along with the mine.
    const before = { cells: this.#mine.getMineCells().map(cell => ({ ...cell })), lit: this.#mine.lit };
    const dug = await ask();
    // Comes before the early returns, so the grid is free after a failed request as well.
    this.#isDigging = false;
    if (!this.valid) return;
    if (!dug) {
      this.refresh();
      return;
    }
    for (const each of dug.opened) {
      const cell = before.cells[each];
      // An opened treasure keeps its type and picture and loses just its reward; other cells
      // become bare. For a treasure the last argument is false, which Object.assign ignores.
      if (cell) Object.assign(cell, { reward: 0 }, !isTreasure(cell.type) && { type: MineType.Mine_None });
    }
    const gone = dug.rows * COLUMNS;
    this.#showGains(dug.gains, index);
    // The leaving rows come from the old picture and stand in front of the new cells, so the
    // indexes from before the dig still fit. With one row gone, old index COLUMNS is new cell 0,
    // drawn by item COLUMNS until the movement ends.
    this.grid.show(
      { cells: this.#mine.getMineCells(), lit: this.#mine.lit },
      { cells: before.cells.slice(0, gone), lit: before.lit.slice(0, gone) },
    );
    for (const each of dug.opened) if (!isTreasure(before.cells[each]?.type)) this.grid.items[each]?.burst();
    // The rows that leave still stand above the others.
    if (dug.rows > 0) this.miner.rise(dug.rows, this.grid.placeOf(this.grid.deepest - gone));
    this.#showDepth();
    this.updateMoney();
  }

  /** What was found flies to its counter. */
  #showGains(gains: readonly ItemChange[], index: number): void {
    if (gains.length === 0) return;
    const from = this.grid.items[index]!.node;
    void audioManage.playOneShot('sound/sound_3');
    // One number for everything found: 3 of one item and 2 of another show as +5.
    const sum = gains.reduce((total, { amount = 0 }) => total + amount, 0);
    this.grid.items[index]!.showGain(sum);
    for (const change of gains) {
      const { itemId = 0 } = change;
      const counter = this.#counterOf(itemId);
      if (counter) flyItem(itemId, from, counter, this.node);
      else dropItems([change], from, true);
    }
  }

  #counterOf(itemId: number): Node | undefined {
    // The pickaxe has a tool button too; asking for it here first sends it to the counter at
    // `money1Icon`.
    if (itemId === HammerId) return this.money1Icon;
    if (itemId === MineralId) return this.money2Icon;
    return this.tools.buttonOf(itemId);
  }

  async onclickAuto(): Promise<void> {
    if (!playerData.activityRechargeData.hasCard(PRIVILEGE_CARD_ID.RES_CARD)) {
      this.onclickCard();
      return;
    }
    if (playerData.bag.getAmount(HammerId) === 0) {
      showPropSourceView(HammerId, false);
      return;
    }
    // The checks for card and pickaxes come earlier, so their windows open even during a dig.
    if (this.#isBusy) return;
    this.#isDigging = true;
    const gains = await this.#mine.digAlone();
    this.#isDigging = false;
    // Shown even if the view has closed meanwhile; only the redrawing needs it.
    if (gains?.length) showCommonReward(gains);
    if (this.valid) this.refresh();
  }

  // What stands around

  onclickCard(): void {
    playerData.activityRechargeData.openCardView(Functions.MINE);
  }

  /**
   * Handed to `watchDots` as a bare function, so it has to keep its own `this`.
   */
  #updatePrivilegeRed = (): void => showRedPoint(this.btn_card, sysData.sysHome.getPrivilegeRedPoint());

  onclickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.mine);
  }

  #guide(): void {
    if (playerData.guideData[GUIDE]) return;
    pointAt(this.rect_node, {
      view: this,
      ...EXPLAINED,
      // Stored with the tap, not when the hint appears: whoever leaves before tapping sees it
      // again on the next visit.
      tapped: () => playerData.setGuideData(GUIDE, 1),
    });
  }
}
