import type { World } from '#server/feature';
import type { Guild } from '#server/features/guild/guilds';
import { meanwhile } from '#server/people/meanwhile';
import { residentName } from '#server/people/resident-names';
import { livesThere } from '#server/people/townsfolk';
import { tables } from '#server/tables';

/** The war building of a guild; it begins anew each week. */
export interface Building {
  level: number;
  /** Material towards the next level. */
  exp: number;
  /** JSON texts, as clients read them; the latest stands first. */
  records: string[];
  /** Material by who has given it. */
  given: Record<number, number>;
  /** See `meanwhile`. */
  looks: Record<string, number>;
}

const levels = tables.guildWarBuildRef;
const RECORDS = 30;

/** Times a day that somebody of the town gives, and what each of them gives a day. */
const GIFTS = 16;
const A_DAY = 18;

const nameOf = (gid: number) => `war building ${gid}`;

/** Members of the town have given since the week began. */
export const newBuilding = ({ gid }: Guild, begin: number): Building => ({
  level: 0,
  exp: 0,
  records: [],
  given: {},
  looks: { [nameOf(gid)]: begin },
});

const costOf = (level: number): number => levels[level]?.cost[0]?.[1] ?? 0;

/** Material that it still takes up to the last level. */
export const neededFor = ({ level, exp }: Building): number =>
  levels.slice(level).reduce((sum, { cost }) => sum + (cost[0]?.[1] ?? 0), -exp);

/** In thousandths of a percent. */
export const bonusOf = ({ level }: Building): number => levels[level - 1]?.attr ?? 0;

/** No more than it needs. */
export function build(building: Building, uid: number, name: string, num: number): void {
  const note = (record: object) => {
    building.records = [JSON.stringify(record), ...building.records].slice(0, RECORDS);
  };
  building.given[uid] = (building.given[uid] ?? 0) + num;
  building.exp += num;
  note({ uid, name, num });
  while (building.level < levels.length && building.exp >= costOf(building.level)) {
    building.exp -= costOf(building.level);
    building.level++;
    note({ newLv: building.level });
  }
}

/** What members of the town have given since somebody looked last. */
export function buildBySelf(world: World, { gid, members }: Guild, building: Building): void {
  const folk = members.filter(({ id }) => livesThere(id));
  // Steps of the war that are made up for look back.
  if (folk.length === 0 || building.looks[nameOf(gid)]! > world.now) return;
  meanwhile(world, building, nameOf(gid), GIFTS, (_, luck) => {
    const { id } = luck.pick(folk)!;
    const gift = Math.ceil((folk.length * A_DAY * (0.5 + luck.next())) / GIFTS);
    const num = Math.min(gift, neededFor(building));
    if (num > 0) build(building, id, residentName(id), num);
  });
}
