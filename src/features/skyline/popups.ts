/*
 * Holds the windows opened from the dice board: choosing a die's face, the details of a building,
 * and the list of buildings that grew. The choice rolls through the shared board data and hands
 * the result to the page by event, so the popup needs no reference to the page. The other two are
 * plain displays, filled by their opener after they open.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showRows } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { SkyLineMapItem, type Square } from './sky-line-map-item';

const { ItemIdAutoDie: CHOSEN_DIE } = ItemIdStatic;

/** Lets the player choose what a universal die shows. */
export class SkyLineViewPointSelect extends HalfFullScreenView {
  /**
   * Ends early with a tip while a game runs or when no such die is left. On success jumpingState
   * stays true on purpose: the page takes over with the event and clears it once the pieces have
   * stopped.
   */
  async clickPoint(_event: unknown, value: string): Promise<void> {
    const { minigameSkylineData: board } = playerData;
    if (board.isBusy) {
      viewManage.showTips('游戏进行中');
      return;
    }
    const die = sysData.sysItem.getItemCfg(CHOSEN_DIE);
    if (!die || playerData.bag.getAmount(CHOSEN_DIE) <= 0) {
      viewManage.showTips(die ? `${die.name}数量不足` : '没有万能骰子');
      return;
    }
    // The board shows nothing new before the piece has moved.
    board.jumpingState = true;
    // Without an answer nothing will move, so the state is released here; otherwise the page would
    // go on skipping its redraws.
    const rolled = await board.roll(Number(value));
    if (!rolled) {
      board.jumpingState = false;
      return;
    }
    // The window may have been closed during the wait, hence the check; the event is sent
    // regardless, as the move still has to be shown.
    await board.settled();
    if (this.valid) this.close();
    overallEventTarget.emit('SkyLineSelectPoint', rolled);
  }
}

const worth = ([itemId, amount]: ItemPair): string => {
  const item = sysData.sysItem.getItemCfg(itemId);
  return `<img src='${item?.icon}'/>${item?.name}*${amount}`;
};

/** What a building brings, and what it will bring once it has grown. */
export class SkyLineBuildDetail extends HalfFullScreenView {
  item = ref(SkyLineMapItem);
  label_name = ref(Label);
  label_lv = ref(Label);
  rich_cost = ref(RichText);
  rich_add = ref(RichText);

  setData(
    square: Square,
    name: string,
    level: number,
    reward: readonly ItemPair[],
    next: readonly ItemPair[] | undefined,
  ): void {
    this.item.setData(square);
    this.label_name.text = `建筑：${name}`;
    this.label_lv.text = `等级：LV.${level}`;
    this.rich_cost.text = `<b>奖励：${reward[0] ? worth(reward[0]) : '无'}</b>`;
    // A missing next reward means the top level. Just the first pair of a reward is displayed.
    this.rich_add.text = `<b>升级后：${next?.[0] ? worth(next[0]) : '已达到最高等级'}</b>`;
  }
}

/** The buildings that grew last. */
export class SkyLineViewRecord extends HalfFullScreenView {
  node_tips = ref(Node);
  node_content = ref(Node);
  item_record = ref(Prefab);

  setRecord(lines: readonly string[]): void {
    // The hint for an empty list shows exactly when there are no lines.
    this.node_tips.active = lines.length === 0;
    showRows(this.node_content, this.item_record, lines, SkyLineRecordItem, (item, line) =>
      item.setValue(line),
    );
  }
}

export class SkyLineRecordItem extends Component {
  text = ref(RichText);

  setValue(text: string): void {
    this.text.text = text;
  }
}
