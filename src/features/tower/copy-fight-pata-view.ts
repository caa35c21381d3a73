import type { MonsterCampEntry, MonsterRow } from '#battle/field/monster-rows';
import { PVPHpBar } from '#battle/ui/pvp-hp-bar';
import type { CObject } from '#battle/units/c-object';
import { Component } from '#engine/component';
import { ref, refs } from '#engine/refs';
import { sysData } from '#state/sys-data';

/** Health of the hero and of those he fights, in large print. */
export class CopyFightPataView extends Component {
  hpBar1 = ref(PVPHpBar);
  /** One for each entry of a camp; the monsters of further ones have none. */
  hpBar = refs(PVPHpBar);

  setMine(unit: CObject): void {
    this.hpBar1.setMine();
    unit.statsView?.setPVPHpBar(this.hpBar1);
  }

  /** Of those who are about to come. */
  setHpBar(camp: readonly MonsterCampEntry[]): void {
    for (const [i, bar] of this.hpBar.entries()) {
      const row = sysData.sysMonster.findMonsterById(camp[i]?.[0] ?? 0);
      bar.node.active = !!row;
      if (!row) continue;
      bar.setMonster(row);
      bar.flush({ health: 1, shield: 0 });
    }
  }

  setFightData(index: number, row: MonsterRow, unit: CObject): void {
    const bar = this.hpBar[index];
    if (!bar) return;
    bar.node.active = true;
    bar.setMonster(row);
    unit.statsView?.setPVPHpBar(bar);
  }
}
