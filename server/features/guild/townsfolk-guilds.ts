import { serverDay } from '#server/areas';
import type { World } from '#server/feature';
import { placeOf, REGULARS, type Resident, residentsOf } from '#server/people/residents';
import { openingLevel } from '#server/people/usual-progress';
import { luckOf } from '#server/random';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { __GuildPosType } from '#state/public-def/guild';
import type { Founding, Post } from './guilds';

const { guildLevelRef, guildFlagRef } = tables;

const firstWords = [
  '星辰',
  '晨曦',
  '风暴',
  '云海',
  '银月',
  '龙息',
  '落樱',
  '苍穹',
  '极光',
  '森语',
  '琥珀',
  '雷霆',
];
const lastWords = ['之约', '骑士团', '旅团', '茶馆', '冒险队', '圣殿', '之翼', '守望者'];

interface Kind {
  /** Share of its places that are taken. */
  share: number;
  autoapply: number;
  autoapplyLevel: number;
  notice: string;
}

/** The first one is where new players find company. */
const kinds: readonly Kind[] = [
  { share: 0.8, autoapply: 1, autoapplyLevel: 0, notice: '欢迎新朋友！每天记得捐献，晚上一起讨伐首领。' },
  { share: 1, autoapply: 0, autoapplyLevel: 50, notice: '满员啦，感谢大家的支持！' },
  { share: 0.6, autoapply: 0, autoapplyLevel: 20, notice: '活跃的冒险者优先，一起变强。' },
  { share: 0.5, autoapply: 0, autoapplyLevel: 0, notice: '佛系公会，来了就是一家人。' },
  { share: 0.2, autoapply: 1, autoapplyLevel: 30, notice: '刚刚起步，一起把公会做大！' },
];

/** So many stay free for the guilds of players. */
const FREE = 24;

/** Experience a member and day. */
const A_DAY = 22;

/** How far a guild has come that is as old as its area. */
function growth(days: number, share: number): { level: number; exp: number } {
  let level = 1;
  let left = days;
  while (level < guildLevelRef.length) {
    const { membernum, experience } = guildLevelRef[level - 1]!;
    const needed = experience / (membernum * share * A_DAY);
    if (needed > left) return { level, exp: Math.floor((experience * left) / needed) };
    left -= needed;
    level++;
  }
  return { level, exp: 0 };
}

const flagsOf = (type: number) => guildFlagRef.filter(row => row.type === type);

/** Who leads is strong, who comes next has some post. */
function postAt(place: number): Post {
  const { hz, fhz, ghbb, jy, cy } = __GuildPosType;
  if (place === 0) return hz;
  if (place <= 2) return fhz;
  if (place <= 4) return ghbb;
  return place <= 8 ? jy : cy;
}

/** Old enough for guilds; every other one of those whom players come to know, and then the others. */
export function candidates(world: World, area: { serverId: number }): Resident[] {
  const level = openingLevel(Functions.GUILD);
  return residentsOf(world, area.serverId).filter(
    resident =>
      resident.level >= level && (placeOf(resident.id) >= REGULARS || placeOf(resident.id) % 2 === 0),
  );
}

/** An area has some guilds before the first player comes. */
export function firstGuilds(world: World, area: { serverId: number }): Founding[] {
  const days = serverDay(area, world) - 1;
  const free = candidates(world, area);
  return kinds.flatMap(({ share, ...rules }, i) => {
    const luck = luckOf('guild', area.serverId, i);
    const { level, exp } = growth(days, share);
    const size = Math.floor(guildLevelRef[level - 1]!.membernum * share);
    const chosen = free.splice(0, Math.min(size, free.length - FREE));
    if (chosen.length === 0) return [];
    const members = chosen
      .toSorted((a, b) => b.fightScore - a.fightScore)
      .map(({ id }, place) => ({ id, pos: postAt(place) }));
    const name = firstWords[(area.serverId * kinds.length + i) % firstWords.length]! + luck.pick(lastWords)!;
    const [flag1, flag2] = [luck.pick(flagsOf(1))!.id, luck.pick(flagsOf(2))!.id];
    return [{ ...rules, name, level, exp, flag1, flag2, members }];
  });
}
