import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { GameRoute } from '#messages/game-route';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { weekNumber, weekStart } from '#startup/game-calendar';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { changeNumToK, getSecond, getTimeDayString, showCommonReward, showRedPoint } from '#state/utils';
import { PrizePlanet } from '#ui/activities/prize-planet';
import { RunningLight } from '#ui/activities/running-light';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { setItemIcon } from '#ui/widgets/item-icon';
import type { ArenaBoxRow } from '../rows';
import { fetchTreasure } from './treasure';

/** The cell of the great prize; the others stand around it in their order. */
const GREAT = 4;

/** Cells count from 0, and prizes from 1; the great one has the number 0. */
const prizeAt = (cell: number): number => (cell < GREAT ? cell + 1 : cell === GREAT ? 0 : cell);
const cellOf = (prize: number): number => (prize === 0 ? GREAT : prize <= GREAT ? prize - 1 : prize);

/** Of the new week, seconds until the server has it for sure. */
const MOMENT = 0.5;

/** Eight prizes a week, of which each is won once. */
export class ArenaTreasureView extends FullScreenView {
  treasure_items = refs(ArenaTreasureItem);
  left_time = ref(RichText);
  icon = ref(Sprite);
  /** What the player has of the price, and the price. */
  cost = ref(RichText);
  btn_ok = ref(Node);
  /** What shows once the server has told of this week's prizes. */
  known = refs(Node);
  /** While the light runs: what it will come to. Stored already. */
  rewards: ItemChange[] | null = null;
  isMoving = false;
  readonly #light = new RunningLight(this, step => this.#select((step + 1) % this.treasure_items.length));
  #week = weekNumber(getSecond());

  override start(): void {
    overallEventTarget.on('BagItemChange', this.#updateCost, this);
    void this.onRequestTreasureInfo();
    this.updateTime();
    this.schedule(this.updateTime, 1);
  }

  override refresh(): void {
    void this.onRequestTreasureInfo();
  }

  async onRequestTreasureInfo(): Promise<void> {
    if ((await fetchTreasure()) && this.valid && !this.isMoving) this.initView();
  }

  get #box(): ArenaBoxRow | null {
    return sysData.sysArena.getArenaBoxByTimeId(playerData.treasureTimeId);
  }

  getTimeToNextMonday(): number {
    const now = getSecond();
    return weekStart(weekNumber(now) + 1) - now;
  }

  /** With Monday come other prizes. */
  updateTime = (): void => {
    const week = weekNumber(getSecond());
    if (week !== this.#week) {
      this.#week = week;
      this.scheduleOnce(() => void this.onRequestTreasureInfo(), MOMENT);
    }
    this.left_time.text = `重置倒计时：<color=#93d457>${getTimeDayString(this.getTimeToNextMonday())}</color>`;
  };

  initView(): void {
    const box = this.#box;
    if (!box) return;
    for (const part of this.known) part.active = true;
    for (const [i, cell] of this.treasure_items.entries()) {
      if (i !== GREAT) cell.setData(i, box.reward[prizeAt(i) - 1], this.#isWon(prizeAt(i)));
    }
    this.#select(-1);
    setItemIcon(this.icon, box.cost[0]);
    this.updateGreateReward();
    this.#updateCost();
  }

  #isWon(prize: number): boolean {
    return playerData.treasureGets.includes(String(prize));
  }

  /** Of the great prize alone. */
  updateGreateReward(): void {
    const box = this.#box;
    const cell = this.treasure_items[GREAT]!;
    if (!box) return;
    const maySwitch =
      box.greatReward.length > 1 && playerData.treasureGets.length < this.treasure_items.length;
    cell.setData(GREAT, box.greatReward[playerData.treasureGreatId - 1], this.#isWon(0), maySwitch);
    cell.clickCallBack = () => this.onClickSelect();
  }

  #updateCost = (): void => {
    const box = this.#box;
    if (!box) return;
    const [itemId, needed] = box.cost;
    const own = changeNumToK(playerData.bag.getAmount(itemId), 0);
    const isEnough = playerData.bag.getAmount(itemId) >= needed;
    this.cost.text = isEnough
      ? `<color=#CEC2A6>${own}/${needed}</color>`
      : `<color=#d43737>${own}</color>/${needed}`;
    this.updateRedPoint();
  };

  updateRedPoint(): void {
    const { arenaData } = playerData;
    showRedPoint(this.btn_ok, arenaData.getTreasureBoxLotteryRed());
    showRedPoint(this.treasure_items[GREAT]!.node, arenaData.getTreasureBoxGreateRed());
  }

  // Draws

  async onclickButton(): Promise<void> {
    const box = this.#box;
    if (this.isMoving) viewManage.showTips('正在抽奖中！');
    else if (playerData.treasureGets.length >= this.treasure_items.length)
      viewManage.showTips('已全部获取！');
    else if (!box) return;
    else if (playerData.bag.getAmount(box.cost[0]) < box.cost[1]) viewManage.showTips('道具不足！');
    else if (playerData.treasureGreatId <= 0) this.onClickSelect();
    else await this.#draw();
  }

  async #draw(): Promise<void> {
    this.isMoving = true;
    const reply = await gameApi.askOnce(GameRoute.connector_playerHandler_arenaLotteryGet, {});
    if (!reply) {
      this.isMoving = false;
      // The state may have come anew meanwhile, with a prize whose answer was lost.
      if (this.valid) this.initView();
      return;
    }
    const { getIndex = 0, rewards = [], consumes } = reply;
    void playerData.bag.resultData(consumes);
    void playerData.bag.resultData(rewards);
    playerData.treasureGets.push(String(getIndex));
    if (!this.valid || !this.node.activeInScene) {
      showCommonReward(rewards);
      return;
    }
    this.rewards = rewards;
    // Once around all cells, and on to the one that was won.
    this.#light.run(this.treasure_items.length + cellOf(getIndex), this.#end);
  }

  #select(cell: number): void {
    for (const [i, { select }] of this.treasure_items.entries()) select.active = i === cell;
  }

  /** Only what the light stands for is still to be shown. */
  #end = (): void => {
    const rewards = this.rewards ?? [];
    this.rewards = null;
    this.isMoving = false;
    showCommonReward(rewards);
    this.initView();
  };

  // The great prize

  onClickSelect(): void {
    const box = this.#box;
    if (!box) return;
    if (box.greatReward.length === 1) {
      viewManage.showTips('只有一个大奖，无需选择！');
      return;
    }
    // Whoever has won it sees what it was.
    if (this.#isWon(0)) return;
    const chosen = playerData.treasureGreatId - 1;
    viewManage.shortLoad(DRD.viewObject.commonSelectProps, view => {
      void view.show();
      view.init({ id: GREAT, reward: box.greatReward }, chosen >= 0 ? { [GREAT]: chosen } : {}, position => {
        void this.onRequestSelectGreatReward(position);
      });
    });
  }

  async onRequestSelectGreatReward(position: number): Promise<void> {
    const select = position + 1;
    const reply = await gameApi.ask(GameRoute.connector_playerHandler_arenaLotterySelect, { select });
    if (!reply) return;
    playerData.treasureGreatId = select;
    if (!this.valid) return;
    this.updateGreateReward();
    this.updateRedPoint();
  }

  override close(): void {
    if (this.rewards) {
      this.#light.stop();
      this.#end();
    }
    super.close();
  }

  override onDestroy(): void {
    this.#light.stop();
    tellRed(RedPointType.arena);
  }
}

/** One of the prizes. */
export class ArenaTreasureItem extends Component {
  prop_item = ref(PrizePlanet);
  got = ref(Node);
  /** Invites the player to choose a great prize. */
  add = ref(Node);
  /** The light that runs. */
  select = ref(Node);
  btn_switch = ref(Node);
  index = 0;
  clickCallBack: ((index: number) => void) | null = null;

  setData(index: number, prize?: ItemPair, isWon = false, maySwitch = false): void {
    this.index = index;
    this.add.active = index === GREAT && !prize;
    this.btn_switch.active = index === GREAT && !!prize && maySwitch && !isWon;
    this.got.active = isWon;
    this.prop_item.setReward(prize);
    this.prop_item.seat.icon.grey = isWon;
  }

  /** A tap on what is there explains it. */
  onClickOpenSelectView(): void {
    if (this.clickCallBack && !this.got.active) this.clickCallBack(this.index);
    else this.prop_item.onclickPrize();
  }
}
