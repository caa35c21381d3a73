/*
 * Shows the talent that has just risen, with its new level and effect. The level is read from
 * `playerData.study`, so `showStudyDesc` has to be called after `finish` has raised it there.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { ViewObject } from '#ui/views/view-object';
import { effectText } from './effect-text';

/** A talent has risen. */
export class ParkStudyUpgradeView extends ViewObject {
  studyTitle = ref(Label);
  studyIcon = ref(Medallion);
  studyEffect = ref(Label);

  showStudyDesc(id: number): void {
    const row = sysData.sysHome.getTalentCfg(id);
    const level = playerData.study.getLvById(id);
    const top = sysData.sysHome.getTalenMaxLv(id);
    // Reads like 强健体魄(3/8).
    this.studyTitle.text = `${row?.name}(${level}/${top})`;
    this.studyEffect.text = effectText(id, level);
    this.studyIcon.label.text = `Lv.${level}`;
    // An unknown id leaves the picture as it was.
    if (row) void setSprite(this.studyIcon.icon, DRD.icon.qilingicon + row.icon);
  }
}
