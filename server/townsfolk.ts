import type { ChatRecord } from '#messages/records/chat';
import type { PlayerShow } from '#messages/records/player-show';
import { ChatType } from '#state/public-def/chat';
import { SkinType } from '#state/public-def/looks';

/** People of every area, so that nobody is ever alone. Their ids lie below those of players. */
const townsfolk = [
  ['青柠', 1, 3, '今晚一起打首领吗？'],
  ['柚子茶', 2, 2, '刚开出一件紫装，手气真好！'],
  ['小山', 3, 4, '新来的朋友记得先开宝箱。'],
  ['木槿', 2, 4, '有人想组队吗？'],
  ['阿澈', 1, 5, '升到十级就能聊天啦。'],
  ['风筝', 3, 2, '今天的天气真适合冒险。'],
] as const;

const FIRST_ID = 90_001;

/** Seconds after which others are about. */
const TURN = 600;
const PRESENT = 3;

const showOf = (index: number): PlayerShow => {
  const [name, role_type, weapon] = townsfolk[index]!;
  const skins = { [SkinType.weapon]: weapon };
  return { id: FIRST_ID + index, name, level: 12 + 7 * index, role_type, skins };
};

/** One of them, by his id. */
export function townsmanOf(id: number): PlayerShow | undefined {
  const index = id - FIRST_ID;
  return townsfolk[index] && showOf(index);
}

const indexAt = (now: number, place: number) => (Math.floor(now / TURN) + place) % townsfolk.length;

export function peopleAbout(now: number): PlayerShow[] {
  return Array.from({ length: PRESENT }, (_, place) => showOf(indexAt(now, place)));
}

/** The last thing that was said in the world's chat. */
export function greeting(now: number): ChatRecord {
  const speaker = indexAt(now, 0);
  const [, , , content] = townsfolk[speaker]!;
  return { type: ChatType.ChatTypeWorld, content, dtMill: now, showInfo: showOf(speaker) };
}
