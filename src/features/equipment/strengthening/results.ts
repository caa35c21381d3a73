/*
 * Shows the outcome of one strengthening attempt: the piece, its level before and after, and a
 * sound. The base class fills in what both outcomes share, and each subclass calls it first from
 * initView. Success also lists the attributes of the old level beside those of the next, while
 * failure stops at the levels.
 */
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { EquipRecord, EquipUpgrade } from '#messages/records/equipment';
import { audioManage } from '#state/audio-manage';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { LabelColor } from '#ui/widgets/quality-texts';
import { EquipItem } from '../equip-item';
import type { AttrPair } from '../rows';
import { BaseAttrItem } from '../stats/attr-items';
import { showPieceName } from './piece-name';
import { showStrengthRows, strengthRows } from './strength-rows';

/** A piece whose part was at the forge. */
export abstract class StrengthResultView extends HalfFullScreenView {
  cell = ref(EquipItem);
  pieceName = ref(LabelColor);
  levelBefore = ref(Label);
  levelAfter = ref(Label);

  /**
   * The cell is initialised with the piece before it gets its level, and the level given here is
   * the one after the attempt.
   */
  protected showLevels(equip: EquipRecord, before: number, after: number): void {
    this.cell.init(equip);
    this.cell.setUpgradeLv(after);
    showPieceName(this.pieceName, equip);
    this.levelBefore.text = `+${before}`;
    this.levelAfter.text = `+${after}`;
  }
}

export class EquipStrengthSuccessView extends StrengthResultView {
  rows = refs(BaseAttrItem);

  /** `given` stands in for the attributes of the old level, if there are any. */
  initView(equip: EquipRecord, level: number, given: readonly AttrPair[], { lv = 0 }: EquipUpgrade): void {
    // Success is labelled as exactly one step, so level 4 reads +4 and +5.
    this.showLevels(equip, level, level + 1);
    // Replaces the level that showLevels has just put on the cell with the one from the upgrade
    // record, so it has to come second. A record without a level counts as 0.
    this.cell.setUpgradeLv(lv);
    const { current, next } = strengthRows(level);
    // An empty `given` falls back to the table's attributes for the old level; the next column
    // comes from the table either way.
    showStrengthRows(this.rows, { current: given.length > 0 ? given : current, next });
    void audioManage.playOneShot('sound/sound_11');
  }
}

export class EquipStrengthFailView extends StrengthResultView {
  initView(equip: EquipRecord, before: number, after: number): void {
    // Both levels come from the caller, and they may be equal when the attempt cost no level.
    this.showLevels(equip, before, after);
    void audioManage.playOneShot('sound/sound_9');
  }
}
