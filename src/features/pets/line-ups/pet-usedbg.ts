/*
 * Sums up the line-up in use as two lists: the skills that count in it, and rows with damage,
 * attack speed and three bonuses. `init` reads all of it afresh from `playerData` and `sysData`,
 * on every enable and after each of three line-up events, so nothing is kept between runs. Skills
 * come from the filtered pets only, while the bonuses add up all pets that have a row.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { AttrNames } from '#state/public-def/attributes';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { PetAttrRow } from '../cells/pet-attr-row';
import type { PetRow } from '../rows';

/** What the pets of the line-up in use are worth together. */
export class PetUsedbg extends Component {
  layout = ref(Node);
  useditem = ref(Prefab);
  attrLayout = ref(Node);
  attritem = ref(Prefab);

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    for (const event of ['PetUsed', 'PetReduce', 'PetChangeiCurScheme'] as const) on(event, this.init);
  }

  override onEnable(): void {
    this.init();
  }

  /**
   * A field with an arrow function, so that it keeps its `this` when `onLoad` hands it over as a
   * bare listener.
   */
  init = (): void => {
    const { pet } = playerData;
    const { sysPet } = sysData;
    // Positions whose id finds no row drop out here, so the lists below never meet an empty one.
    const pets = pet.getIScheme().flatMap(({ id }) => sysPet.findById(id) ?? []);
    const counting = pets.filter(({ id }) => pet.isCalSkillEffectAttr(id));
    showRows(this.layout, this.useditem, counting, PetUsedItem, (block, row) => block.init(row));

    const bonuses = [AttrNames.hp_bonus, AttrNames.atk_bonus, AttrNames.def_bonus].map(
      (id, i): [number, number] => {
        // The bonus is read by its place in `attr`, not by its id: the star rows must list hp, atk
        // and def in that order. A pet without a row or entry adds 0.
        const values = pets.map(row => sysPet.getPetUpgradeStarInfo(0, row.id)?.attr[i]?.[1] ?? 0);
        return [id, values.reduce((sum, value) => sum + value, 0)];
      },
    );
    const lines = [
      ...this.#fighterLines(),
      ...bonuses.map(([id, value]) => [sysData.sysEquip.attrName(id), revealNum(id, value)]),
    ];
    showRows(this.attrLayout, this.attritem, lines, PetAttrRow, (line, [name = '', value = '']) =>
      line.init(name, value),
    );
  };

  onclose(): void {
    this.node.active = false;
  }

  /** Damage counts together with those that assist, speed alone. */
  #fighterLines(): string[][] {
    const { pet } = playerData;
    // `getIScheme` lists the positions in order, so the first entry is the one that fights.
    // Without a row for it both lines show zero.
    const id = pet.getIScheme()[0]?.id ?? 0;
    const row = sysData.sysPet.getPetUpgradeStarInfo(0, id);
    const damage = row ? revealNum(row.injuryCoefficient[0], pet.getNowAnyAttr(id)) : '0%';
    const speed = row ? revealNum(...row.attackSpeed) : '0';
    return [
      ['伤害系数', damage],
      ['攻速加成', speed],
    ];
  }
}

/** The skills of a pet, as they count in the line-up. */
export class PetUsedItem extends Component {
  petname = ref(Label);
  effects = ref(Node);
  effect = ref(Prefab);

  init({ id, name, quality }: PetRow): void {
    const { sysPet } = sysData;
    const color = sysPet.getPetQualityColor(quality);
    const skills = sysPet.getPetUpgradeStarInfo(0, id)?.effect ?? [];
    this.petname.text = `${name}:`;
    this.petname.color = color;
    showRows(this.effects, this.effect, skills, Label, (label, [skillId], i) => {
      label.text = `${i + 1}.${sysPet.getPetSkillRefById(skillId)?.text ?? ''}`;
      label.color = color;
    });
  }
}
