/*
 * Checks how chat contents from other players are sorted into cards, forged cards, faces and plain
 * texts. cardOf gives undefined for what is no card at all, and type 0 for a card whose kind is
 * unknown or whose fields do not fit.
 */
import { expect, it } from 'vitest';
import { cardOf, cardText, faceOf, plainText } from './chat-cards';
import { ChatMsgType } from './public-def/chat';

it('reads what it writes, and nothing more', () => {
  const invitation = { type: 3, lv: 2, teamId: 7 };
  const text = cardText(ChatMsgType.COPY_INVITE, { data: invitation });
  expect(cardOf(text)).toEqual({ type: ChatMsgType.COPY_INVITE, data: invitation });
  // Unknown fields vanish at both levels and null counts as absent, so only soulId is left.
  const more = { type: ChatMsgType.SOUL_SPRITE, data: { soulId: 3, level: null, evil: 1 }, evil: {} };
  expect(cardOf(JSON.stringify(more))).toEqual({ type: ChatMsgType.SOUL_SPRITE, data: { soulId: 3 } });
});

it('reads numbers and texts that others have written as the other', () => {
  const read = (type: ChatMsgType, body: object) => cardOf(JSON.stringify({ type, ...body }));
  expect(read(ChatMsgType.RED_PACKET, { redPacketData: { id: '7', head: 3, skins: { 1: '20' } } })).toEqual({
    type: ChatMsgType.RED_PACKET,
    redPacketData: { id: 7, head: '3', skins: { 1: 20 } },
  });
  const champions = { data: [{ career: '12', name: 5 }] };
  expect(read(ChatMsgType.AREA_OCC_PVP, champions)).toMatchObject({ data: [{ career: 12, name: '5' }] });
  const mail = { data: { msgId: '9', strlist: [3, '四'] } };
  expect(read(ChatMsgType.NORMAL_MAIL, mail)).toMatchObject({ data: { msgId: 9, strlist: ['3', '四'] } });
});

// A type written as "1" is no number, so this is no card rather than a forged one.
it.each(['', 'null', '{', '[]', '7', '"{}"', '{}', '{"type":"1"}', '@1001@', '你好'])(
  'takes %s for no card',
  content => expect(cardOf(content)).toBeUndefined(),
);

it.each<object>([
  { type: 99 },
  { type: ChatMsgType.BATTLE, data: 'now' },
  { type: ChatMsgType.GUILD_WAR, data: { toString: 1 } },
  { type: ChatMsgType.SOLUTION, data: { ids: [1, 'x'] } },
  { type: ChatMsgType.SOLUTION, data: { soluType: '1.5' } },
  { type: ChatMsgType.NORMAL_MAIL, data: { strlist: [null] } },
])('marks a forged card: %j', card => {
  // Only pure digits turn into numbers: "1.5" stays a text, which a uint32 field refuses.
  expect(cardOf(JSON.stringify(card))).toEqual({ type: 0 });
});

it('takes the tricks out of texts', () => {
  // A lone half of a character becomes a space, while the whole pair of the thumb stays.
  expect(plainText('一\n二\u202e三\ud83d四👍')).toBe('一 二 三 四👍');
  // Neighbouring tricks are replaced together, so two of them leave one space.
  expect(cardOf('{"type":17,"data":"\\ud83d\\u0000开战"}')).toEqual({ type: 17, data: ' 开战' });
});

// Exactly four digits between the signs make a face, and leading zeros fall away: 0007 gives 7.
it.each([
  ['@1001@', 1001],
  ['@0007@', 7],
  ['@小明你好@', undefined],
  ['@1001@你好', undefined],
  ['@12345@', undefined],
])('finds the face in %s', (content, face) => expect(faceOf(content)).toBe(face));
