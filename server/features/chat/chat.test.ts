/*
 * Tests the chat of a server in the same process through two players, ann and bob, who ask its
 * handlers and hear what is pushed to them. The checks compare views of the same line: the error
 * code that the speaker gets, what others heard, and what the records return. Each test starts a
 * fresh server, so lines and limits do not carry over, and moves the time itself with
 * server.clock.advance.
 */
import { beforeEach, expect, it } from 'vitest';
import type { ChatRecord } from '#messages/records/chat';
import { contextOf } from '#server/context';
import { townsfolkOf } from '#server/people/townsfolk';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { ErrorCodes } from '#startup/error-utils';
import { cardText } from '#state/chat-cards';
import { voiceText } from '#state/chat-voice';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';

const { WORLD, SINGLE, FAMILY, CROSS, NEWS, SYSTEM } = ChannelType;

let server: ReturnType<typeof startServerInProcess>;
let ann: Friend;
let bob: Friend;

beforeEach(() => {
  server = startServerInProcess();
  [ann, bob] = [new Friend(server, 'ann'), new Friend(server, 'bob')];
  // High enough to be allowed to speak; a later test shows that level 1 is refused.
  for (const { player } of [ann, bob]) player.info.level = 50;
});

/**
 * An accepted line gives undefined, a refused one its error code. A toPlayerId of 0 addresses
 * nobody.
 */
const say = (friend: Friend, type: number, content: string, toPlayerId = 0, voice = '') =>
  friend.ask('area.areaHandler.chat', { type, content, toPlayerId, voice }).errorCode;
const read = (friend: Friend, type: number, targetId = 0) =>
  friend.ask('area.areaHandler.getChatRecord', { type, targetId, startPos: 1, endPos: 100 }).records ?? [];
const lastHeard = (friend: Friend): ChatRecord | undefined => friend.heard('onChat').at(-1);

it('tells everybody in the area what somebody says, and other areas only what is said across servers', () => {
  // He joins with server number 20, which the last check finds again in showInfo.
  const carl = new Friend(server, 'carl', 20);
  carl.player.info.level = 50;
  expect(say(ann, WORLD, ' 大家\n好 ')).toBeUndefined();
  for (const friend of [ann, bob]) {
    expect(lastHeard(friend)).toMatchObject({ type: WORLD, content: '大家 好', fromId: ann.player.id });
  }
  expect(read(bob, WORLD).at(-1)).toEqual(lastHeard(bob));
  // Townsfolk may have spoken to him as well, so the check is about the speaker and not about
  // silence.
  expect(lastHeard(carl)?.fromId).not.toBe(ann.player.id);
  say(carl, CROSS, '有人吗');
  expect(lastHeard(bob)).toMatchObject({ content: '有人吗', showInfo: { serverId: 20 } });
});

it('keeps private conversations between two, and knows what was read', () => {
  const { id } = ann.player;
  expect(say(ann, SINGLE, '在吗', bob.player.id)).toBeUndefined();
  say(ann, SINGLE, '在吗在吗', bob.player.id);
  const talks = () => bob.ask('area.areaHandler.getPrivateChat', {}).list;
  expect(talks()).toMatchObject([{ targetInfo: { id }, lastChat: { content: '在吗在吗' }, unReadAmount: 2 }]);
  expect(read(bob, SINGLE, id).map(({ content }) => content)).toEqual(['在吗', '在吗在吗']);
  // Reading the conversation one step earlier has cleared the count of 2.
  expect(talks()?.[0]?.unReadAmount).toBeFalsy();
  bob.player.blocked = [id];
  expect(say(ann, SINGLE, '喂', bob.player.id)).toBe(ErrorCodes.blocked);
  say(ann, WORLD, '他不理我');
  // The last thing he heard is still the private line from before the block, and her words are
  // missing from his reading too.
  expect([lastHeard(bob)?.content, read(bob, WORLD).some(({ fromId }) => fromId === id)]).toEqual([
    ...['在吗在吗', false],
  ]);
});

it('keeps the last recordings alone, and of the others how long they were', () => {
  const { id } = ann.player;
  // Each is 4000 bytes longer than the one before, for seven lengths that show as 1 to 7 once only
  // the length is left.
  const voices = Array.from({ length: 7 }, (_, i) => voiceText(new Uint8Array(4000 * (i + 1))));
  for (const voice of voices) {
    for (const [type, partner] of [[WORLD], [SINGLE, bob.player.id]] as const) {
      expect(say(ann, type, '', partner, voice)).toBeUndefined();
      expect(lastHeard(bob)).toMatchObject({ type, content: '', voice });
    }
    // Makes room under the limit on quick talking; without it the sixth line to the world would be
    // refused.
    server.clock.advance(5000);
  }
  const kept = (lines: ChatRecord[]) =>
    lines.filter(({ fromId, voice }) => fromId === id && voice).map(({ voice }) => voice);
  // Of seven, the last five keep their sound; the first two are down to their lengths.
  for (const lines of [read(bob, WORLD), read(bob, SINGLE, id)])
    expect(kept(lines)).toEqual(['1', '2', ...voices.slice(2)]);
  expect(bob.ask('area.areaHandler.getPrivateChat', {}).list).toMatchObject([{ lastChat: { voice: '7' } }]);
});

// Each row gives a name, a channel, a content and perhaps a voice; all are sent with toPlayerId 0,
// so the private one has no partner.
it.each<[string, number, string, string?]>([
  ['a recording that is too long', WORLD, '', voiceText(new Uint8Array(40_001))],
  ['a recording that says to be shorter', WORLD, '', voiceText(new Uint8Array(9000)).replace('3', '1')],
  ['a voice without a sound', WORLD, '', '3'],
  ['what is no recording', WORLD, '', '1,AAAAA'],
  ['a voice with a text', WORLD, '你好', voiceText(new Uint8Array(9000))],
  ['a voice in the news', NEWS, '', voiceText(new Uint8Array(9000))],
  ['an empty text', WORLD, ' \n '],
  ['a very long text', WORLD, '长'.repeat(101)],
  ['a card that only the server sends', WORLD, cardText(ChatMsgType.GUILD_WAR, { data: '开战' })],
  ['a forged card', WORLD, '{"type":6,"data":7}'],
  ['a fight that nobody has seen', WORLD, cardText(ChatMsgType.BATTLE, { data: { battleType: 1 } })],
  ['news', NEWS, '我买了'],
  ['a tip', SYSTEM, '充值送礼'],
  ['a word to a guild that he is not in', FAMILY, '大家好'],
  ['a word to himself or nobody', SINGLE, '你好'],
])('refuses %s', (_, type, content, voice) => {
  // Any error code will do: the reason for the refusal is not checked.
  expect(say(ann, type, content, 0, voice)).toBeGreaterThan(0);
});

it('stops who says too much, and who is too young', () => {
  // Six at one moment: five pass and one is refused, so the filter leaves a single code.
  const said = Array.from({ length: 6 }, (_, i) => say(ann, WORLD, `${i}`));
  expect(said.filter(Boolean)).toEqual([ErrorCodes.operate_too_fast]);
  bob.player.info.level = 1;
  expect(say(bob, WORLD, '你好')).toBe(ErrorCodes.fail);
});

it('shares a duel that can still be watched after many more', () => {
  const [opponent] = townsfolkOf(contextOf(ann.player), ann.player);
  const fight = () => ann.ask('area.arenaHandler.detailFight', { targetId: opponent!.id }).record!;
  const { dtMill } = fight();
  const shared = { data: { dtMill, targetId: ann.player.id, battleType: 1 } };
  expect(say(ann, WORLD, cardText(ChatMsgType.BATTLE, shared))).toBeUndefined();
  // Six newer records follow, so a store of only the latest few would have lost the shared one.
  for (let i = 0; i < 6; i++) fight();
  const again = bob.ask('area.arenaHandler.detailFightRead', { dtMill: dtMill!, targetId: ann.player.id });
  expect(again.record?.dtMill).toBe(dtMill);
});

it('lets the townsfolk chat and answer', () => {
  server.clock.advance(1);
  const before = read(ann, WORLD).length;
  expect(before).toBeGreaterThan(3);
  expect(read(ann, CROSS), 'also to people of other servers').not.toEqual([]);
  const [neighbour] = townsfolkOf(contextOf(ann.player), ann.player);
  say(ann, SINGLE, '你好', neighbour!.id);
  server.clock.advance(5000);
  expect(read(ann, SINGLE, neighbour!.id).at(-1)).toMatchObject({
    fromId: neighbour!.id,
    toId: ann.player.id,
  });
  server.clock.advance(120_000);
  expect(read(ann, WORLD).length).toBeGreaterThan(before);
});
