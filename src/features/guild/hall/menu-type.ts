import { playerData } from '#state/player-data';
import { __GuildPosType } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';

/** What can be done in the hall, or about one of its members. */
export const GuildHallMenuType = {
  /** The president hands the guild over. */
  zrhz: 1,
  /** Appointments: vice president, officer, elite. */
  rmfhz: 2,
  rmbb: 3,
  rmjy: 4,
  /** Dismissals from the same posts. */
  xrfuhz: 5,
  xrbb: 6,
  xrjy: 7,
  /** Removes the member. */
  tcgh: 8,
  /** Players who want to join. */
  rysq: 9,
  /** All guilds. */
  ghlb: 10,
  /** The guild's diary. */
  ghrz: 11,
  /** Ends the guild. */
  jsgh: 12,
  /** The player leaves. */
  reduce: 13,
} as const;
export type GuildHallMenuType = (typeof GuildHallMenuType)[keyof typeof GuildHallMenuType];

const Menu = GuildHallMenuType;
const { hz, fhz, ghbb, jy } = __GuildPosType;

/** The post that an appointment gives, or a dismissal takes. */
export const appointments: Readonly<Record<number, number>> = {
  [Menu.rmfhz]: fhz,
  [Menu.rmbb]: ghbb,
  [Menu.rmjy]: jy,
};
export const dismissals: Readonly<Record<number, number>> = {
  [Menu.xrfuhz]: fhz,
  [Menu.xrbb]: ghbb,
  [Menu.xrjy]: jy,
};

const labels: Readonly<Record<number, string>> = {
  [Menu.zrhz]: '转让会长',
  [Menu.tcgh]: '踢出公会',
  [Menu.rysq]: '人员申请',
  [Menu.ghlb]: '公会列表',
  [Menu.ghrz]: '公会日志',
  [Menu.jsgh]: '解散公会',
  [Menu.reduce]: '退出公会',
};

/** Of posts it also tells how many hold them, and how many can. */
export function labelOf(type: GuildHallMenuType): string {
  const pos = appointments[type] ?? dismissals[type];
  if (!pos) return labels[type] ?? '';
  const { title = '', num = 0 } = sysData.sysGuild.findPosById(pos) ?? {};
  return `${type in appointments ? '任命' : '卸任'}${title}(${playerData.guild.getPosNum(pos)}/${num})`;
}

const grave: readonly number[] = [Menu.tcgh, Menu.jsgh, Menu.reduce];
export const colorOf = (type: GuildHallMenuType): string => (grave.includes(type) ? '#ff2328' : '#fff0c9');

/** What the hall offers to the holder of a post. */
export function hallMenu(pos: number): GuildHallMenuType[] {
  if (pos === hz) return [Menu.rysq, Menu.ghlb, Menu.ghrz, Menu.jsgh];
  if (pos === fhz || pos === ghbb) return [Menu.rysq, Menu.ghlb, Menu.ghrz, Menu.reduce];
  return [Menu.ghlb, Menu.ghrz, Menu.reduce];
}
