import { serverDay } from '#server/areas';
import { contextOf } from '#server/context';
import { clearedOf, levelsOf } from '#server/copies';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { sysData } from '#state/sys-data';
import type { KeenPlayer } from './keen-player';

/** Features say by `levels` in their `tests/habits.ts` how far he has come there. */
const systems = Object.values(
  import.meta.glob<{ levels?: (player: Player) => number }>('../../src/features/*/tests/habits.ts', {
    eager: true,
  }),
);

/** What a player sees of his progress, as numbers that only grow. */
const signs = {
  level: ({ info }: Player) => info.level ?? 1,
  stage: ({ info }: Player) => sysData.sysLevel.getLevelSort(info.stageId!),
  title: ({ info }: Player) => info.titleLevel ?? 1,
  boxes: ({ info }: Player) => info.boxLevel ?? 1,
  skills: ({ skills }: Player) => Object.keys(skills.levels).length,
  stars: ({ skills }: Player) => Object.values(skills.stars).reduce((sum, stars) => sum + stars, 0),
  systems: (player: Player) => systems.reduce((sum, { levels }) => sum + (levels?.(player) ?? 0), 0),
  copies: (player: Player) => tables.copyRef.reduce((sum, { id }) => sum + clearedOf(player, id), 0),
};
type Signs = Record<keyof typeof signs, number>;

const signsOf = (player: Player): Signs =>
  Object.fromEntries(Object.entries(signs).map(([sign, of]) => [sign, of(player)])) as Signs;

export interface Entry {
  when: string;
  from: Signs;
  to: Signs;
  score: number;
  defeats: number;
  /** The longest stretch of play without a gain, in minutes. */
  idle: number;
  /** Functions, places, monsters, and the next steps of features. */
  news: string[];
}

/** Writes down how somebody gets on. */
export class Journal {
  readonly entries: Entry[] = [];
  readonly #known = new Set<string>();
  #lastGain = 0;

  constructor(readonly hero: KeenPlayer) {}

  get now(): Entry {
    return this.entries.at(-1)!;
  }

  begin(when: string): void {
    const from = signsOf(this.hero.player);
    this.entries.push({ when, from, to: from, score: 0, defeats: 0, idle: 0, news: [] });
  }

  /** `minute` counts what he has played in all. */
  look(minute: number, score: number): void {
    const { hero, now } = this;
    const to = signsOf(hero.player);
    const fresh = this.#newOf([...openFunctions(hero), ...neighbours(hero.player), ...steps(hero.player)]);
    now.news.push(...fresh, ...this.#newOf(levelsOfToday(hero.player)));
    now.idle = Math.max(now.idle, minute - this.#lastGain);
    const hasRisen = Object.keys(signs).some(sign => to[sign as keyof Signs] > now.to[sign as keyof Signs]);
    if (hasRisen || fresh.some(name => !name.endsWith(NO_SCREEN))) this.#lastGain = minute;
    Object.assign(now, { to, score });
  }

  #newOf(names: readonly string[]): string[] {
    const fresh = [...new Set(names)].filter(name => !this.#known.has(name));
    for (const name of fresh) this.#known.add(name);
    return fresh;
  }

  /** The last entry, as a line below `HEAD`. */
  get line(): string {
    const { when, from, to, score, defeats, idle, news } = this.now;
    const step = (sign: keyof Signs) =>
      from[sign] === to[sign] ? `${to[sign]}` : `${from[sign]}-${to[sign]}`;
    const cells = [
      when,
      step('level'),
      step('stage'),
      step('title'),
      step('boxes'),
      score,
      defeats,
      idle.toFixed(),
    ];
    return `${cells.map(cell => String(cell).padEnd(9)).join('')}${news.join(' ')}\n`;
  }
}

const columns = ['when', 'level', 'stage', 'title', 'boxes', 'score', 'defeats', 'no gain', 'new'];
/** The stretch without a gain is in minutes. */
export const HEAD = `${columns.map(column => column.padEnd(9)).join('')}\n`;

/** Stands behind functions whose screen is still to be made: nobody sees them open. */
const NO_SCREEN = '!';

function openFunctions(hero: KeenPlayer): string[] {
  const { sysFuncOpen } = sysData;
  return tables.FunctionOpenRef.filter(({ refId }) => hero.isOpen(refId)).map(({ refId, name, prefab }) =>
    prefab && !sysFuncOpen.hasScreen(refId) ? `${name}${NO_SCREEN}` : name,
  );
}

function neighbours({ info }: Player): string[] {
  const { sysLevel, sysMonster } = sysData;
  const { stageId = 0 } = info;
  const { chapterMap, MonsterCamp2 } = sysLevel.getlordLevelChapterRef(sysLevel.getChapterId(stageId));
  const [boss = 0] = tables.lordLevelRef.find(({ id }) => id === stageId)?.boss ?? [];
  return [chapterMap, ...[...MonsterCamp2, boss].flatMap(id => sysMonster.findMonsterById(id)?.name ?? [])];
}

/** What has been open for long goes on. */
const steps = ({ info }: Player): string[] => [
  ...tables.titleRef.filter(({ level }) => level === info.titleLevel).map(({ name }) => name),
  ...tables.roleRef.filter(({ id }) => id === info.roleType).map(({ name }) => name),
  ...tables.equipBoxRef.flatMap(({ refId, openNumber }) =>
    openNumber > 1 && refId <= (info.boxLevel ?? 1) ? [`${openNumber}箱齐开`] : [],
  ),
];

/** Levels of copies that open with the day. They are new to him, but a gain only when he has cleared them. */
function levelsOfToday(player: Player): string[] {
  const today = serverDay(player, contextOf(player));
  const isOpen = ({ unlockingConditions: day = 1, unlockingConditions3: level = 0 }) =>
    day > 1 && day <= today && level <= (player.info.level ?? 1);
  return tables.copyRef.flatMap(({ id, name }) => {
    const last = levelsOf(id).findLastIndex(isOpen);
    return last < 0 ? [] : [`${name}${last + 1}`];
  });
}
