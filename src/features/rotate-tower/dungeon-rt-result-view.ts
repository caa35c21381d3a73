/*
 * Shows the outcome of one fight from what `init` is given: won or lost, boss, damage and rewards.
 * It reads no player state itself, so the caller must have worked out the values beforehand.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ItemChange } from '#messages/records/item-change';
import { audioManage } from '#state/audio-manage';
import { changeNumToK } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import type { RotateTowerBossRow } from './rows';

/** How a fight in the rotate tower has ended. */
export class DungeonRTResultView extends FullScreenView {
  win = ref(Node);
  lose = ref(Node);
  bossTxt = ref(Label);
  hurtTxt = ref(Label);
  rewardNode = ref(Node);
  rewards = ref(Node);
  item = ref(Prefab);

  init(
    { difficultyName, name }: RotateTowerBossRow,
    isWon: boolean,
    hurt: number,
    rewards: readonly ItemChange[],
  ): void {
    this.win.active = isWon;
    this.lose.active = !isWon;
    if (isWon) void audioManage.playOneShot('sound/sound_3');
    this.bossTxt.text = `${name}(${difficultyName})`;
    // The label speaks of the best damage of the period, so `hurt` must be that maximum and not
    // the latest value.
    this.hurtTxt.text = `本期最大伤害：${changeNumToK(hurt, 1)}`;
    // After a defeat the rewards stay hidden even if some were passed, and so does an empty list
    // after a victory.
    this.rewardNode.active = isWon && rewards.length > 0;
    showRows(this.rewards, this.item, rewards, PropItem, (cell, { itemId = 0, amount = 0 }) =>
      cell.setData({ itemId, amount }),
    );
  }
}
