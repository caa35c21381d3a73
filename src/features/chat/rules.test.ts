/*
 * Checks rules of the chat that need no window: heights of rows, channels open to each card,
 * mirrored bubbles, the speaker of a card, and how much a voice loses by packing. The tests share
 * the player set up before each of them, and the one about bubbles relies on his id being 1.
 */
import { beforeEach, expect, it } from 'vitest';
import { type CardBody, cardText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { ChannelType, ChatBattleType, ChatMsgType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { putTables } from '#state/testing/stage';
import { startPlayer } from '#tests/player-stage';
import { bubbleLookOf } from './screen/bubble-look';
import { getChatItemHeight } from './screen/item-height';
import { senderOf } from './senders';
import { type Share, shareFault } from './share-rules';
import { pack, unpack } from './voice-sound';

// Vitest takes a function returned from beforeEach as a clean-up, so void keeps back whatever
// startPlayer returns.
beforeEach(() => void startPlayer());

const card = <Kind extends ChatMsgType>(type: Kind, body: CardBody<Kind>) => cardText(type, body);

// Width counts, not the number of characters: 32 Chinese ones need 132, 32 Latin ones 102. Faces
// add their size in chat-item.ts to the 72 of an empty text: 72 + 62 = 134 and 72 + 100 = 172.
// Cards with nothing to say get 0.
it.each([
  ['', 72],
  ['战'.repeat(32), 132],
  ['a'.repeat(32), 102],
  ['，'.repeat(17), 132],
  ['@2001@', 134],
  ['@1001@', 172],
  [card(ChatMsgType.BATTLE, {}), 200],
  [card(ChatMsgType.GUILD_WAR, { data: '开战' }), 102],
  [card(ChatMsgType.GUILD_WAR, {}), 0],
  [card(ChatMsgType.GVG_NOTICE, { gvgData: { msgId: 1, strlist: ['晨星'] } }), 102],
  [card(ChatMsgType.GVG_NOTICE, { gvgData: { msgId: 2 } }), 0],
  ['{"type":99}', 0],
])('knows how high %s will be', (content, height) => {
  // Only id 1 has a text, so the notice with msgId 2 must come out 0 high.
  const mails = { getMailCfgById: (id: number) => (id === 1 ? { content: '#{1}胜利' } : undefined) };
  putTables({ sysMail: mails });
  expect(getChatItemHeight({ content })).toBe(height);
});

const { WORLD, CROSS, TEAM, FAMILY, TEAM_CHALLENGE, IN_TEAM } = ChannelType;
const solution: Share = {
  shareMsgType: ChatMsgType.SOLUTION,
  shareData: { data: [1], name: '', soluType: 1 },
};
const fight: Share = { shareMsgType: ChatMsgType.BATTLE, shareData: { battleType: ChatBattleType.ARENA } };
const challenge = (teamType: CommonTeamType): Share => ({
  shareMsgType: ChatMsgType.TEAM_CHALLENGE,
  shareData: { teamType },
});

// IN_TEAM + 2 is tried with each card and expected for none of them.
it('lets each card go where it is of use', () => {
  const allowed = (share: Share) =>
    [WORLD, CROSS, TEAM, FAMILY, TEAM_CHALLENGE, IN_TEAM + 2].filter(channel => !shareFault(share, channel));
  expect(allowed(solution)).toEqual([WORLD, FAMILY, TEAM_CHALLENGE]);
  expect(allowed(fight)).toEqual([WORLD, CROSS, FAMILY, TEAM_CHALLENGE]);
  expect(allowed(challenge(CommonTeamType.TeamChallenge))).toEqual([WORLD, TEAM, FAMILY, TEAM_CHALLENGE]);
  expect(allowed(challenge(CommonTeamType.CrossTeamChallenge))).toEqual([FAMILY, TEAM_CHALLENGE]);
});

it('mirrors the bubbles of the player himself', () => {
  const look = (id: number, bubble?: number) => {
    const { chatBg, needFilp, needFilpPattern } = bubbleLookOf({
      id,
      ...(bubble && { skins: { 9: bubble } }),
    });
    return [chatBg, needFilp, needFilpPattern];
  };
  // Number 9004 mirrors the ground but not the ornaments, 9003 both, and for another speaker
  // neither is mirrored. The unknown 77 falls back to the plain bubble.
  expect([look(1), look(1, 9004), look(1, 9003), look(2, 9003), look(2), look(2, 77)]).toEqual([
    ['kit/talk_own', false, false],
    ['kit/talk_dragon', true, false],
    ['kit/talk_petal', true, true],
    ['kit/talk_petal', false, false],
    ['kit/talk', false, false],
    ['kit/talk', false, false],
  ]);
});

it('a call to the boss without a name comes from the game in the guild, from the player elsewhere', () => {
  const content = card(ChatMsgType.FAMILY_BOSS, {});
  const heads = [FAMILY, WORLD].map(type => senderOf({ type, content }).id);
  expect(heads).toEqual([9999, playerData.getPlayerId()]);
});

it.each([
  ['soft', 300],
  ['usual', 6000],
  ['loud', 32_000],
])('a %s voice sounds the same after it was sent', (_, loudness) => {
  // Vowels: a tone with those above it, that swells and fades.
  const samples = Int16Array.from({ length: 16_000 }, (_, i) => {
    const tones = [150, 450, 1200].map((pitch, j) => Math.sin((2 * Math.PI * pitch * i) / 8000) / (j + 1));
    // The tones add up to at most 1 + 1/2 + 1/3, about 1.83. Half of 32,000 times that is roughly
    // 29,300, which still fits into 16 bits.
    return (loudness / 2) * Math.sin((Math.PI * i) / 4000) * tones.reduce((sum, tone) => sum + tone);
  });
  const packed = pack(samples);
  const power = (sound: Int16Array) => sound.reduce((sum, value) => sum + value ** 2, 0);
  const noise = unpack(packed).map((value, i) => value - samples[i]!);
  // Two samples share one element, and the error may carry less than a hundredth of the sound's
  // power.
  expect(packed).toHaveLength(8000);
  expect(power(samples) / power(noise)).toBeGreaterThan(100);
});
