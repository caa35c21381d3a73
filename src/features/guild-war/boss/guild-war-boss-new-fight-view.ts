import { ffManage } from '#battle/field/ff-manage';
import type { CObject } from '#battle/units/c-object';
import { calAttr } from '#battle/units/damage/fight-attr';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { type CopyFight, openCopyFight } from '#features/copies/fight/copy-fight';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';

/** What the boss is worth at level 40, what each level adds, and how much more each time it rises again. */
const FIRST_LEVEL = 40;
const HEALTH = { first: 40_000, level: 1.03, fall: 1.6 };
const ATTACK = { first: 50, level: 1.03, fall: 1.25 };

/** Beside the fight against the war boss: it rises again and again, and all damage counts. */
export class GuildWarBossNewFightView extends Component {
  damageTxt = ref(Label);
  bestTxt = ref(Label);
  #battle!: CopyFight;
  #boss: CObject | null = null;
  #level = 1;
  #falls = 0;
  /** Dealt to those that have fallen. */
  #felled = 0;
  damage = 0;

  begin(battle: CopyFight, level: number, best: number): void {
    this.#battle = battle;
    this.#level = level;
    this.bestTxt.text = changeNumToK(best, 1);
    const end = () => {
      if (battle.isSettled) return;
      this.update();
      this.#boss = null;
      battle.settle();
      battle.end();
    };
    battle.view.timeOverCb = end;
    battle.view.jumpCb = end;
    battle.ff.finishCallback = end;
  }

  meet(boss: CObject): void {
    this.#boss = boss;
    this.#strengthen(boss);
    boss.die = () => {
      this.#falls++;
      this.#felled += boss.attr.fin_hp;
      this.#strengthen(boss);
      const { ff, view } = this.#battle;
      ff.bindHpView(boss, view.bossHpView, false);
    };
  }

  #strengthen(boss: CObject): void {
    const worth = ({ first, level, fall }: typeof HEALTH) =>
      Math.round(first * level ** (this.#level - FIRST_LEVEL) * fall ** this.#falls);
    Object.assign(boss.attr, { hp: worth(HEALTH), atk: worth(ATTACK) });
    calAttr(boss.attr);
    boss.hp = boss.attr.fin_hp;
  }

  override update(): void {
    if (!this.#boss) return;
    this.damage = this.#felled + this.#boss.attr.fin_hp - Math.max(0, this.#boss.hp);
    this.damageTxt.text = changeNumToK(this.damage, 1);
  }
}

/** False when it cannot be loaded. `ended` hears once what has been dealt. */
export async function fightWarBoss(best: number, ended: (damage: number) => void): Promise<boolean> {
  const { sysGuildWar, sysMonster } = sysData;
  const row = sysGuildWar.getGuildWarBossMonster();
  const camp = (row && sysMonster.findCampById(row.monster2).Monstercamp) ?? [];
  const [[id, level] = [0, 1]] = camp;
  let panel: GuildWarBossNewFightView;
  const fight = await openCopyFight({
    title: `战争首领·${sysMonster.findMonsterById(id)?.name ?? ''}`,
    tips: '造成的伤害越高，公会士气越高',
    seconds: sysGuildWar.guilWardParameter.BossFightTime,
    waves: [camp],
    level,
    async load() {
      const field = await ffManage.loadPve('fight/guild_war_boss_fight', -1);
      if (field) ffManage.setFightBattleSpeedUp(field);
      return field;
    },
    prepare(battle) {
      panel = battle.ff.node.getComponentInChildren(GuildWarBossNewFightView)!;
      panel.begin(battle, level, best);
    },
    joined: boss => panel.meet(boss),
    ended: () => ended(panel.damage),
  });
  return fight !== null;
}
