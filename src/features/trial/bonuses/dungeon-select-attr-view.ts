import { ref } from '#engine/refs';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { DungeonAttrItem } from './dungeon-attr-item';
import { DungeonAttrType } from './dungeon-attr-type';

/** Lets the player choose one bonus of a kind. */
export class DungeonSelectAttrView extends HalfFullScreenView {
  list = ref(RowList);
  kind: DungeonAttrType = DungeonAttrType.Basic;
  callback: () => void = () => {};

  /** `callback` runs once a choice is confirmed. */
  setData(kind: DungeonAttrType, bonusIds: readonly number[], callback: () => void): void {
    this.kind = kind;
    this.callback = callback;
    // Only what shows as chosen may be confirmed.
    playerData.dungenAttrData.forgetSelection();
    const rows = bonusIds.flatMap(id => sysData.sysDungeonAttr.getAttrConf(id) ?? []);
    this.list.showRows(rows, DungeonAttrItem, (item, row) => item.setData(kind, row));
  }

  async onClickReset(): Promise<void> {
    if (!(await playerData.dungenAttrData.requestSelectAttr(this.kind))) return;
    if (this.valid) this.close();
    this.callback();
  }
}
