/*
 * Lists the heads for the player's role type, previews the tapped one and makes it his own on
 * request. HeadSelectView fills the rows and keeps one HeadItem as selected; each item reports
 * taps through selectCallback. An item that is drawn locked tries at once to unlock itself with
 * what is in the bag. Using a head asks the server first, then updates the role data and emits
 * ChangeHeadIcon.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { unlockFashion } from '#features/role/unlock-fashion';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import type { HeadRow } from '#state/tables/sys-set';
import { showRedPoint } from '#state/utils';
import { drawHead } from '#ui/common/players/common-head';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';

/** From this id on heads are looks that have to be unlocked. */
const FIRST_LOOK = 10_000;

const roleType = (): number => playerData.role._roleData.roleType ?? 1;

export class HeadItem extends Component {
  img_head = ref(Sprite);
  img_choose = ref(Node);
  img_suo = ref(Node);
  selectCallback: ((item: HeadItem) => void) | null = null;
  row!: HeadRow;

  /**
   * The lock node itself holds the state, so img_suo must be set before this is read.
   */
  get isLocked(): boolean {
    return this.img_suo.active;
  }

  setData(row: HeadRow): void {
    this.row = row;
    drawHead(this.img_head, row.id, roleType());
    // Ids below FIRST_LOOK are open to all: 9999 is never locked, while 10000 is locked until the
    // role has it unlocked.
    this.img_suo.active = row.id >= FIRST_LOOK && !playerData.role.getIsUnlock(SkinType.head, row.id);
    showRedPoint(this.node, playerData.role.isRed(SkinType.head, row.id));
    if (this.isLocked) void this.unlockClayPotSkin();
  }

  setSelect(isSelected: boolean): void {
    this.img_choose.active = isSelected;
  }

  onClickSelect(): void {
    this.selectCallback?.(this);
  }

  /** With the item for it a look is the player's at once. */
  async unlockClayPotSkin(): Promise<void> {
    const { row } = this;
    const look = sysData.sysSet.findByIdSumRef(row.id);
    if (!look) {
      CCError('未找到外观数据:', row.id, row.name);
      return;
    }
    // A look without a price is treated as costing one of item 0, so the bag check below decides
    // that case too.
    const [itemId, amount] = look.default ?? [0, 1];
    if (playerData.bag.getAmount(itemId) < amount) return;
    // Lifted ahead of the answer; the result below puts it back if unlocking failed.
    this.img_suo.active = false;
    const isUnlocked = await unlockFashion(look);
    if (isUnlocked) viewManage.showTips(`解锁${row.name}外观成功`);
    // During the wait the item may have been destroyed or given another head by setData. Without
    // this check the result for the old head would be drawn on the new one.
    if (!this.valid || this.row !== row) return;
    this.img_suo.active = !isUnlocked;
    showRedPoint(this.node, playerData.role.isRed(SkinType.head, row.id));
  }
}

/** The heads that the player can show himself with. */
export class HeadSelectView extends ViewObject {
  content = ref(RowList);
  img_head = ref(Sprite);
  head_name = ref(Label);
  selectItem: HeadItem | null = null;

  override start(): void {
    const current = Number(playerData.role._roleData.head ?? 0);
    const items: HeadItem[] = [];
    this.content.showRows(sysData.sysSet.getHeadStoreList(roleType()), HeadItem, (item, row) => {
      item.selectCallback = this.#select;
      item.setData(row);
      item.setSelect(false);
      items.push(item);
    });
    // Falls back to the first head when the current one is not listed. An empty list leaves
    // selectItem null, and onClickUse then does nothing.
    const chosen = items.find(({ row }) => row.id === current) ?? items[0];
    if (chosen) this.#select(chosen);
  }

  /**
   * An arrow field, so that it keeps its view when the items call it as selectCallback. The old
   * item is unmarked before the new one is marked, which also works when both are the same.
   */
  #select = (item: HeadItem): void => {
    this.selectItem?.setSelect(false);
    this.selectItem = item;
    item.setSelect(true);
    drawHead(this.img_head, item.row.id, roleType());
    this.head_name.text = item.row.name;
  };

  override refresh(): void {
    // The role keeps its head as text, so the id is compared as text too: 10003 matches '10003'.
    if (playerData.role._roleData.head === String(this.selectItem?.row.id)) this.close();
  }

  async onClickUse(): Promise<void> {
    const { selectItem: item } = this;
    if (!item) return;
    if (item.isLocked) {
      this.viewManage.showTips('未解锁');
      return;
    }
    showRedPoint(item.node, false);
    playerData.role.removeSkinRed(SkinType.head, item.row.id);
    const head = String(item.row.id);
    const { code, msg } = await gameApi.setApi.modifyPlayerHead(head);
    if (code !== MsgCode.OK) {
      CCError('修改头像失败:', msg);
      return;
    }
    // Set before the event, so that listeners read the new head.
    playerData.role._roleData.head = head;
    overallEventTarget.emit('ChangeHeadIcon');
    // The window may have gone during the request; the role data and the event do not depend on
    // it.
    if (this.valid) this.close();
  }
}
