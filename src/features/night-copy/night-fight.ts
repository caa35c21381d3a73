import { type MonsterCampEntry, MonsterType } from '#battle/field/monster-rows';
import type { CObject } from '#battle/units/c-object';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { CopyFightParams, CopyHelper } from '#features/copies/fight/copy-fight';
import type { CopyVisits } from '#features/copies/fight/copy-visits';
import { rout } from '#features/copies/fight/rout';
import type { CopyRow } from '#features/copies/rows';
import { askForOffer } from '#features/stages/fight/defeat';
import { PropItem } from '#ui/widgets/prop-item';
import { giveBuffs } from './special-buffs';
import { type DropBag, type Fruit, WAVES, wavesOf } from './waves';

/** Seconds between two waves, and from a defeat to the advice. */
const REST = 0.5;
const AFTERMATH = 1;

/** How far away monsters appear: near at first, then beyond the edge of the screen. */
const NEAR = 7;
const FAR = 17;

/** On the screen of the fight: the wave, and what the player has picked up. */
export class CopyYyfxBag extends Component {
  guaiwuboci = ref(Label);
  items = ref(Node);
  red = ref(Node);
  readonly #fruits: Fruit[] = [];

  override onLoad(): void {
    this.red.active = false;
  }

  /** 0 hides it. */
  setWave(wave: number): void {
    this.guaiwuboci.node.active = wave > 0;
    this.guaiwuboci.text = `${wave}/${WAVES}`;
  }

  setData(fruits: readonly Fruit[]): void {
    for (const { itemId, amount } of fruits) {
      const known = this.#fruits.find(fruit => fruit.itemId === itemId);
      if (known) known.amount += amount;
      else this.#fruits.push({ itemId, amount });
    }
    // No taps: what tells of an item would open unseen under the fight.
    PropItem.showItems(this.items, this.#fruits, true, false);
  }

  setRedPoint(isShown: boolean): void {
    this.red.active = isShown;
  }
}

/** Camps come wave by wave from both sides, with a door between them. The level is won when its boss falls. */
export function nightRules(
  copy: CopyRow,
  level: number,
  bags: readonly DropBag[],
  visits: CopyVisits,
): CopyFightParams {
  const row = copy.copyLevelRefs[level - 1]!;
  const left = [...bags];
  let battle: CopyHelper;
  let bag: CopyYyfxBag;
  /** Of the camp that is there. */
  let waves: MonsterCampEntry[][] = [];
  let wave = 0;
  let isFirst = true;
  let isWon = false;

  const bring = () => {
    wave++;
    if (battle.baseCampIndex < row.baseCamp.length) bag.setWave(wave);
    battle.bring(waves[wave - 1]!);
    isFirst = false;
  };

  const drop = ({ node }: CObject) => {
    const { fruits = [] } = left.pop() ?? {};
    if (fruits.length === 0) return;
    void battle.dropRewards(fruits, { ...node.worldPosition });
    bag.setData(fruits);
    bag.setRedPoint(true);
  };

  return {
    title: `${copy.name} 第${level}层`,
    seconds: copy.Ttime ?? 0,
    map: copy.map,
    scenePath: 'fight/jarFight_yyfx',
    monsterGroups: row.baseCamp,
    baseCamp2: row.baseCamp2,
    isAround: true,
    defeatSeconds: AFTERMATH,
    prepare(fight) {
      battle = fight;
      bag = fight.ff.node.getComponentInChildren(CopyYyfxBag)!;
    },
    wave(fight, index, camp) {
      const isLast = index === row.baseCamp.length - 1;
      if (isLast && copy.TtimeLast) fight.copyFightView.setMaxTime(copy.TtimeLast);
      if (isLast) bag.setWave(0);
      waves = wavesOf(camp);
      wave = 0;
      bring();
    },
    place() {
      const { scatter } = battle.ff;
      const way = (isFirst ? NEAR : FAR) + scatter.seedRandom(0, 2);
      return scatter.seedRandom(0, 99) < 50 ? way : -way;
    },
    buffsOf: unit => giveBuffs(unit, row),
    fallen(fight, unit, isCleared) {
      if (isWon) return;
      if (unit.monster?.monsterType === MonsterType.boss) {
        isWon = true;
        const from = { ...unit.node.worldPosition };
        fight.ff.curFlushData = null;
        rout(fight);
        void visits.reportEnd(fight, from);
        return;
      }
      if (unit.tsbuff && !unit.____temp_add_enemy) drop(unit);
      if (!isCleared) return;
      if (wave < waves.length) fight.scheduleOnce(bring, REST);
      else fight.goOn(unit);
    },
    lost: () => askForOffer(2),
  };
}
