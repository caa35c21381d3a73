/*
 * Shows one rare attribute as its name, its value and a bar that compares the value with the
 * highest one in the given library.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import type { AttrPair } from '#features/equipment/rows';
import { attrNameOf } from '#state/public-def/attributes';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';

/** A rare attribute, measured by the highest value that it can have. */
export class HolyRarityCustomAttrItem extends Component {
  attr_name = ref(Label);
  cur_value = ref(Label);
  progress = ref(ProgressBar);

  updateUI([id, value]: AttrPair, library: number): void {
    this.attr_name.text = sysData.sysEquip.attrName(id);
    this.cur_value.text = `+${revealNum(id, value)}`;
    const most = sysData.sysHolyEquip.getHolyEquipRarityAttrCfg(library)[attrNameOf(id)!]?.[1];
    // With a value of 300 and a highest of 400 the bar stands at 0.75. Values above the highest
    // stop at 1, and without an entry the bar is full.
    this.progress.progress = most ? Math.min(1, value / most) : 1;
  }
}
