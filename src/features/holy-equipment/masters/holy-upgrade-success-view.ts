/*
 * Announces that a strengthening level or a master level has been reached. The kind picks title,
 * picture and description, while the gains come ready-made from the caller as two attribute lists.
 * The totals in the description are read from the player data on opening, so the new state has to
 * be stored before that.
 */
import { SpriteFrame } from '#engine/asset';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { AttrPair } from '#features/equipment/rows';
import { showGains } from '#features/equipment/stats/attr-items';
import { playerData } from '#state/player-data';
import { changeNumToK } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';

/** What has been reached. */
export const Success = { strength: 1, strengthMaster: 2, scoreMaster: 3 } as const;

/** A strengthening level or a master has been reached. */
export class HolyUpgradeSuccessView extends ViewObject {
  title = ref(Label);
  sign = ref(Sprite);
  /** By `Success`. */
  signs = refs(SpriteFrame);
  txtDesc = ref(Label);
  content = ref(RowList);

  /** `kind` is one of `Success`. */
  initView(kind: number, before: readonly AttrPair[], after: readonly AttrPair[]): void {
    const { holyEquipData } = playerData;
    // The keys repeat the values of `Success`; a kind outside them gets an empty title and no
    // picture.
    this.title.text = { 1: '强化成功', 2: '强化大师', 3: '品质大师' }[kind] ?? '';
    this.sign.frame = this.signs[kind - 1] ?? null;
    this.txtDesc.text = '';
    if (kind === Success.strengthMaster)
      this.txtDesc.text = `神装总等级达到${holyEquipData.getAllStrengthLv()}级`;
    if (kind === Success.scoreMaster)
      this.txtDesc.text = `神装总评分达到${changeNumToK(holyEquipData.getHolyEquipTotalScore(), 0)}分`;
    // Plain strengthening sets no description, and its node is then switched off rather than left
    // as an empty line.
    this.txtDesc.node.active = this.txtDesc.text !== '';
    showGains(this.content, before, after);
  }
}
