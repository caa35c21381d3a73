/*
 * Shows one word trade as a row of the list and handles its button and its toggle. `init` keeps
 * the activity's id and the trade, then fills the labels, items and marks from the player's record
 * and bag. The click handlers work from these kept values, so `init` has to come first; the record
 * and the bag are read afresh at each click.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { drawIn } from '#features/activities/draws';
import { gameApi } from '#startup/game-api';
import { activityRecord } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { canTrade, isUsedUp, type TradeRow, WordsOption } from './trades';

/** A word, its characters and what it brings. */
export class ActivityEveryDaySVItem5 extends Component {
  titleTxt = ref(Label);
  tipsTxt = ref(Label);
  materials = ref(Node);
  rewards = ref(Node);
  tradeBtn = ref(Node);
  red = ref(Node);
  usedUp = ref(Node);
  remindToggle = ref(Toggle);
  #actId = 0;
  #row: TradeRow | null = null;

  init(_parentActId: number, actId: number, row: TradeRow): void {
    this.#actId = actId;
    this.#row = row;
    const record = this.#record;
    if (!record) return;
    const { id, name, limit, material, reward } = row;
    const reminds = !record.noRemind.includes(id);
    this.titleTxt.text = name;
    // With a limit of 3 and one trade made the text is 1/3. A limit of 0 allows any number, so
    // there is nothing to count and the text is empty.
    this.tipsTxt.text = limit > 0 ? `${record.rewardGets[id] ?? 0}/${limit}` : '';
    // `i` ties a cell to its pair in `material`, so both must keep the same order.
    PropItem.showItems(this.materials, material, true, true, (cell, _, i) => {
      const [itemId, amount] = material[i]!;
      const item = cell.getComponent(PropItem)!;
      const owned = playerData.bag.getAmount(itemId);
      item.num.text = `${owned}/${amount}`;
      item.setGrayIcon(owned < amount);
    });
    PropItem.showItems(this.rewards, reward);
    this.tradeBtn.active = !isUsedUp(row, record);
    this.usedUp.active = !this.tradeBtn.active;
    this.red.active = reminds && this.#canTrade;
    this.remindToggle.checked = reminds;
  }

  get #record() {
    return activityRecord(ACTIVITY_MODE_TYPE.COLLECT_WORD, this.#actId);
  }

  get #canTrade(): boolean {
    // Needs a row and an existing record, since `isUsedUp` takes both apart; `init` returns before
    // its own use when there is no record.
    return canTrade(this.#row!, this.#record!, itemId => playerData.bag.getAmount(itemId));
  }

  async onTradeBtnClickCB(): Promise<void> {
    if (!this.#canTrade) {
      viewManage.showTips('物品不够');
      return;
    }
    const won = await drawIn(this.#actId, { opt: WordsOption.trade, id: this.#row!.id });
    if (won) showCommonReward(won.reward);
  }

  async onRemindToggleClickCB(): Promise<void> {
    const { checked } = this.remindToggle;
    const request = { opt: WordsOption.remind, id: this.#row!.id, on: checked ? 1 : 0 };
    const reply = await gameApi.activityApi.requestActivityOption(this.#actId, JSON.stringify(request));
    // The toggle shows the new state before the server has agreed, so without a reply it goes
    // back. The row may be gone after the wait, hence `valid`.
    if (!reply && this.valid) this.remindToggle.checked = !checked;
  }
}
