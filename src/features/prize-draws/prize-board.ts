/*
 * Puts prizes on a board and lets the player choose what some of them bring. `PrizeBoard.show`
 * makes a `BoardPrize` for each new row, keeps it by id, and hands the record to new and old ones
 * alike. A choice is sent to the server and not written to the record here, so `show` has to be
 * called again with the changed record before the board can show it.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { closeAtEnd } from '#ui/activities/activity-page';
import { PrizePlanet } from '#ui/activities/prize-planet';
import { viewManage } from '#ui/views/view-manage';
import { DrawOption, type PrizeDrawRecord, type PrizeRow } from './rows';
import { rewardOf } from './rules';

/** A prize on the board. Of some the player chooses what they bring. */
export class BoardPrize extends PrizePlanet {
  /** A plus sign, while no prize has been chosen. */
  add = ref(Node);
  /**
   * For changing a choice that has been made; `refreshItem` never shows it together with `add`.
   */
  switchBtn = ref(Node);
  #actId = 0;
  #row: PrizeRow | null = null;

  init(actId: number, row: PrizeRow): void {
    this.#actId = actId;
    this.#row = row;
  }

  refreshItem({ selectRewards }: PrizeDrawRecord): void {
    const row = this.#row!;
    const reward = rewardOf(row, selectRewards);
    this.setReward(reward);
    this.add.active = !reward;
    this.switchBtn.active = row.reward.length > 1 && !!reward;
  }

  override onclickPrize(): unknown {
    return this.add.active ? this.onSwitchReward() : super.onclickPrize();
  }

  onSwitchReward(): void {
    const row = this.#row;
    const record = playerData.actAlchemyData[this.#actId] as PrizeDrawRecord | undefined;
    if (!row || !record) return;
    if (row.reward.length < 2) {
      viewManage.showTips('无法更换奖励');
      return;
    }
    viewManage.open('view/activity/activity_wanxiang_astrology/activity_select_props', view => {
      view.init(row, record.selectRewards, position => void this.onSelectRewardCB(position));
      closeAtEnd(view, this.#actId);
    });
  }

  /** The new record draws the board anew. */
  async onSelectRewardCB(selectId: number): Promise<void> {
    const record = playerData.actAlchemyData[this.#actId] as PrizeDrawRecord | undefined;
    const { id: confId } = this.#row!;
    // Confirming the choice that already stands sends no request. Position 0 is a choice too, so
    // this compares and doesn't test for truth.
    if (record?.selectRewards[confId] === selectId) return;
    const request = { opt: DrawOption.choose, actId: this.#actId, confId, selectId };
    await gameApi.activityApi.requestActivityOption(this.#actId, JSON.stringify(request));
  }
}

/** Prizes on their places. */
export class PrizeBoard extends Component {
  /** By `showType`. */
  templates = refs(Prefab);
  readonly prizes = new Map<number, BoardPrize>();

  show(actId: number, rows: readonly PrizeRow[], record: PrizeDrawRecord): void {
    for (const row of rows) {
      const prize = this.prizes.get(row.id) ?? this.#add(actId, row);
      prize.refreshItem(record);
    }
  }

  /** Lights those that have come, for a moment. */
  flash(ids: readonly number[], seconds: number): void {
    this.#light(ids);
    // Without this, the timer of an earlier flash would darken the prizes of a new one too soon.
    this.unschedule(this.#darken);
    this.scheduleOnce(this.#darken, seconds);
  }

  /**
   * One function for the life of the board, since `unschedule` finds the timer by it.
   */
  readonly #darken = (): void => this.#light([]);

  #light(ids: readonly number[]): void {
    for (const [id, { light }] of this.prizes) light.active = ids.includes(id);
  }

  #add(actId: number, row: PrizeRow): BoardPrize {
    const [x, y, scaleX, scaleY] = row.node;
    // `showType` 1 takes the first template; a type without one of its own gets the last.
    const node = instantiate(this.templates[row.showType - 1] ?? this.templates.at(-1)!);
    node.setPosition(x, y);
    node.setScale(scaleX, scaleY);
    this.node.addChild(node);
    const prize = node.getComponent(BoardPrize)!;
    // Has to come before `refreshItem`, which relies on the row being set.
    prize.init(actId, row);
    this.prizes.set(row.id, prize);
    return prize;
  }
}
