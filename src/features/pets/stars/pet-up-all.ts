/*
 * Shows side by side what a pet was and what it is after one more star: the stars, the values that
 * rose and the skills. `init` gets the star and pet id from before the change and reaches the
 * later row through `upId`; `gainsOf` then pairs the values of both rows and turns them into text.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { GrowthRow } from '#ui/widgets/growth-row';
import { PetStarItem } from '#ui/widgets/pet-star-item';
import { PetSkillItem, showPetSkills } from '../cells/pet-skill-item';
import type { PetStarRow } from '../rows';

interface Gain {
  name: string;
  before: string;
  after: string;
}

/** What a star has changed. */
export class PetUpAll extends ViewObject {
  leftStarInfo = ref(PetStarItem);
  rightStarInfo = ref(PetStarItem);
  leftNoStarInfo = ref(Node);
  attrContent = ref(Node);
  attrRow = ref(Prefab);
  leftSkillInfo = refs(PetSkillItem);
  rightSkillInfo = refs(PetSkillItem);

  /** The star and the pet as they were. */
  init(star: number, petId: number): void {
    const { sysPet } = sysData;
    this.leftStarInfo.init(star);
    this.leftNoStarInfo.active = star === 0;
    this.rightStarInfo.init(star + 1);
    const before = sysPet.getPetUpgradeStarInfo(star, petId);
    // The next star is a pet of its own, so its row hangs on `upId`; the star passed along does
    // not affect the lookup.
    const after = sysPet.getPetUpgradeStarInfo(star + 1, before?.upId ?? 0);
    if (!before || !after) return;
    showRows(this.attrContent, this.attrRow, gainsOf(before, after), GrowthRow, (row, gain) =>
      row.init(gain.name, gain.before, gain.after),
    );
    showPetSkills(this.leftSkillInfo, before.effect);
    showPetSkills(this.rightSkillInfo, after.effect);
  }
}

/** Only what has risen. */
function gainsOf(before: PetStarRow, after: PetStarRow): Gain[] {
  // Attributes are paired by position, not by id. One that the later row lacks is compared with
  // itself and so drops out below.
  const pairs = [
    { name: '攻速加成', from: before.attackSpeed, to: after.attackSpeed },
    { name: '伤害系数', from: before.injuryCoefficient, to: after.injuryCoefficient },
    ...before.attr.map((from, i) => ({
      name: sysData.sysEquip.attrName(from[0]),
      from,
      to: after.attr[i] ?? from,
    })),
  ];
  // Strictly more: 120 to 150 gives a row, 120 to 120 gives none.
  const risen = pairs.filter(({ from, to }) => to[1] > from[1]);
  return risen.map(({ name, from, to }) => ({ name, before: revealNum(...from), after: revealNum(...to) }));
}
