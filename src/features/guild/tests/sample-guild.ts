/*
 * Provides ten members and six guilds, and puts the player at the head of the first guild without
 * a server. `leadSampleGuild` sets the real guild state and then replaces what would fetch it
 * anew; `sampleReplies` answers chosen routes.
 */
import type { GuildInfo, GuildMember } from '#messages/records/guild';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';

const names = [
  '星野旅人',
  '追风少年七号机',
  '月影',
  '青柠',
  '小山',
  '木槿',
  '云',
  '晚星',
  '风筝',
  '一只小狐狸',
];
const roles = [2, 11, 20];

export const sampleMembers = names.map(
  (name, i): GuildMember => ({
    uid: 500 + i,
    pos: [1, 2, 2, 3, 4][i] ?? 5,
    fight: String(98_765_432 >> i),
    lasttime: i % 3 === 2 ? getSecond() - i * 40_000 : 0,
    showInfo: { id: 500 + i, name, level: 120 - 9 * i, role_type: roles[i % 3], serverId: 1 },
    today: i % 2 ? 70 : 0,
    total: 12_345 >> i,
  }),
);

export const sampleGuilds = ['星辰之约', '晨曦骑士团', '云海茶馆', '银月冒险队', '龙息圣殿', '落樱旅团'].map(
  (name, i): GuildInfo => ({
    gid: 240_001 + i,
    name,
    level: 10 - i,
    memberNum: 50 - 4 * i,
    autoapplyLevel: 10 * i,
    flag1: 1 + i,
    flag2: 101 + i,
    applying: i === 2 ? 1 : 0,
    exp: 1200,
    notice: '每天记得捐献，晚上九点一起讨伐首领。新来的朋友先去大厅看看，有问题随时在频道里问！',
  }),
);

/** The player leads the first of them. */
export function leadSampleGuild(): GuildInfo {
  const { guild } = playerData;
  const info = { ...sampleGuilds[0]!, level: 8, memberNum: 41, memberList: sampleMembers };
  // Needs no await: with `info` and a post given, `follow` does its work before it first yields
  // and fetches nothing.
  guild.follow({ info, pos: 1, joinGuildTime: 1 });
  // Replaced after `follow`, so that later calls get the sample. A fetched member list without the
  // player's own uid would count as his removal.
  guild.initselfdata = async () => info;
  guild.getOtherGuilddata = async () => info;
  Object.assign(guild, { isRedTille: async () => ({ juanzeng: true, Add: true, help: true }) });
  return info;
}

/** What the server would answer. */
export function sampleReplies(replies: Partial<Record<string, object>>): void {
  // The former functions are kept for routes without a sample, so a second call adds to the first.
  const { ask, request } = gameApi;
  gameApi.ask = (async (route: string, body: object) =>
    replies[route] ?? ask.call(gameApi, route as never, body as never)) as never;
  gameApi.request = (async (route: string, body: object, done?: (result: object) => void) => {
    const data = replies[route];
    if (!data) return request.call(gameApi, route as never, body as never, done as never);
    // `request` reports to the callback before its promise resolves, and wraps the data with a
    // code; `ask` gives the bare data.
    done?.({ code: MsgCode.OK, data });
    return { code: MsgCode.OK, data };
  }) as never;
}

export const sampleFolk = sampleMembers.slice(1).map(({ showInfo }) => showInfo!);
