/*
 * Shows what a promotion has changed: the hero's model, the old and new title, the level limit and
 * both sets of attributes. start fills the view from playerData, which must hold the raised
 * titleLevel by then. On closing it runs closeCallback, through which the opener can let something
 * follow.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { loadUIRole, revealNum } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import type { TitleRow } from './sys-activity-titles';

export class TitleAttrRow extends Component {
  txt_name = ref(Label);
  txt_attribute = ref(Label);
}

/** The player has come to his next title. */
export class CopyBreakSuccessView extends ViewObject {
  nodeModel = ref(Node);
  txtOldTitle = ref(Label);
  txtNewTitle = ref(Label);
  txtLvLimit = ref(Label);
  nodeAttrCurs = refs(TitleAttrRow);
  nodeAttrNexts = refs(TitleAttrRow);
  closeCallback: (() => void) | null = null;

  override start(): void {
    this.loadUIRole();
    this.updateInfo();
  }

  loadUIRole(): void {
    const { roleType = 1, equipSkinSet } = playerData.role._roleData;
    void loadUIRole(playerData.getNewModel(roleType, equipSkinSet), this.nodeModel);
  }

  updateInfo(): void {
    // He has the new one already.
    const { titleLevel = 2 } = playerData.role._roleData;
    // At titleLevel 2 this finds titles 1 and 2. If either is missing, the texts and rows stay
    // untouched.
    const [before, now] = sysData.sysTitles.getTitleByLevel(titleLevel - 1);
    if (!before || !now) return;
    this.txtOldTitle.text = before.name;
    this.txtNewTitle.text = now.name;
    this.txtLvLimit.text = `等级上限：${now.lv}`;
    this.setAttr(this.nodeAttrCurs, before);
    this.setAttr(this.nodeAttrNexts, now);
  }

  setAttr(rows: readonly TitleAttrRow[], { attr }: TitleRow): void {
    for (const [i, row] of rows.entries()) {
      const [id, value] = attr[i] ?? [];
      // Rows for which the title has no attribute are hidden.
      row.node.active = id !== undefined;
      if (id === undefined || value === undefined) continue;
      row.txt_name.text = sysData.sysEquip.fingAttrId(id)?.name ?? '';
      row.txt_attribute.text = revealNum(id, value, true);
    }
  }

  override close(): void {
    super.close();
    // Runs after the view's own closing, so the rewards do not cover it.
    this.closeCallback?.();
  }
}
