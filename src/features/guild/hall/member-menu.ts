/*
 * Works out the menu about a member from two posts: the player's own and the member's. Rank is
 * compared by experience, where the larger number is the lower post.
 */
import { __GuildPosType, GuildPower } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { appointments, dismissals, GuildHallMenuType } from './menu-type';

/**
 * Object keys are strings, so they are turned back into the numbers of the menu types.
 */
const types = (posts: Readonly<Record<number, number>>) =>
  Object.keys(posts).map(Number) as GuildHallMenuType[];

/** What the holder of a post can do about a member with another one. Nobody decides on his equals. */
export function memberMenu(own: number, pos: number): GuildHallMenuType[] {
  const { sysGuild } = sysData;
  const row = sysGuild.findPosById(own);
  const place = (id: number) => sysGuild.findPosById(id)?.experience ?? 0;
  const isBelow = (id: number) => place(id) > place(own);
  // With own place 2, a member at 3 gets through, while one at 2 or 1 yields an empty menu.
  if (!row || !isBelow(pos)) return [];
  const can = (power: number) => row.powerList.includes(power);
  // Offers posts below the player's own, except the one that the member already holds.
  const given = types(appointments).filter(
    type => isBelow(appointments[type]!) && appointments[type] !== pos,
  );
  const taken = types(dismissals).filter(type => dismissals[type] === pos);
  return [
    ...(own === __GuildPosType.hz ? [GuildHallMenuType.zrhz] : []),
    ...(can(GuildPower.appoint) ? [...given, ...taken] : []),
    ...(can(GuildPower.remove) ? [GuildHallMenuType.tcgh] : []),
  ];
}
