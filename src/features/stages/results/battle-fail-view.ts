import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { CCLog } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import type { WindowTipsRow } from '#state/tables/sys-window-tips';
import { setSprite } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';

/** Seconds after which it closes by itself. */
const PATIENCE = 10;

/** One way to grow stronger, and where it begins. */
export class FailItem extends Component {
  icon = ref(Sprite);
  txt_name = ref(Label);
  desc = ref(Label);
  /** Of the function that helps; 0 for none. */
  jumpId = 0;

  setData({ title, text, icon = '', jump }: WindowTipsRow): void {
    this.txt_name.text = title;
    this.desc.text = text;
    this.jumpId = Math.trunc(Number(jump)) || 0;
    void setSprite(this.icon, DRD.icon.activityFunctionPreviewIcon + icon);
  }

  onClickJump(): void {
    CCLog('jump');
    if (this.jumpId === 0) return;
    overallEventTarget.emit('CloseBattleResult');
    sysData.sysFuncOpen.goHome(this.jumpId);
  }
}

/** After a defeat: what the player can do about it. */
export class BattleFailView extends ViewObject {
  /** Shown when it was not the hero who fell. */
  timeUp = ref(Node);
  content = ref(RowList);
  /** Runs when the view has gone. */
  callback: (() => void) | null = null;
  /** Rows of the window tips in place of the usual ones. */
  customLoseIds: readonly number[] | null = null;

  override onLoad(): void {
    overallEventTarget.on('CloseBattleResult', this.onClose, this);
  }

  override onEnable(): void {
    this.createItem();
    this.scheduleOnce(this.onClose, PATIENCE);
  }

  override onDestroy(): void {
    this.callback?.();
  }

  createItem(): void {
    const { sysLevel, sysWindowTips } = sysData;
    const ids = this.customLoseIds ?? sysLevel.lordLevelConfigRef.loseWindows;
    const rows = ids.flatMap(id => sysWindowTips.getWindTipsCfg(id) ?? []);
    this.content.showRows(rows, FailItem, (item, row) => item.setData(row));
  }

  onClose = (): void => this.close();
}
