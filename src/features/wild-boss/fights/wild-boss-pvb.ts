import type { FF } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import type { CObject } from '#battle/units/c-object';
import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { type CopyHelper, openCopyFight } from '#features/copies/fight/copy-fight';
import { loadMap } from '#features/stages/fight/backdrop';
import { lowerDamagePanel } from '#features/stages/fight/damage-panel';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { CommonMiniRank } from '#ui/common/ranks/common-mini-rank';
import type { BossRoom, WildBossData } from '../room/wild-boss-data';
import type { WildBossRow } from '../rows';
import { SettledDamage } from './settled-damage';

/** Seconds in which the boss falls, or the player reads the last numbers. */
const AFTERMATH = 2;
/** After this share of the time the boss goes wild, and hits so many times as hard. */
const WILD = 0.6;
const FURY = 2;
/** The panel of skills stands below the ranking. */
const PANEL_DROP = 250;

/** Entries as the small ranking wants them. */
const rankingOf = ({ players }: Pick<BossRoom, 'players'>) => ({
  players: players.map(({ showInfo = {}, totalDamage = 0 }, rank) => ({ showInfo, totalDamage, rank })),
});

export const miniRankOf = ({ data, prevData }: WildBossData) => ({
  data: rankingOf(data ?? { players: [] }),
  prevData: rankingOf(prevData),
});

/** Shows a challenge. What it deals is settled; the hero cannot fall, and the player may leave whenever he likes. */
export class WildBossPvb extends Component {
  rankView = ref(CommonMiniRank);
  damageTxt = ref(Label);
  /** Shows for a moment that the boss goes wild. */
  crazyAni = ref(Node);
  closeCb: (() => void) | null = null;
  #fight: CopyHelper | null = null;
  #settled!: SettledDamage;
  #isOver = false;
  #isWild = false;

  setData(room: WildBossData, settled: SettledDamage): void {
    this.#settled = settled;
    this.rankView.init(miniRankOf(room), true);
    this.#showDamage();
  }

  init(fight: CopyHelper): void {
    this.#fight = fight;
    fight.copyFightView.timeOverCb = this.#finish;
    fight.copyFightView.jumpCb = () => this.endFight();
    fight.ff.finishCallback = this.#finish;
    if (fight.ff.main) fight.ff.main.lifePerc = 1;
  }

  /** Its blows are those of the hero, but not as hard. */
  meet(boss: CObject, life: number, whole: number): void {
    boss.setHealth(whole, life);
    const take = boss.dedHp.bind(boss);
    const { chanllengeTime: seconds } = this.#fight!;
    boss.dedHp = (damage, icon, hitBack, attacker) => {
      if (!boss.ff || boss.ff.pause || !(damage > 0)) return 0;
      const settled = this.#settled.blow(seconds - this.#fight!.chanllengeTime);
      return settled > 0 ? this.#show(take(settled, icon, hitBack, attacker)) : 0;
    };
    this.schedule(() => {
      const isDue = this.#fight!.chanllengeTime <= (1 - WILD) * seconds;
      if (isDue && !this.#isOver && !this.#isWild && boss.valid) this.#goWild(boss);
    }, 0.2);
    this.#lastBlow = () => {
      const left = this.#settled.lastBlow();
      if (left > 0 && boss.valid) this.#show(take(left));
    };
  }

  #goWild(boss: CObject): void {
    this.#isWild = true;
    boss.attr = { ...boss._attr, atk: boss._attr.atk * FURY };
    const { crazyAni } = this;
    crazyAni.active = true;
    const hide = () => {
      crazyAni.active = false;
    };
    tween(crazyAni)
      .during(0.3, share => crazyAni.setScale(2 - share))
      .delay(0.9)
      .to(0.4, { opacity: 0 })
      .call(hide)
      .start();
  }

  #lastBlow = (): void => {};

  #show(damage: number): number {
    this.rankView.updateRankInBossFight(damage);
    this.#showDamage();
    return damage;
  }

  #showDamage(): void {
    this.damageTxt.text = changeNumToK(this.#settled.dealt, 1);
  }

  /** The time is over, or the boss has fallen. */
  #finish = (): void => {
    if (this.#isOver) return;
    this.#isOver = true;
    this.#lastBlow();
    this.#fight?.settle();
    this.scheduleOnce(() => this.endFight(), AFTERMATH);
  };

  endFight(): void {
    this.#isOver = true;
    this.#fight?.end();
  }
}

/**
 * Loads the fight for a challenge. Nothing when it cannot be loaded, or something else calls the player away meanwhile;
 * otherwise `closed` runs once, at its end.
 */
export async function showChallenge(
  row: WildBossRow,
  room: WildBossData,
  isUnwanted: () => boolean,
  closed: () => void,
): Promise<WildBossPvb | null> {
  const seconds = sysData.sysWildBoss.wildBossMainConfig.wildBossFightTime;
  const { name = '' } = sysData.sysMonster.findMonsterById(row.monsterId) ?? {};
  let hud: WildBossPvb | null = null;
  const load = async (): Promise<FF | undefined> => {
    const field = await ffManage.loadPve('fight/wild_boss_fight', 0, async ff => {
      if (isUnwanted()) return true;
      await loadMap(ff, row.chapterMap);
      hud = ff.node.getComponentInChildren(WildBossPvb);
      hud?.setData(room, new SettledDamage(() => room.dealt, seconds));
      return isUnwanted();
    });
    if (field) ffManage.setFightBattleSpeedUp(field);
    return field;
  };
  const fight = await openCopyFight({
    title: name,
    seconds,
    level: row.level,
    load,
    monsterGroups: [[[row.monsterId, row.level, 1]]],
    hasEntrances: false,
    tips: '伤害已计入排名，可随时退出',
    prepare: battle => hud?.init(battle),
    wave(battle, _index, camp) {
      lowerDamagePanel(battle.ff, PANEL_DROP);
      battle.bring(camp);
    },
    joined(boss) {
      const { bossLife = 0, bossLifeTot = row.life } = room.data ?? {};
      hud?.meet(boss, bossLife + room.dealt, bossLifeTot);
    },
    ended: closed,
  });
  return fight ? hud : null;
}
