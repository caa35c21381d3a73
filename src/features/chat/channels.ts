import { playerData } from '#state/player-data';
import { ChannelType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';

const { IN_TEAM, WORLD } = ChannelType;

export const isTeamChannel = (channel: number): boolean => channel > IN_TEAM;

export const teamKindOf = (channel: number): CommonTeamType => (channel - IN_TEAM) as CommonTeamType;

/** A button of the chat. */
export interface ChannelEntry {
  channel: number;
  name: string;
  /** Smallest first. */
  weight: number;
}

/** Places of the channels without a weight of their own, and of those of the player's teams. */
const [FIRST, LAST, TEAMS] = [-1, 100, 200];

/** What the player can open now, in the order of the buttons. */
export function channelEntries(): ChannelEntry[] {
  const { chatData, teamData } = playerData;
  const { sysChat } = sysData;
  const entry = (channel: number, weight: number) => ({
    channel,
    weight,
    name: sysChat.getChannelName(channel),
  });
  chatData.getOpenChannel();
  const open = sysChat.chatChannelRefs.filter(({ id }) => chatData.openChannelList.includes(id));
  const teams = Object.values(CommonTeamType).filter(kind => teamData.isInTeam(kind));
  return [
    ...open.map(({ id }) => entry(id, sysChat.channelWeight[id] ?? (id === WORLD ? FIRST : LAST))),
    ...teams.map((kind, i) => entry(IN_TEAM + kind, TEAMS + i)),
  ].sort((a, b) => a.weight - b.weight);
}
