import { type MonsterRow, MonsterType } from '#battle/field/monster-rows';
import { SysMonster } from '#battle/field/sys-monster';
import { monsterLevelRef } from '#features/stages/data/stage-tables';
import { bossKinds } from '#features/wild-boss/data/wild-boss-tables';
import type { SoloBossRow } from '#features/wild-boss/rows';
import { ItemIdStatic } from '#state/public-def/items';
import { HOLY_STONE } from '#state/public-def/materials';
import { TaskConditionType } from '#state/public-def/tasks';
import type { Configuration } from '#state/tables/configuration';
import type { Formulas } from '#tools/tables/formulas';
import { coinsAMinute, levels, strength, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdCoin } = ItemIdStatic;

/** Rungs of the ladder; their ids are their numbers, with which texts count. */
const RUNGS = 40;

/** The role's level that opens a rung. */
const levelOf = (rung: number): number => 30 + 2 * rung;

/** How far a boss has grown: as those of the main line that heroes of the rung's level meet. */
const growthOf = (rung: number): number => Math.round(78 + 3.4 * rung);
/** It stands alone, and takes as much as a whole wave. */
const HEALTH = 1.5;

/** A small part of what heroes of level 1 would be worth, were they as well equipped as those who come here. */
const LEAST = 20_000;

const names = [
  ...['哥布林王', '食人魔王', '巨猿', '巨鳄', '毒蝎', '巨蟒', '猛犸', '巨蟹', '魔蛛', '暴龙'],
  ...['吸血鬼', '海妖', '不死鸟', '魔王', '巨龙'],
];
/** They come back stronger. */
const titles = ['守关', '狂暴', '远古'];

const monsterOf = (rung: number): number => 13_000 + rung;

const monsters = (): Record<string, MonsterRow> => {
  const grown = new SysMonster({ monsterLevelRef: monsterLevelRef() } as Configuration);
  return Object.fromEntries(
    levels(RUNGS).map(rung => {
      const turn = (rung - 1) % names.length;
      const { modle, icon, skill, says } = bossKinds[turn]!;
      const { hp, atk, def, spd } = grown.findLevelData(2, growthOf(rung));
      const id = monsterOf(rung);
      const row: MonsterRow = {
        id,
        name: `${titles[Math.floor((rung - 1) / names.length)]}${names[turn]}`,
        icon,
        modle,
        monsterType: MonsterType.boss,
        skill,
        hp: tidy(HEALTH * hp),
        atk: tidy(atk),
        def: tidy(def),
        spd,
        appearanceEffect: 'boss_enter',
        bloodReservoir: 3,
        bossDesc: says,
      };
      return [id, row];
    }),
  );
};

const soloBoss = (): SoloBossRow[] =>
  levels(RUNGS).map(rung => ({
    id: rung,
    monsterId: String(monsterOf(rung)),
    open: [[TaskConditionType.value_playerLevel, levelOf(rung)]],
    manBossUnlockText: `角色达到${levelOf(rung)}级解锁`,
    leastScore: tidy(LEAST * strength(levelOf(rung))),
    award: [
      [HOLY_STONE, 3 + Math.floor(rung / 3)],
      [ItemIdBox, 5],
      [ItemIdCoin, tidy(0.5 * coinsAMinute(levelOf(rung)))],
    ],
  }));

export const formulas = { soloBoss, 'monsterRef.solo-boss': monsters } satisfies Formulas;

export const references: References = [['soloBoss.award.0', 'itemRef.id']];
