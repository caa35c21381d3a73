/*
 * Checks which messages the player gets to see, when a team's channel is open, and how tips reach
 * the system channel. The tests work on the shared `playerData` and `sysData`, so a fresh player
 * is set up before each one. Messages are built with `card` and judged through
 * `ChatData.filterChatMsg`.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import type { ChatRecord } from '#messages/records/chat';
import { type CardBody, cardText } from '#state/chat-cards';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { __GuildPosType } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { put } from '#state/testing/stage';
import { startPlayer } from '#tests/player-stage';
import { ChatData } from './chat-data';
import { ChatSystemService } from './chat-system-service';

let stage: ReturnType<typeof startPlayer>;

beforeEach(() => {
  // Later expectations lean on these values: server 24 decides who is a stranger, and stage 10_011
  // which tips fit.
  stage = startPlayer({ playerInfo: { playerId: 1, serverId: 24, level: 30, roleType: 1, stageId: 10_011 } });
  // Without entries nothing is refused; a test that wants a refusal sets one itself.
  playerData.role.detailExtend = {};
});

/**
 * The sender is on the player's own server unless `more` says otherwise. `more` is spread last, so
 * even an explicit `undefined` replaces `showInfo`.
 */
const card = <Kind extends ChatMsgType>(
  type: Kind,
  body: CardBody<Kind>,
  more: ChatRecord = {},
): ChatRecord => ({
  content: cardText(type, body),
  showInfo: { id: 2, serverId: 24 },
  ...more,
});
const isShown = (record: ChatRecord) => ChatData.filterChatMsg([record]).length > 0;

describe('what the player does not get to see', () => {
  it('invitations to himself, once he refuses them', () => {
    const invitation = card(ChatMsgType.FISHING, {}, { toId: 1 });
    const talk = { lastChat: invitation, unReadAmount: 1 };
    // The first conversation is read already, so the red point hangs on the second alone.
    playerData.chatData.priveChatInfoList = [{ ...talk, unReadAmount: 0 }, talk];
    expect([isShown(invitation), playerData.chatData.checkPriveChatRedPoint()]).toEqual([true, true]);
    // Any number above 0 under the `teamReject` key counts as a refusal.
    playerData.role.detailExtend = { 2: 1 };
    expect([isShown(invitation), playerData.chatData.checkPriveChatRedPoint()]).toEqual([false, false]);
    // The refusal still stands, but the invitation is addressed to player 3 and stays visible.
    expect(isShown(card(ChatMsgType.FISHING, {}, { toId: 3 }))).toBe(true);
  });

  it('notices for the leaders of a guild', () => {
    const notice = (msgId: number) => isShown(card(ChatMsgType.GVG_NOTICE, { gvgData: { msgId } }));
    const seen = [__GuildPosType.fhz, __GuildPosType.jy].map(post => {
      put({ guild: { getSelfPos: () => post } });
      return [notice(1609), notice(1608)];
    });
    // One row for each post, with notice 1609 before 1608: only 1609 is kept from those who do not
    // lead.
    expect(seen).toEqual([
      [true, true],
      [false, true],
    ]);
  });

  it('what only people of another server can use', () => {
    const stranger = { showInfo: { id: 3, serverId: 20 } };
    const { TeamChallenge: teamType } = CommonTeamType;
    const guild = { data: { guildId: 5, guildName: '晨星' } };
    // Server 20 is not 24, which hides the `TeamChallenge` card but not one without a team type. A
    // guild invitation without a sender counts as server 0 and is hidden too. Content that holds
    // no card is shown.
    expect([
      isShown(card(ChatMsgType.TEAM_CHALLENGE, { teamData: { teamType } }, stranger)),
      isShown(card(ChatMsgType.TEAM_CHALLENGE, { teamData: {} }, stranger)),
      isShown(card(ChatMsgType.GUILD_INVATE, guild, stranger)),
      isShown(card(ChatMsgType.GUILD_INVATE, guild, { showInfo: undefined })),
      isShown(card(ChatMsgType.GUILD_INVATE, guild)),
      isShown({ content: 'null' }),
    ]).toEqual([false, true, false, false, true, true]);
  });
});

it('opens the channel of a team with the team', () => {
  const { chatData, teamData } = playerData;
  const channel = ChannelType.IN_TEAM + CommonTeamType.TeamChallenge;
  expect(chatData.isOpenChannel(channel)).toBe(false);
  teamData.take(CommonTeamType.TeamChallenge, { team: { id: 1 } });
  // `IN_TEAM` itself stays closed; it is only the number from which the team channels are counted.
  expect([channel, ChannelType.IN_TEAM, ChannelType.WORLD].map(each => chatData.isOpenChannel(each))).toEqual(
    [true, false, true],
  );
});

it('gives tips for where the player is, and keeps them for the system channel', () => {
  // The end of a range is outside it: stage 10_011 misses the first row, which ends there, and
  // meets the second, which begins there.
  const row = { id: 1, range: [10_000, 10_011] as [number, number] };
  Object.assign(sysData.sysChat, {
    chatSystemRefs: [
      { ...row, space: 0, name: '过去' },
      { ...row, space: 1, name: '欢迎', range: [10_011, 10_012] },
    ],
  });
  const heard: unknown[] = [];
  overallEventTarget.on('ChatUpdate', ({ content }) => heard.push(content));
  const service = new ChatSystemService();
  service.start();
  // One step of 1800 reaches the interval exactly, which is enough for a tip and sets the count
  // back to 0.
  service.update(1800);
  expect([heard, service.systemTextDt, playerData.chatInfoFirst]).toEqual([['欢迎'], 0, service.msgList[0]]);
  stage.reply('area.areaHandler.getChatRecord', { records: [{ content: '维护' }] });
  let records: ChatRecord[] = [];
  service.getSystemChatList(({ data }) => {
    records = data.records;
  });
  // Read without waiting, so the staged reply has to arrive within the call. What the server told
  // comes before the tip.
  expect(records.map(({ content }) => content)).toEqual(['维护', '欢迎']);
});
