import { MonsterType } from '#battle/field/monster-rows';
import { buffText } from '#battle/ui/buff-item';
import type { CObject } from '#battle/units/c-object';
import { calAttr, converMapToAttr, type FightAttr } from '#battle/units/damage/fight-attr';
import type { CopyFightParams, CopyHelper } from '#features/copies/fight/copy-fight';
import type { CopyVisits } from '#features/copies/fight/copy-visits';
import { rout } from '#features/copies/fight/rout';
import type { CopyLevelRow, CopyRow } from '#features/copies/rows';
import { askForOffer } from '#features/stages/fight/defeat';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { floorName } from './floors';

/** Seconds from a defeat to the advice. */
const AFTERMATH = 1;

/** Adds what the player has chosen for the trial. */
function addDungeonAttr(attr: FightAttr): void {
  converMapToAttr(attr, playerData.dungenAttrData.getAttrs());
}

/** With the bonuses of the trial, and in full health. */
function strengthen({ ff: { main } }: CopyHelper): void {
  if (!main) return;
  const attr = { ...main._attr };
  addDungeonAttr(attr);
  calAttr(attr);
  main.attr = attr;
  main.hp = attr.fin_hp;
}

/** The buffs of a boss stand over his head, where a tap explains them. */
function nameBuffs(unit: CObject): void {
  const { buff_id = [], monsterType } = unit.monster ?? {};
  if (monsterType !== MonsterType.boss) return;
  unit.tsbuff = buff_id.flatMap(buff => {
    const row = sysData.sysSkill.findBuffById(buff);
    return row ? [{ buff, quality: 1, des: buffText(row) }] : [];
  });
}

/** The server hears of bosses only, and the last one clears the floor. */
export function trialRules(copy: CopyRow, row: CopyLevelRow, visits: CopyVisits): CopyFightParams {
  /** The wave that is over, though some of it may still be falling. */
  let past = 0;
  return {
    title: floorName(copy, row) || '试炼',
    seconds: copy.Ttime ?? 0,
    map: copy.map,
    monsterGroups: row.baseCamp,
    baseCamp2: row.baseCamp2,
    level: row.level,
    defeatSeconds: AFTERMATH,
    prepare: strengthen,
    buffsOf(unit) {
      nameBuffs(unit);
      return [];
    },
    fallen(fight, unit, isCleared) {
      const wave = fight.baseCampIndex;
      const isBoss = unit.monster?.monsterType === MonsterType.boss;
      if (past === wave || !(isBoss || isCleared)) return;
      past = wave;
      if (!isBoss) {
        fight.goOn(unit);
        return;
      }
      // Nobody joins a wave that is over.
      fight.ff.curFlushData = null;
      rout(fight);
      const last = sysData.sysMonster.findCampById(row.baseCamp[wave - 1]!).Monstercamp?.at(-1);
      void visits.reportKill(fight, unit, true, last?.[0], wave === row.baseCamp.length);
    },
    lost: () => askForOffer(2),
  };
}
