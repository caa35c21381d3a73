/*
 * Shows the reward of one chapter in one of three states: not reached, ready to claim, or claimed.
 * A claim names only the kind of copy, and the server answers with the rewards and the highest
 * chapter now claimed. The answer goes into the bag and the role data before listeners are told
 * and the rewards are shown. The item does not redraw itself after a claim; its buttons change
 * with the next initData.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ChapterRewardRow } from '#features/copies/rows';
import { GameRoute } from '#messages/game-route';
import { CCLog } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { showCommonReward, showRedPoint } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';

/** The reward of one chapter. */
export class ChapterRewardItem extends Component {
  content = ref(Node);
  item_pref = ref(Prefab);
  btn_get = ref(Node);
  has_get = ref(Node);
  btn_incomplete = ref(Node);
  task_name = ref(Label);
  copy_id = 0;
  /** Levels that the player has cleared. */
  level = 0;

  initData(cleared: number, copyId: number, { index, level, monsterAtk }: ChapterRewardRow): void {
    this.copy_id = copyId;
    this.level = cleared;
    this.task_name.text = `通关试炼第${index}章`;
    this.createItems(monsterAtk);
    const isReached = cleared >= level;
    // Only the highest claimed index is kept for each copy, so a stored 3 marks chapters 1 to 3 as
    // claimed. Without an entry 0 is taken.
    const isClaimed = (playerData.role._roleData.copyChapter?.[copyId] ?? 0) >= index;
    // Exactly one of the three nodes is active. For a chapter with index 2 and level 20, 15
    // cleared levels show btn_incomplete; 25 show btn_get while the stored index is 1, and has_get
    // once it is 2.
    this.btn_incomplete.active = !isReached;
    this.btn_get.active = isReached && !isClaimed;
    this.has_get.active = isReached && isClaimed;
    showRedPoint(this.btn_get, isReached && !isClaimed);
  }

  createItems(rewards: readonly ItemPair[]): void {
    showRows(this.content, this.item_pref, rewards, PropItem, (cell, reward) => cell.setData(reward));
  }

  /** "1" claims; "2" comes from the button of who has yet to pass the chapter. */
  onClickBtn(_event: unknown, data: string): Promise<void> | undefined {
    // Any value other than "1" ends in the tip and sends nothing.
    if (data === '1') return this.onClickReceiveReward();
    viewManage.showTips('暂未通关，无法领取奖励');
    return undefined;
  }

  /** Of all chapters that have been passed since the last time. */
  async onClickReceiveReward(): Promise<void> {
    const copyType = this.copy_id;
    const reply = await gameApi.askOnce(GameRoute.connector_copyHandler_copyChapterReward, { copyType });
    // A refused claim leaves the bag, the role data and the buttons as they were.
    if (!reply) return;
    CCLog('onClickReceiveReward===', reply);
    const { rewards = [], maxIndex = 0 } = reply;
    void playerData.bag.resultData(rewards);
    const role = playerData.role._roleData;
    // Copies the object so that the indexes of other copies stay. It has to come before the event,
    // so that listeners who read copyChapter find the new index.
    role.copyChapter = { ...role.copyChapter, [copyType]: maxIndex };
    overallEventTarget.emit('ReceivedShilianReward', copyType);
    showCommonReward(rewards);
  }
}
