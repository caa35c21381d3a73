/*
 * Generates the tables of the guild map: places and roads, technologies, tactics, rewards and the
 * strength of the bosses. The places are read from small text layouts, and their position decides
 * id, level, neighbours and march times. The technologies come from one list of studies that is
 * repeated for both maps with shifted ids. The results depend only on the constants here and the
 * helpers, so the same input gives the same tables. Much is linked by position, so inserting into
 * the middle of a layout or list renumbers what follows.
 */
import type { Formulas } from '#tools/tables/formulas';
import { tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';
import { GvgObjectType, RankRewardType, TechEffect } from '../kinds';
import type { MapBossPowerRow, MapPlaceRow, MapRewardRow, TacticRow, TechLevelRow, TechRow } from '../rows';

const { BORN, CITY_WALL, MINE, BOSS } = GvgObjectType;
const HOUR = 3600;
const MERIT = 71_003;
const GEMS = 1006;
/**
 * A new number needs its own entry in both layouts and names, since placesOf reads them at mapId -
 * 1.
 */
const MAPS = [1, 2];

// Places. B is where guilds come from, c a city, C the capital, m a mine, X a boss.

const layouts = [
  ['B c m c B', 'c c X c c', 'm c C c m', 'c X m X c', 'c c c c m', 'B . c . B'],
  ['B . c . B', 'c c m c c', 'X c c c m', 'c m C c X', 'm c c m c', 'B c X c B'],
];

/**
 * Names are given out in reading order of the layout, with the capital's name last. A layout must
 * therefore have as many c as there are names before the last one, now 15.
 */
const names = [
  '风车镇 翡翠城 赤岩城 晨曦城 紫藤城 暮影城 烈焰堡 银溪镇 鹰巢堡 白桦城 落霞城 霜语堡 铁砧镇 星落城 蔷薇堡 王城',
  '海角镇 月牙城 流沙堡 琥珀城 雾隐城 长风堡 金穗镇 碧波城 雷鸣堡 雪松城 听雨城 黑石堡 枫叶镇 云顶城 曙光堡 天空王城',
].map(text => text.split(' '));
/**
 * One name for each B, m or X of a layout, so 4, 5 and 3 of them. A further place of that kind
 * would have no name.
 */
const borns = ['北风营地', '朝阳营地', '晚星营地', '南湾营地'];
const mines = ['青晶矿', '紫晶矿', '赤晶矿', '金晶矿', '星晶矿'];
const beasts = ['荒原巨象', '远古猿王', '碎石巨人'];

/** Design units from column to column and from line to line, and by how much each second one is shifted. */
const [WIDE, HIGH] = [345, 315];
/**
 * The shifts go to either side, so neighbouring lines differ by 120 across and neighbouring
 * columns by 84 in height, which breaks up the plain grid.
 */
const [ASIDE, UP] = [60, 42];
/** Hours after the beginning, by the level of a city. */
const opens = [0, 4, 24, 34];
/** Of `monsterRef`. */
const FIRST_BEAST = 4031;
/**
 * The camps built further down and the garrisons of the bosses both count from here, beginning at
 * + 1, and have to stay in step.
 */
const FIRST_CAMP = 403_100;

/**
 * A place before it becomes a row. Column and line count from 0 at the top left.
 */
interface Cell {
  kind: string;
  column: number;
  line: number;
}

/**
 * Works in two passes: first the cells without the gaps, then a row for each. The second pass
 * needs the complete list, because ids and neighbours refer to it.
 */
function placesOf(mapId: number): MapPlaceRow[] {
  const layout = layouts[mapId - 1]!.map(line => line.split(' '));
  const cells: Cell[] = layout.flatMap((line, y) =>
    line.flatMap((kind, x) => (kind === '.' ? [] : [{ kind, column: x, line: y }])),
  );
  // The position in the list gives the number, so the first place of map 1 is 101 and the 28th of
  // map 2 is 228. It finds the cell by identity, so it needs an object out of cells and not a
  // copy.
  const idOf = (cell: Cell) => mapId * 100 + cells.indexOf(cell) + 1;
  const levelOf = ({ kind, column, line }: Cell) => {
    if (kind === 'B') return 1;
    if (kind === 'C') return 4;
    const away = Math.min(column, 4 - column) + Math.min(line, 5 - line);
    return Math.max(1, Math.min(3, away));
  };
  const counts: Record<string, number> = {};
  // Counts each kind by itself, so the third mine gets the third mine name however many cities lie
  // before it. It moves on with each call and must be called just once per cell.
  const next = (kind: string) => {
    const i = counts[kind] ?? 0;
    counts[kind] = i + 1;
    return i;
  };
  return cells.map(cell => {
    const { kind, column, line } = cell;
    const level = levelOf(cell);
    // Where a gap lies between two places, the road crosses it.
    const near = cells.filter(other => {
      // Neighbours touch along a side, never at a corner. The relation holds both ways, so a road
      // can be walked in either direction.
      const [dx, dy] = [Math.abs(other.column - column), Math.abs(other.line - line)];
      if (dx + dy === 1) return true;
      // On the last line of map 1, B . c . B, the camp at column 0 is joined to the city at column
      // 2. Only gaps within a line are crossed, not those between lines.
      return dy === 0 && dx === 2 && layout[line]![(column + other.column) / 2] === '.';
    });
    const id = idOf(cell);
    // What all kinds share, with zeros that the branches below overwrite. The middle column lies
    // at x 0 and y grows upwards. The sine of the id adds an offset that looks random but is the
    // same each time. moveTime follows the order of near, and the higher level of the two ends
    // counts: camp 126 has near [121, 127] with levels 1 and 2, which gives [30, 60].
    const place = {
      id,
      mapId,
      level,
      x: Math.round((column - 2) * WIDE + (line % 2 ? ASIDE : -ASIDE) + 26 * Math.sin(id * 2.3)),
      y: Math.round((2.5 - line) * HIGH + (column % 2 ? UP : -UP) + 24 * Math.sin(id * 1.7)),
      near: near.map(idOf),
      moveTime: near.map(other => 30 * Math.max(level, levelOf(other))),
      garrison: [] as number[],
      guardNumber: 0,
      openTime: 0,
      personalSupplies: 0,
      guildSupplies: 0,
      score: 0,
    };
    const i = next(kind);
    if (kind === 'B') {
      const des = '公会成员从这里出发，也在这里恢复兵力。';
      return { ...place, type: BORN, name: borns[i]!, des, model: 'camp', personalSupplies: 30 };
    }
    if (kind === 'm') {
      const des = '驻扎在矿位上可以持续获得个人物资，挖满后获得功勋。';
      return { ...place, type: MINE, name: mines[i]!, des, model: 'mine', personalSupplies: 20 * level };
    }
    if (kind === 'X') {
      const des = '强大的野兽守着这里，按伤害排名发放奖励。';
      // The garrison holds the id of a camp and not a number of troops. The same three camps serve
      // both maps.
      const boss = { type: BOSS, name: beasts[i]!, des, model: 'boss', garrison: [FIRST_CAMP + i + 1] };
      return { ...place, ...boss, openTime: 2 * HOUR };
    }
    const isCapital = kind === 'C';
    // The level sets the values: the capital, level 4, gets 8 guards, 16 guild supplies and a
    // score of 8, and opens after 34 hours, or 122,400 seconds. The opening counts from the start
    // of the event.
    return {
      ...place,
      type: CITY_WALL,
      name: isCapital ? names[mapId - 1]!.at(-1)! : names[mapId - 1]![i]!,
      des: isCapital ? '整片大陆的中心，占领它的公会积分增长最快。' : '占领后，每5分钟为公会带来积分和物资。',
      model: isCapital ? 'capital' : 'castle',
      guardNumber: 2 * level,
      openTime: opens[level - 1]! * HOUR,
      personalSupplies: 2 * level,
      guildSupplies: 4 * level,
      score: 2 * level,
    };
  });
}

// Technologies

interface Study {
  name: string;
  icon: string;
  text: string;
  /**
   * Grows in a straight line, so a step of 10 makes 30 at level 3. This is the whole value at that
   * level, not what the level adds.
   */
  effect: number;
  /** For each level. */
  step: number;
  /**
   * Becomes numberType 1 in the level table, and 0 when left out.
   */
  isShare?: boolean;
  /** Its distance from the roots makes it dearer. */
  tier: number;
  /**
   * Pairs of a study's number and the level it needs. The number is the place in the list below,
   * counted from 1 and without the shift for the map. These go to fatherNode, the pairs of all to
   * fatherNodeAlso.
   */
  any?: [number, number][];
  all?: [number, number][];
}

const share = { isShare: true };
/**
 * The order gives the ids, so a new study belongs at the end. Put in between, it would shift the
 * ids behind it and the numbers in any and all would point to the wrong studies.
 */
const studies: Study[] = [
  { name: '征兵令', icon: 'muscle-up', text: '兵力上限提高', effect: TechEffect.troops, step: 10, tier: 1 },
  {
    name: '后勤',
    icon: 'knapsack',
    text: '每5分钟多获得个人物资',
    effect: TechEffect.supplies,
    step: 5,
    tier: 1,
  },
  {
    name: '斥候',
    icon: 'run',
    text: '行军速度提高',
    effect: TechEffect.speed,
    step: 6000,
    ...share,
    tier: 1,
  },
  {
    name: '锋刃',
    icon: 'crossed-swords',
    text: '部队攻击提高',
    effect: TechEffect.attack,
    step: 4000,
    ...share,
    tier: 2,
    any: [
      [1, 1],
      [2, 1],
    ],
  },
  {
    name: '坚甲',
    icon: 'shield',
    text: '部队防御提高',
    effect: TechEffect.defence,
    step: 4000,
    ...share,
    tier: 2,
    any: [
      [2, 1],
      [3, 1],
    ],
  },
  {
    name: '医护',
    icon: 'healing',
    text: '获胜时兵力损失减少',
    effect: TechEffect.losses,
    step: 8000,
    ...share,
    tier: 3,
    any: [[4, 2]],
  },
  {
    name: '勘探',
    icon: 'war-pick',
    text: '采矿速度提高',
    effect: TechEffect.mining,
    step: 10_000,
    ...share,
    tier: 3,
    all: [
      [4, 1],
      [5, 1],
    ],
  },
  {
    name: '守备',
    icon: 'castle',
    text: '城池守卫的兵力提高',
    effect: TechEffect.guards,
    step: 10_000,
    ...share,
    tier: 3,
    any: [[5, 2]],
  },
  {
    name: '远征',
    icon: 'compass',
    text: '行动点恢复时间缩短的分钟数',
    effect: TechEffect.action,
    step: 2,
    tier: 4,
    any: [
      [6, 2],
      [7, 2],
    ],
  },
  {
    name: '猎兽',
    icon: 'dragon-head',
    text: '对首领的伤害提高',
    effect: TechEffect.boss,
    step: 10_000,
    ...share,
    tier: 4,
    any: [
      [7, 2],
      [8, 2],
    ],
  },
  {
    name: '辎重',
    icon: 'chest',
    text: '公会物资收益提高',
    effect: TechEffect.guildSupplies,
    step: 8000,
    ...share,
    tier: 5,
    any: [[9, 2]],
  },
  {
    name: '荣耀',
    icon: 'crown',
    text: '公会积分收益提高',
    effect: TechEffect.score,
    step: 5000,
    ...share,
    tier: 5,
    all: [
      [9, 2],
      [10, 2],
    ],
  },
];

const LEVELS = [1, 2, 3, 4, 5];

/**
 * The ids of map 1 run from 1 to 12 and those of map 2 from 101 to 112. childNode is worked out
 * from the other studies' conditions, so a link is written down only once: study 4 is named by 6
 * and 7 and gets [6, 7] on map 1.
 */
const studiesOf = (mapId: number): TechRow[] => {
  const idOf = (number: number) => 100 * (mapId - 1) + number;
  // No condition is written as [[-1]] and not as an empty list. On map 2 the pairs [1, 1] and [2,
  // 1] become [101, 1] and [102, 1].
  const pairs = (list?: [number, number][]) => list?.map(([id, level]) => [idOf(id), level]) ?? [[-1]];
  return studies.map(({ name, icon, text, any, all }, i) => ({
    id: idOf(i + 1),
    mapId,
    name,
    icon,
    text: `${text}#{1}(下一级#{2})`,
    fatherNode: pairs(any),
    fatherNodeAlso: pairs(all),
    childNode: studies.flatMap((other, k) =>
      [...(other.any ?? []), ...(other.all ?? [])].some(([id]) => id === i + 1) ? [idOf(k + 1)] : [],
    ),
  }));
};

/**
 * One row per study and level. talentTd has to follow the same formula as the ids in studiesOf, or
 * the levels would belong to no study. The cost rises with tier and level, from 60 for tier 1 at
 * level 1 to 1500 for tier 5 at level 5.
 */
const studyLevels = (mapId: number): TechLevelRow[] =>
  studies.flatMap(({ effect, step, isShare, tier }, i) =>
    LEVELS.map(lv => ({
      talentTd: 100 * (mapId - 1) + i + 1,
      lv,
      consume: 60 * tier * lv,
      effectType: [effect, step * lv] as [number, number],
      numberType: isShare ? 1 : 0,
    })),
  );

const tactics: Omit<TacticRow, 'id' | 'mapId'>[] = [
  {
    name: '奇袭',
    icon: 'tactic-raid',
    des: '一座敌方城池的守卫减少一半',
    useTime: 3,
    consume: 200,
    duration: 0,
    needsCity: 1,
  },
  {
    name: '坚壁',
    icon: 'tactic-wall',
    des: '己方一座城池30分钟内无法被攻击',
    useTime: 3,
    consume: 300,
    duration: 1800,
    needsCity: 1,
  },
  {
    name: '急行军',
    icon: 'tactic-haste',
    des: '30分钟内全体成员行军时间减半',
    useTime: 4,
    consume: 150,
    duration: 1800,
    needsCity: 0,
  },
  {
    name: '战鼓',
    icon: 'tactic-courage',
    des: '30分钟内全体成员攻击提高20%',
    useTime: 4,
    consume: 250,
    duration: 1800,
    needsCity: 0,
  },
];

// Rewards

const sections: [first: number, last: number, share: number][] = [
  [1, 1, 1],
  [2, 2, 0.8],
  [3, 3, 0.65],
  [4, 10, 0.5],
  [11, 20, 0.35],
  [21, 100, 0.2],
];

/**
 * Both amounts grow with size, where 1 stands for 500 and 400 before tidy rounds them.
 */
const prize = (size: number): [number, number][] => [
  [GEMS, tidy(500 * size)],
  [MERIT, tidy(400 * size)],
];

/**
 * Players and guilds share the same sections, but a player gets 0.7 of a guild's prize: first
 * place is 350 and 280 before tidy. For a boss each of the four ponds has five places, and the
 * prize falls with the root of the place. Pond 4 gives 0.28 for place 1 and half of it, 0.14, for
 * place 4.
 */
const rewards = (): MapRewardRow[] =>
  MAPS.flatMap(mapId => [
    ...[RankRewardType.player, RankRewardType.guild].flatMap(type =>
      sections.map(
        ([first, last, size]): MapRewardRow => ({
          type,
          mapId,
          section: [first, last],
          reward: prize(type === RankRewardType.guild ? size : size * 0.7),
        }),
      ),
    ),
    ...[1, 2, 3, 4].flatMap(pond =>
      [1, 2, 3, 4, 5].map(
        (place): MapRewardRow => ({
          type: RankRewardType.boss,
          mapId,
          pond,
          section: [place, place],
          reward: prize((0.12 + 0.04 * pond) / place ** 0.5),
        }),
      ),
    ),
  ]);

/** Days of the server on which the beasts get stronger. */
const grows = [1, 15, 29, 50, 80, 120];

/**
 * Each span ends the day before the next begins, so days 1 to 14, 15 to 28 and so on leave no gap.
 * The last runs to 99,999. The power grows by 2.5 from span to span, 20,000, 50,000, 125,000
 * before tidy, and is the same for the three beasts.
 */
const powers = (): MapBossPowerRow[] =>
  beasts.flatMap((_, i) =>
    grows.map(
      (first, k): MapBossPowerRow => ({
        monsterID: [FIRST_BEAST + i],
        day: [first, (grows[k + 1] ?? 100_000) - 1],
        power: tidy(20_000 * 2.5 ** k),
      }),
    ),
  );

/**
 * Keyed by the ids that the bosses' places carry as their garrison, each with one beast in it.
 */
const camps = () =>
  Object.fromEntries(
    beasts.map((_, i) => [
      FIRST_CAMP + i + 1,
      { Monstercamp: [[FIRST_BEAST + i, 60, 1] as [number, number, number]] },
    ]),
  );

/**
 * The keys name the tables to be filled. The functions run only when called, and most go through
 * MAPS to put the rows of both maps into one table.
 */
export const formulas = {
  crossGVGArchitectureRef: () => MAPS.flatMap(placesOf),
  crossGVGTechnologyRef: () => MAPS.flatMap(studiesOf),
  crossGVGTechnologyLevelRef: () => MAPS.flatMap(studyLevels),
  // The ids start at 1 again on each map, unlike those of places and studies, so a tactic is found
  // only by id and map together.
  crossGVGTacticalRef: () => MAPS.flatMap(mapId => tactics.map((row, i) => ({ id: i + 1, mapId, ...row }))),
  crossGVGRankingRewardRef: rewards,
  crossGVGMonsterGrowRef: powers,
  'monsterCampRef.guild-map': camps,
} satisfies Formulas;

/**
 * Pairs of a column and the column in which its values must be found. The neighbours of a place
 * point back into the same table.
 */
export const references: References = [
  ['crossGVGRankingRewardRef.reward.0', 'itemRef.id'],
  ['crossGVGArchitectureRef.near', 'crossGVGArchitectureRef.id'],
];
