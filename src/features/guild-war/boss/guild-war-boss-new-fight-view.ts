/*
 * Runs the fight against the boss of the day and shows the damage while it lasts. `fightWarBoss`
 * opens a copy fight, whose callbacks find the panel in the loaded field, pass it the boss and at
 * the end read the damage from it. `prepare` has to run before `joined` and `ended`, because it
 * alone sets the panel.
 */
import { ffManage } from '#battle/field/ff-manage';
import type { CObject } from '#battle/units/c-object';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { type CopyHelper, openCopyFight } from '#features/copies/fight/copy-fight';
import { RisingBoss } from '#features/copies/fight/rising-boss';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { campOfToday } from './boss-of-today';

/** What the boss is worth at level 40, what each level adds, and how much more each time it rises again. */
const FIRST_LEVEL = 40;
const HEALTH = { first: 40_000, level: 1.03, fall: 1.6 };
const ATTACK = { first: 50, level: 1.03, fall: 1.25 };

/** Beside the fight against the war boss: it rises again and again, and all damage counts. */
export class GuildWarBossNewFightView extends Component {
  damageTxt = ref(Label);
  bestTxt = ref(Label);
  #boss: RisingBoss | null = null;

  begin(battle: CopyHelper, level: number, best: number): void {
    this.bestTxt.text = changeNumToK(best, 1);
    // Worked out anew for each rise. At level 42 after two falls, health is 40000 × 1.03² × 1.6² =
    // 108636 and attack 50 × 1.03² × 1.25² = 83.
    this.#boss = new RisingBoss(battle, falls => {
      const worth = ({ first, level: aLevel, fall }: typeof HEALTH) =>
        Math.round(first * aLevel ** (level - FIRST_LEVEL) * fall ** falls);
      return { hp: worth(HEALTH), atk: worth(ATTACK) };
    });
  }

  get damage(): number {
    // 0 until `begin` has made the boss.
    return this.#boss?.damage ?? 0;
  }

  meet(boss: CObject): void {
    this.#boss?.meet(boss);
  }

  override update(): void {
    if (this.#boss) this.damageTxt.text = changeNumToK(this.damage, 1);
  }
}

/** `ended` hears once what has been dealt. */
export async function fightWarBoss(best: number, ended: (damage: number) => void): Promise<void> {
  const { sysGuildWar, sysMonster } = sysData;
  const camp = campOfToday();
  // On a day without a boss the camp is empty; id 0 and level 1 then stand in, and the name may be
  // blank.
  const [[id, level] = [0, 1]] = camp;
  let panel: GuildWarBossNewFightView;
  await openCopyFight({
    title: `战争首领·${sysMonster.findMonsterById(id)?.name ?? ''}`,
    tips: '造成的伤害越高，公会士气越高',
    seconds: sysGuildWar.guilWardParameter.BossFightTime,
    monsterGroups: [camp],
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
}
