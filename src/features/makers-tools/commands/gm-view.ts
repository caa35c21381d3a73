import { ref } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { itemKind } from '#state/slots/item-kinds';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';

const LARGEST = 2 ** 32 - 1;

const isWhole = (value: number): boolean => Number.isInteger(value) && value >= 0 && value <= LARGEST;

/** What the server has given is added here, as its answer doesn't tell. False if it has refused. */
export async function addItem(itemId: number, amount: number): Promise<boolean> {
  if (!isWhole(itemId) || !isWhole(amount)) return false;
  const { code } = await gameApi.boxApi.addItem(itemId, amount);
  if (code !== MsgCode.OK) return false;
  const isNumber = !itemKind(sysData.sysItem.getItemCfg(itemId)?.type).keep;
  if (isNumber) playerData.bag.addPopNum(itemId, amount);
  else gameApi.catchUp();
  return true;
}

/** One after the other at once, each with its own answer. */
export async function addItems(itemIds: readonly number[], amount: number): Promise<void> {
  await Promise.all(
    itemIds.map(async itemId => {
      const isAdded = await addItem(itemId, amount);
      viewManage.showTips(isAdded ? `道具添加成功-${itemId} ` : '道具添加失败');
    }),
  );
}

/** Adds any item by its id, or so many of all that were chosen before. */
export class GMView extends ViewObject {
  id = ref(EditBox);
  num = ref(EditBox);
  allnum = ref(EditBox);
  /** Ids, set by the opener. */
  poplist: readonly number[] = [];

  async onclickButton(): Promise<void> {
    const [itemId, amount] = [Number(this.id.text), Number(this.num.text)];
    if (await addItem(itemId, amount)) {
      viewManage.showTips(`道具添加成功-${itemId}:${amount} `);
      return;
    }
    viewManage.showTips('道具添加失败');
    CCError('道具参数:', itemId, amount);
  }

  onclickADD(): Promise<void> {
    return addItems(this.poplist, Number(this.allnum.text));
  }
}
