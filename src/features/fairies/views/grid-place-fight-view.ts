import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { playerData } from '#state/player-data';
import { changeNumToK, setSprite } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import type { TFMonsterRow } from '../rows';
import type { ComingMonster } from '../state/tf-game-data';

/** Who strikes from further away need not come to the island. */
const CLOSE = 120;

export interface ComingCamp extends ComingMonster {
  count: number;
}

/** A wave by kinds of monsters, in the order in which they come. */
export function campsOf(chapter: number, wave: number): ComingCamp[] {
  const camps = new Map<TFMonsterRow, ComingCamp>();
  for (const monster of playerData.tfGameData.getWaveMonsterRef(chapter, wave)) {
    const camp = camps.get(monster.ref);
    if (camp) camp.count++;
    else camps.set(monster.ref, { ...monster, count: 1 });
  }
  return [...camps.values()];
}

/** A kind of monster with what it can do. */
export class MonsterItem extends Component {
  icon = ref(Sprite);
  txtName = ref(Label);
  txtKind = ref(Label);
  txtHp = ref(Label);
  txtAtk = ref(Label);
  nodeBoss = ref(Node);

  setData({ ref: row, extra, count }: ComingCamp): void {
    void setSprite(this.icon, row.icon);
    this.txtName.text = `${row.name} x${count}`;
    this.txtKind.text = row.range > CLOSE ? '远程攻击' : '近身攻击';
    this.txtHp.text = changeNumToK(extra.hp, 1);
    this.txtAtk.text = changeNumToK(extra.atk, 1);
    this.nodeBoss.active = row.isBoss === 1;
  }
}

/** Whom the next wave brings, so that the player can prepare the island for them. */
export class GridPlaceFightView extends ViewObject {
  txtWave = ref(Label);
  monsters = ref(Node);
  pfMonster = ref(Prefab);

  setData(chapter: number, wave: number): void {
    this.txtWave.text = `第${chapter}章 第${wave}波`;
    showRows(this.monsters, this.pfMonster, campsOf(chapter, wave), MonsterItem, (item, camp) =>
      item.setData(camp),
    );
  }
}
