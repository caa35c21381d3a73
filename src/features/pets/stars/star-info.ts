/*
 * Draws the values and skills of one star in two sizes. The larger item takes a star row from its
 * caller, along with an optional choice of skills, and builds a line for every value. The preview
 * item takes only a pet id, looks up the row itself and fills a fixed set of labels.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { PetStarItem } from '#ui/widgets/pet-star-item';
import { PetAttrRow } from '../cells/pet-attr-row';
import { PetSkillItem, PetSkillPreviewItem, showPetSkills } from '../cells/pet-skill-item';
import type { PetStarRow } from '../rows';

/** What a pet is worth with one of its stars. */
export class PetUpgradeStarInfoItem extends Component {
  starInfo = ref(PetStarItem);
  noStar = ref(Node);
  attrContent = ref(Node);
  attrRow = ref(Prefab);
  skillContent = refs(PetSkillItem);

  /** Without a list, with all skills of the star. */
  init(row: PetStarRow, skills: PetStarRow['effect'] = row.effect): void {
    this.starInfo.init(row.lv);
    this.noStar.active = row.lv === 0;
    // Each pair carries its attribute id first, so the coefficient and the attack speed get their
    // names the same way as the attributes do.
    const lines = [...row.attr, row.injuryCoefficient, row.attackSpeed];
    showRows(this.attrContent, this.attrRow, lines, PetAttrRow, (line, pair) =>
      line.init(sysData.sysEquip.attrName(pair[0]), revealNum(...pair)),
    );
    showPetSkills(this.skillContent, skills);
  }
}

/** A star on the way to the last one. */
export class PetUpgradeStarPreviewItem extends Component {
  starInfo = ref(PetStarItem);
  attrContent = refs(RichText);
  skillContent = ref(Node);
  skillRow = ref(Prefab);

  init(petId: number): void {
    // Each starred form has its own row with its own `lv`, so the 0 does not mean star 0.
    const row = sysData.sysPet.getPetUpgradeStarInfo(0, petId);
    if (!row) return;
    this.starInfo.init(row.lv);
    // The third line names three attributes but takes its number from the first pair alone.
    const attributes = [
      { name: '伤害系数', pair: row.injuryCoefficient },
      { name: '攻速加成', pair: row.attackSpeed },
      { name: '生命加成&攻击加成&防御加成', pair: row.attr[0] },
    ];
    // Labels without an entry or a pair are switched off, such as a fourth label or the third when
    // `attr` is empty.
    for (const [i, line] of this.attrContent.entries()) {
      const { name = '', pair } = attributes[i] ?? {};
      line.node.active = pair !== undefined;
      if (pair) line.text = `${name}<color=#9df464>+${revealNum(...pair)}</color>`;
    }
    showRows(this.skillContent, this.skillRow, row.effect, PetSkillPreviewItem, (line, [skillId, level]) =>
      line.init(skillId, level),
    );
  }
}
