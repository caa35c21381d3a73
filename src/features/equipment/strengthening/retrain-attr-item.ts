/*
 * Shows one rare entry in the retraining list, with the offered replacement beside it and a lock
 * that the player can toggle. The owner fills the row with initData, sets selectCallBack and then
 * calls setSelect. A click flips the lock here and reports it, but the marks change only when the
 * owner answers with setSelect.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import type { AttrPair } from '../rows';

/** A rare entry of a part, and what retraining offers in its place. */
export class RetrainAttrItem extends Component {
  attrName = ref(Label);
  value = ref(Label);
  /** What is offered. */
  refreshed = ref(Node);
  newName = ref(Label);
  newValue = ref(Label);
  lockedGround = ref(Node);
  lockMark = ref(Node);
  unlockMark = ref(Node);
  /**
   * Flipped by a click before the owner has agreed, so until setSelect runs it may differ from the
   * marks on screen.
   */
  isLocked = false;
  selectCallBack: ((row: number, isLocked: boolean) => void) | null = null;
  #row = 0;
  #part = 0;

  /**
   * Rows count from 0. Without an offer the right-hand side is hidden and its labels keep their
   * old text.
   */
  initData(row: number, part: number, entry: AttrPair, offered?: AttrPair): void {
    this.#row = row;
    this.#part = part;
    showEntry(this.attrName, this.value, entry);
    this.refreshed.active = offered !== undefined;
    if (offered) showEntry(this.newName, this.newValue, offered);
  }

  onClickSelect(): void {
    // While a retraining result waits to be kept or replaced, locks stay as they are and the
    // player gets a tip instead.
    if (playerData.equipUpgrades.getUpgradeInfoByType(this.#part)?.rareRefresh?.length) {
      viewManage.showTips('请先选择保留或替换洗练结果');
      return;
    }
    this.isLocked = !this.isLocked;
    // The owner may refuse, for example when this is the last unlocked row, and then calls
    // setSelect(false) to take the flip back.
    this.selectCallBack?.(this.#row, this.isLocked);
  }

  /**
   * Sets the flag and the three nodes together and doesn't call selectCallBack, so the owner can
   * use it from within that callback.
   */
  setSelect(isLocked: boolean): void {
    this.isLocked = isLocked;
    this.lockedGround.active = isLocked;
    this.lockMark.active = isLocked;
    this.unlockMark.active = !isLocked;
  }
}

/**
 * An attribute id that the table doesn't know leaves the name blank but still shows the amount.
 */
function showEntry(name: Label, value: Label, [id, amount]: AttrPair): void {
  name.text = sysData.sysEquip.fingAttrId(id)?.name ?? '';
  value.text = revealNum(id, amount);
}
