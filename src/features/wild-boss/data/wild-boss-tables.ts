import { type MonsterRow, MonsterType } from '#battle/field/monster-rows';
import { finestPiece, plainPiece } from '#features/holy-equipment/data/holy-equipment-tables';
import { GREAT_HOLY_STONE, REFINING_STONE } from '#features/holy-equipment/items';
import { LOWEST_QUALITY, POSITIONS, TOP_QUALITY } from '#features/holy-equipment/sys-holy-equip';
import type { BossReward, WildBossModelRow, WildBossRankRow, WildBossRow } from '#features/wild-boss/rows';
import { ItemIdStatic } from '#state/public-def/items';
import { HOLY_STONE } from '#state/public-def/materials';
import { TaskConditionType } from '#state/public-def/tasks';
import { WHOLE } from '#state/utils/number-texts';
import type { Formulas } from '#tools/tables/formulas';
import { levels, strength, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

const { ItemIdGold } = ItemIdStatic;

/** What a boss looks like, and its skills and tags. */
interface Kind {
  modle: string;
  icon: string;
  skill: number[];
  says: NonNullable<MonsterRow['bossDesc']>;
}

const quake = ['2', '震地', '震地：重击地面，伤害身边的所有敌人。'] as const;
const meteor = ['2', '陨落', '陨落：召来陨石，伤害一片敌人。'] as const;
const roar = ['2', '咆哮', '咆哮：强化自己和同伴。'] as const;

const beast = (modle: string, picture: string): Kind => ({
  modle,
  icon: `big/${picture}`,
  skill: [4101, 4102],
  says: [quake],
});
const caster = (modle: string, picture: string): Kind => ({
  modle,
  icon: `big/${picture}`,
  skill: [4101, 4103],
  says: [meteor],
});
const lord = (modle: string, picture: string): Kind => ({
  modle,
  icon: `big/${picture}`,
  skill: [4101, 4102, 4104],
  says: [quake, roar],
});

/** They take turns, each kind of boss in the place where it lives. The second time they have grown old and great. */
export const bossKinds: readonly Kind[] = [
  beast('goblin_king', 'goblin'),
  beast('ogre_king', 'ogre'),
  lord('great_gorilla', 'gorilla'),
  beast('great_crocodile', 'crocodile'),
  caster('great_scorpion', 'scorpion'),
  beast('great_snake', 'snake'),
  beast('mammoth', 'mammoth'),
  beast('great_crab', 'crab'),
  caster('great_spider', 'spider'),
  lord('rex', 't-rex'),
  caster('vampire', 'man-vampire'),
  caster('kraken', 'squid'),
  caster('phoenix', 'phoenix-bird'),
  lord('demon', 'angry-face-with-horns'),
  lord('dragon', 'dragon'),
];

const names = [
  ['裂颚酋长', '碎石巨人', '狂怒猿王'],
  ['沼泽鳄王', '荒漠蝎后', '翠鳞巨蟒'],
  ['霜蹄猛犸', '铁钳蟹皇', '暗网蛛母'],
  ['断岳暴龙', '血月伯爵', '怒海妖皇'],
  ['焚天火凤', '深渊魔君', '炎翼魔龙'],
  ['黄金酋长', '撼地巨人', '雷拳猿神'],
  ['吞舟鳄祖', '赤砂蝎皇', '噬日巨蟒'],
  ['万年冰犸', '玄甲蟹神', '虚空蛛后'],
  ['灭世暴龙', '永夜亲王', '归墟海妖'],
  ['不灭神凰', '混沌魔神', '太古神龙'],
] as const;

/** Where they are met, and where a challenge is shown. */
const places = [
  { showMap: 'boss_violet', chapterMap: 'night' },
  { showMap: 'boss_moss', chapterMap: 'forest' },
  { showMap: 'boss_ice', chapterMap: 'snow' },
  { showMap: 'boss_violet', chapterMap: 'shore' },
  { showMap: 'boss_fire', chapterMap: 'volcano' },
] as const;

const ROOM = 20;
/** So few fit around the second boss of all: there players meet a closed door. */
const SMALL_ROOM = 3;

/** Blows of a hero of its level that it takes, and what such a blow of somebody of level 1 would deal. */
const BLOWS = 25;
const BLOW = 60_000;

const FIRST_LEVEL = 30;
const LEVELS_A_LAYER = 12;

interface Boss {
  id: number;
  layer: number;
  /** In its layer, from 0. */
  place: number;
  name: string;
  kind: Kind;
  level: number;
}

const bosses: Boss[] = names.flatMap((layerNames, i) =>
  layerNames.map((name, place) => ({
    id: 100 * (i + 1) + place + 1,
    layer: i + 1,
    place,
    name,
    kind: bossKinds[(3 * i + place) % bossKinds.length]!,
    level: FIRST_LEVEL + LEVELS_A_LAYER * i + (LEVELS_A_LAYER / 2) * place,
  })),
);

const monsterOf = ({ id }: Boss): number => 11_000 + id;

/** From this layer on they leave what the best holy equipment is refined with. */
const REFINING = 4;

/** A layer has pieces of two qualities, the better ones rarely. */
const qualityOf = (layer: number): number =>
  Math.min(TOP_QUALITY - 1, LOWEST_QUALITY + Math.floor(layer / 2));

const pieces = (layer: number, chance: number): BossReward[] =>
  POSITIONS.map(position => [plainPiece(position, qualityOf(layer)), 1, chance]);

const wildBoss = (): WildBossRow[] =>
  bosses.map(boss => {
    const { id, layer, place, level, kind } = boss;
    const first = FIRST_LEVEL + LEVELS_A_LAYER * (layer - 1);
    return {
      id,
      layer,
      monsterId: monsterOf(boss),
      level,
      open: [[TaskConditionType.value_playerLevel, first]],
      wildBossUnlockText: `角色达到${first}级解锁`,
      upperLimit: id === bosses[1]!.id ? SMALL_ROOM : ROOM,
      ...places[(layer - 1) % places.length]!,
      banner: kind.icon,
      life: tidy(BLOWS * BLOW * strength(level)),
      back: [10, 20],
      ownerReward: [
        [HOLY_STONE, 20 + 10 * layer + 5 * place],
        [ItemIdGold, 20 + 2 * layer],
        ...pieces(layer, 0.35 * WHOLE),
        // Two layers share a quality: their six bosses have a piece for each position.
        [finestPiece(POSITIONS[3 * (layer % 2) + place]!, qualityOf(layer) + 1), 1, 0.2 * WHOLE],
      ],
      killReward: [
        [HOLY_STONE, 10 + 5 * layer],
        [GREAT_HOLY_STONE, 1 + Math.floor(layer / 2), 0.5 * WHOLE],
        ...(layer >= REFINING ? [[REFINING_STONE, 1, 0.5 * WHOLE] as const] : []),
      ],
    };
  });

const bands = [
  [1, 1],
  [2, 2],
  [3, 3],
  [4, 10],
] as const;

const wildBossHarmRanking = (): WildBossRankRow[] =>
  levels(names.length).flatMap(layer =>
    bands.map((ranking, i): WildBossRankRow => {
      const share = bands.length - i;
      const piece = plainPiece(POSITIONS[(layer + i) % POSITIONS.length]!, qualityOf(layer));
      return {
        id: bosses.filter(boss => boss.layer === layer).map(({ id }) => id),
        ranking,
        reward: [
          [HOLY_STONE, share * (4 + 2 * layer)],
          [ItemIdGold, 5 * share],
          ...(share > 1 ? [[piece, 1, 0.15 * share * WHOLE] as const] : []),
        ],
      };
    }),
  );

const monsters = (): Record<string, MonsterRow> =>
  Object.fromEntries(
    bosses.map(boss => {
      const { modle, icon, skill, says } = boss.kind;
      const id = monsterOf(boss);
      const row: MonsterRow = {
        id,
        name: boss.name,
        icon,
        modle,
        monsterType: MonsterType.boss,
        growthType: 2,
        skill,
        appearanceEffect: 'boss_enter',
        bloodReservoir: 5,
        bossDesc: says,
      };
      return [id, row];
    }),
  );

/** What flies is shown smaller, so that all fill the same place. */
const sizes: Readonly<Record<string, number>> = { phoenix: 0.75 };

const wildBossModel = (): WildBossModelRow[] =>
  bossKinds.map(({ modle }) => {
    const size = sizes[modle] ?? 1;
    return { modle, pos: [0, 0, 0], scale: [size, size, size] };
  });

export const formulas = {
  wildBoss,
  wildBossHarmRanking,
  wildBossModel,
  'monsterRef.wild-boss': monsters,
} satisfies Formulas;

export const references: References = [
  ['wildBoss.monsterId', 'monsterRef.*.id'],
  ['wildBoss.ownerReward.0', 'itemRef.id'],
  ['wildBoss.killReward.0', 'itemRef.id'],
  ['wildBossHarmRanking.id', 'wildBoss.id'],
  ['wildBossHarmRanking.reward.0', 'itemRef.id'],
  ['wildbossConfigRef.wildBossExpend.0', 'itemRef.id'],
];
