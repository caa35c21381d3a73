import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ItemChange } from '#messages/records/item-change';
import { audioManage } from '#state/audio-manage';
import { sysData } from '#state/sys-data';
import { RowList } from '../../kit/row-list';
import { ViewObject } from '../../views/view-object';
import { PropTxtItem } from '../../widgets/prop-txt-item';
import { nameForPlayer } from '../items/item-texts';

/** `flagType` says what has brought it, as cells show it. */
type Won = ItemChange & { flagType?: number };

/** What the player has just won. */
export class RewardView extends ViewObject {
  list = ref(RowList);
  title = ref(Label);
  desc = ref(Label);

  /** Openers that name the event pass a title; the flags beside it change nothing here. */
  setData(entries: readonly Won[], _flag?: boolean, title?: string, _flag2?: boolean): void {
    void audioManage.playOneShot('sound/sound_3');
    if (title) this.title.text = title;
    this.list.showRows(entries, PropTxtItem, ({ item, numTxt }, { itemId = 0, amount = 0, flagType = 0 }) => {
      item.setData({ itemId, amount, flagType });
      const row = sysData.sysItem.getItemCfg(itemId);
      numTxt.text = row ? nameForPlayer(row) : '';
    });
  }

  setDesc(text: string): void {
    this.desc.text = text;
    this.desc.node.active = text !== '';
  }
}
