import { clearedOf } from '#server/copies';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import type { KeenPlayer } from './keen-player';

/** What a player sees of his progress, as numbers that only grow. */
const signs: Readonly<Record<string, (player: Player) => number>> = {
  level: ({ info }) => info.level ?? 1,
  stage: ({ info }) => sysData.sysLevel.getLevelSort(info.stageId!),
  title: ({ info }) => info.titleLevel ?? 1,
  box: ({ info }) => info.boxLevel ?? 1,
  skills: ({ skills }) => Object.keys(skills.levels).length,
  copies: player => tables.copyRef.reduce((sum, { id }) => sum + clearedOf(player, id), 0),
};

export interface DayRecord {
  day: number;
  /** Of each sign, at the beginning and the end. */
  from: Record<string, number>;
  to: Record<string, number>;
  score: number;
  defeats: number;
  boxes: number;
  /** The longest stretch without a gain, in minutes. */
  idle: number;
  /** Functions, places, monsters, and the next steps of features. */
  news: string[];
  /** Functions that have opened and should show a screen, but have none. */
  empty: string[];
}

/** Writes down how somebody gets on. */
export class Journal {
  readonly days: DayRecord[] = [];
  readonly #open = new Set<number>();
  readonly #met = new Set<string>();
  #last: Record<string, number> = {};
  #lastGain = 0;

  constructor(readonly hero: KeenPlayer) {}

  get today(): DayRecord {
    return this.days.at(-1)!;
  }

  /** `minute` counts what he has played in all. */
  begin(day: number, minute: number): void {
    const from = this.#signs();
    this.#last = from;
    this.#lastGain = minute;
    this.days.push({ day, from, to: from, score: 0, defeats: 0, boxes: 0, idle: 0, news: [], empty: [] });
  }

  look(minute: number, score: number): void {
    const { today } = this;
    const now = this.#signs();
    const opened = this.#openFunctions();
    today.news.push(...opened, ...this.#newNeighbours());
    today.idle = Math.max(today.idle, minute - this.#lastGain);
    if (opened.length > 0 || Object.keys(now).some(sign => now[sign]! > this.#last[sign]!)) this.#lastGain = minute;
    Object.assign(today, { to: now, score });
    this.#last = now;
  }

  #signs(): Record<string, number> {
    return Object.fromEntries(Object.entries(signs).map(([sign, of]) => [sign, of(this.hero.player)]));
  }

  #openFunctions(): string[] {
    const rows = tables.FunctionOpenRef.filter(({ refId }) => !this.#open.has(refId) && this.hero.isOpen(refId));
    for (const { refId } of rows) this.#open.add(refId);
    return [...new Set(rows.map(({ name }) => name))];
  }

  /** Places and monsters that he has not met before. */
  #newNeighbours(): string[] {
    const { sysLevel, sysMonster } = sysData;
    const { stageId = 0 } = this.hero.player.info;
    const { chapterMap, MonsterCamp2 } = sysLevel.getlordLevelChapterRef(sysLevel.getChapterId(stageId));
    const [boss = 0] = tables.lordLevelRef.find(({ id }) => id === stageId)?.boss ?? [];
    const names = [...MonsterCamp2, boss].map(id => sysMonster?.findMonsterById(id)?.name ?? '');
    const fresh = [chapterMap, ...names].filter(name => name && !this.#met.has(name));
    for (const name of fresh) this.#met.add(name);
    return fresh;
  }
}
void FunctionOpenId;
