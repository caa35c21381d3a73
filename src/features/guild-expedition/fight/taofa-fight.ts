/*
 * Opens a fight against the expedition boss and passes on the damage dealt in it.
 * fightExpeditionBoss hands its steps to openCopyFight: load brings the field, prepare finds the
 * TaofaFight panel in it and starts a RisingBoss, joined passes a boss on to the panel, and ended
 * has the panel report the damage. The variable panel is set in prepare, so joined and ended must
 * come after it.
 */
import { BuffData } from '#battle/buffs/buff-data';
import { ffManage } from '#battle/field/ff-manage';
import type { MonsterCampEntry } from '#battle/field/monster-rows';
import type { CObject } from '#battle/units/c-object';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { type CopyHelper, openCopyFight } from '#features/copies/fight/copy-fight';
import { showDealt } from '#features/copies/fight/damage-rank';
import { RisingBoss } from '#features/copies/fight/rising-boss';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import type { ExpeditionRanking } from '../expedition-rank';

/** Places that have room beside the fight. */
const SHOWN = 3;

/** What the boss is worth at first, and how much more each time it rises again. */
const HEALTH = { first: 40_000, growth: 1.6 };
const ATTACK = { first: 50, growth: 1.25 };

/** The boss of the expedition: it rises again and again, and all damage counts. */
export class TaofaFight extends Component {
  rows = ref(RowList);
  damageTxt = ref(Label);
  /** Hears once what has been dealt. */
  closeCb: ((damage: number) => void) | null = null;
  #boss: RisingBoss | null = null;

  setData({ data: { players } }: ExpeditionRanking): void {
    // The first three entries are taken in the order they come, without sorting; their total
    // damage goes to showDealt as hp.
    const best = players
      .slice(0, SHOWN)
      .map(({ showInfo: { id = 0, name = '' }, totalDamage: hp }) => ({ id, name, hp }));
    this.rows.node.active = best.length > 0;
    showDealt(this.rows, best);
  }

  begin(battle: CopyHelper): void {
    // Both values are rounded to whole numbers: after two falls hp is 40,000 × 1.6² = 102,400, and
    // atk is 50 × 1.25² = 78.125, so 78.
    this.#boss = new RisingBoss(battle, falls => ({
      hp: Math.round(HEALTH.first * HEALTH.growth ** falls),
      atk: Math.round(ATTACK.first * ATTACK.growth ** falls),
    }));
  }

  meet(boss: CObject): void {
    this.#boss?.meet(boss);
  }

  override update(): void {
    if (this.#boss) this.damageTxt.text = changeNumToK(this.#boss.damage, 1);
  }

  tell(): void {
    // The damage is 0 when begin was not called. The callback is dropped afterwards, so a second
    // call reports nothing.
    this.closeCb?.(this.#boss?.damage ?? 0);
    this.closeCb = null;
  }
}

interface Challenge {
  camp: readonly MonsterCampEntry[];
  buffId: number;
  ranking: ExpeditionRanking | null;
  /** The view that waits for it is gone. */
  isUnwanted(): boolean;
  ended(damage: number): void;
}

/** Nothing when it cannot be loaded. */
export function fightExpeditionBoss(challenge: Challenge): Promise<CopyHelper | null> {
  const { camp, buffId, ranking, isUnwanted, ended } = challenge;
  const { sysGuild, sysMonster, sysSkill } = sysData;
  // An empty camp gives monster 0 at level 1, and a monster that is not found leaves the title
  // without a name.
  const [[monsterId, level] = [0, 1]] = camp;
  let panel: TaofaFight;
  return openCopyFight({
    title: `领主·${sysMonster.findMonsterById(monsterId)?.name ?? ''}`,
    tips: '造成的所有伤害都会变成积分',
    seconds: sysGuild.guildParameter.ExpeditionFightTime,
    monsterGroups: [camp],
    level,
    async load() {
      const field = await ffManage.loadPve('fight/guild_expedition_fight', -1, isUnwanted);
      if (field) ffManage.setFightBattleSpeedUp(field);
      return field;
    },
    prepare(battle) {
      // The field must have a TaofaFight in its node tree, as the later steps work through it.
      panel = battle.ff.node.getComponentInChildren(TaofaFight)!;
      panel.closeCb = ended;
      if (ranking) panel.setData(ranking);
      panel.begin(battle);
    },
    buffsOf: () => [new BuffData(sysSkill.findBuffById(buffId))],
    joined: boss => panel.meet(boss),
    ended: () => panel.tell(),
  });
}
