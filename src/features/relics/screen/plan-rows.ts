/*
 * Two kinds of list rows for the relic screen: one names a plan and reports a tap through a
 * callback that its owner sets, the other shows a worn relic's talent. Both read playerData at the
 * moment they are filled, so a later change needs another setData.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { talentText } from '../talent-text';

/** One of the player's plans. */
export class GroupItem extends Component {
  txt_name = ref(Label);
  /** Marks the active plan. */
  usedMark = ref(Node);
  select = ref(Node);
  plan = 0;
  selectCallback: ((plan: number) => void) | null = null;

  setData(plan: number): void {
    const { reliqueData } = playerData;
    this.plan = plan;
    this.txt_name.text = reliqueData.getReliqueGroupName(plan);
    // The active plan may differ from the one on display, which setSelect marks.
    this.usedMark.active = plan === reliqueData.reliqueData.setGroupId;
  }

  setSelect(isChosen: boolean): void {
    this.select.active = isChosen;
    this.txt_name.color = isChosen ? '#6c3610' : '#FFF0C9';
  }

  onClickRow(): void {
    this.selectCallback?.(this.plan);
  }
}

/** What a worn relic does. */
export class ReliqueUsedItem extends Component {
  txt_name = ref(Label);
  desc = ref(RichText);

  setData(relicId: number): void {
    const star = playerData.reliqueData.getReliqueStarLv(relicId);
    const row = sysData.sysRelique.getReliqueCfg(relicId);
    // Star 0 has no row, so a relic that is not owned hides its row. A row filled again with an
    // owned one is switched back on.
    this.node.active = !!row && !!sysData.sysRelique.getReliqueStarCfg(relicId, star);
    if (!row || !this.node.active) return;
    this.txt_name.text = `${row.name}:`;
    this.desc.text = talentText(relicId, star);
    for (const text of [this.txt_name, this.desc])
      text.color = sysData.sysPet.getPetQualityColor(row.quality);
  }
}
