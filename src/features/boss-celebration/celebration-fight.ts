import type { FF } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import type { CObject } from '#battle/units/c-object';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { type CopyHelper, openCopyFight } from '#features/copies/fight/copy-fight';
import { showDealt } from '#features/copies/fight/damage-rank';
import { changeNumToK } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import type { DamageRanking } from './damage-rank';
import type { BossState, CelebrationFloor } from './rows';

const PREFAB = 'fight/activity_mergeservers_cc_fight';
/** Places that have room beside the fight. */
const SHOWN = 3;

/** Beside the fight: who has dealt the most, and how much the player deals now. */
export class ActivitiyMSCelebrationClgPvb extends Component {
  rows = ref(RowList);
  damageTxt = ref(Label);
  /** Hears once how much the boss has lost. */
  closeCb: ((damage: number) => void) | null = null;
  #boss: CObject | null = null;
  #health = 0;
  #damage = 0;

  setData({ data: { players } }: DamageRanking): void {
    const dealt = players.slice(0, SHOWN).map(({ showInfo: { id = 0, name = '' }, totalDamage: hp }) => {
      return { id, name, hp };
    });
    this.rows.node.active = dealt.length > 0;
    showDealt(this.rows, dealt);
  }

  /** The boss comes as the players before have left him. */
  meet(boss: CObject, { bossHp, curTotalHurt }: BossState): void {
    if (bossHp > 0) boss.setHealth(bossHp, Math.max(1, bossHp - curTotalHurt));
    this.#boss = boss;
    this.#health = boss.hp;
  }

  override update(): void {
    if (!this.#boss) return;
    this.#damage = this.#health - Math.max(0, this.#boss.hp);
    this.damageTxt.text = changeNumToK(this.#damage, 1);
  }

  /** The fight is over, however it went. */
  end(): void {
    this.update();
    this.#boss = null;
  }

  tell(): void {
    this.closeCb?.(this.#damage);
    this.closeCb = null;
  }
}

interface Challenge {
  floor: CelebrationFloor;
  boss: BossState;
  seconds: number;
  ranking: DamageRanking | null;
  /** Nobody waits for the fight any more. */
  isUnwanted(): boolean;
  ended(damage: number): void;
}

/** All damage counts, whether the boss falls, the hero does or the time runs out. Nothing when it cannot be loaded. */
export function fightBoss({
  floor,
  boss,
  seconds,
  ranking,
  isUnwanted,
  ended,
}: Challenge): Promise<CopyHelper | null> {
  let panel: ActivitiyMSCelebrationClgPvb;
  const panelOf = ({ node }: FF) => node.getComponentInChildren(ActivitiyMSCelebrationClgPvb)!;
  return openCopyFight({
    title: `第${floor.lv}层`,
    tips: '造成的所有伤害都会计入排名',
    seconds,
    monsterGroups: [[floor.monsterCamp]],
    async load() {
      const field = await ffManage.loadPve(PREFAB, -1, isUnwanted);
      if (field) ffManage.setFightBattleSpeedUp(field);
      return field;
    },
    prepare(fight) {
      panel = panelOf(fight.ff);
      panel.closeCb = ended;
      if (ranking) panel.setData(ranking);
      const end = () => {
        if (fight.isSettle) return;
        panel.end();
        fight.settle();
        fight.end();
      };
      fight.copyFightView.timeOverCb = end;
      fight.copyFightView.jumpCb = end;
      fight.ff.finishCallback = end;
    },
    joined: unit => panel.meet(unit, boss),
    ended: () => panel.tell(),
  });
}
