/*
 * Shows an owned item with its possible contents and uses as many as the player sets. `init` fills
 * the cell, the number input and the list, and fits the window's height to the contents.
 * `amountChanged` updates the cell and the input's bound. `onClickUse` first cuts the number down
 * to the free room, for kinds of item that have such a limit.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ErrorCodes } from '#startup/error-utils';
import { MsgCode } from '#startup/game-api';
import { ItemType } from '#state/public-def/items';
import { itemKind } from '#state/slots/item-kinds';
import { sysData } from '#state/sys-data';
import { RowList } from '../../kit/row-list';
import type { ItemRecord } from '../../widgets/item-info';
import { PropItem } from '../../widgets/prop-item';
import { CommonNumberInput } from '../quantity/common-number-input';
import { OwnedItemView } from '../quantity/owned-item-view';
import { showContents } from './contents';
import { nameForPlayer } from './item-texts';
import { useItem } from './use-item';

const COLUMNS = 5;
const MOST_LINES = 5;
const WIDTH = 686;
const HEIGHT = 670;
const LINE = 138;

const FULL = '魂灵背包不足！';

/** An item that can be used, with what it may hold. */
export class CommonPropInfoChooseView extends OwnedItemView {
  item = ref(PropItem);
  desc = ref(Label);
  itemName = ref(Label);
  /** The window, as high as the lines of the contents need. */
  content = ref(Node);
  srcCtent = ref(RowList);
  numberInput = ref(CommonNumberInput);

  init(record: ItemRecord, isTouch = true, needCheckNew = false): void {
    this.itemId = record.itemId;
    const item = sysData.sysItem.getItemCfg(record.itemId);
    this.numberInput.initData(record.amount, null, item?.type === ItemType.ItemTypeRandomGift);
    this.item.setData(record, true, isTouch, needCheckNew);
    if (!item) return;
    this.itemName.text = nameForPlayer(item);
    this.desc.text = item.manual;
    const contents = item.effectExtra ?? [];
    // At least one line and at most five: 11 entries need 3 lines, so the height is 670 + 138 * 2
    // = 946. With 30 entries it stops at 1222.
    const lines = Math.min(Math.max(Math.ceil(contents.length / COLUMNS), 1), MOST_LINES);
    this.content.setSize(WIDTH, HEIGHT + LINE * (lines - 1));
    showContents(this.srcCtent, contents);
  }

  protected override amountChanged(amount: number): void {
    // The flags given to `init` are read back from the cell, so a new amount does not reset them.
    const { isTouch, needCheckNew } = this.item;
    this.item.setData({ itemId: this.itemId, amount }, true, isTouch, needCheckNew);
    this.numberInput.setBound(amount);
  }

  async onClickUse(): Promise<void> {
    let amount = this.numberInput.getNum();
    if (amount <= 0) return;
    const { room } = itemKind(sysData.sysItem.getItemCfg(this.itemId)?.type);
    const isSoul = room !== undefined;
    // Kinds without a `room` function have no limit, so the amount stands. With room for 2, a wish
    // for 5 sends 2.
    const free = room?.() ?? amount;
    if (free <= 0) {
      this.viewManage.showTips(FULL);
      return;
    }
    amount = Math.min(amount, free);
    const { code, data } = await useItem(this.itemId, amount, this.node, isSoul);
    // A refusal leaves the window open, and a full soul bag is told with the same text as the
    // check above.
    if (code === MsgCode.OK) this.close();
    else if (isSoul && data?.errorCode === ErrorCodes.soul_bag_full) this.viewManage.showTips(FULL);
  }
}
