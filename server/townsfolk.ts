import type { ChatRecord } from '#messages/records/chat';
import { dayNumber } from '#startup/game-calendar';
import { ChatType } from '#state/public-def/chat';
import { SkinType } from '#state/public-def/looks';
import { careerAt } from './careers';
import { contextOf } from './context';
import type { World } from './feature';
import { NOBODY, type Player, showOf } from './players';
import { shared } from './shared';
import { tables } from './tables';
import { beginTasks } from './tasks';

/** People of every area, so that nobody is ever alone: family of careers, weapon, and what they say. */
const people = [
  [1, 3, '今晚一起打首领吗？'],
  [2, 2, '刚开出一件紫装，手气真好！'],
  [3, 4, '新来的朋友记得先开宝箱。'],
  [2, 4, '有人想组队吗？'],
  [1, 5, '升到十级就能聊天啦。'],
  [3, 2, '今天的天气真适合冒险。'],
] as const;

/** Enough for areas side by side to have others. */
const names = [
  ...['青柠', '柚子茶', '小山', '木槿', '阿澈', '风筝'],
  ...['白露', '团子', '北斗', '晚星', '南瓜灯', '小满'],
  ...['月影', '山雀', '云朵', '长风', '麦芽糖', '阿狸'],
];

/** Seconds after which others are about. */
const TURN = 600;
const PRESENT = 3;

interface Area {
  serverId: number;
}

const settled = shared('townsfolk', ({ players }, { serverId }) => ({
  ids: people.map(([family, weapon], index) => {
    const player = players.add(NOBODY, serverId);
    const equipSkinSet = { [SkinType.weapon]: weapon };
    const level = 12 + 7 * index;
    const roleType = careerAt(family, level);
    const stageId = tables.lordLevelRef.findLast(({ baseCamp }) => baseCamp[2] <= level)!.id;
    const name = names[(serverId * people.length + index) % names.length];
    Object.assign(player.info, { name, roleType, equipSkinSet, level, stageId });
    return player.id;
  }),
}));

/** The day on which each of them last began: they never log in. */
const begunOn = new WeakMap<Player, number>();

function begin(player: Player, { features, now }: World): void {
  const today = dayNumber(now);
  if (begunOn.get(player) === today) return;
  begunOn.set(player, today);
  const context = contextOf(player);
  for (const feature of features) feature.begin?.(player, context);
  beginTasks(player);
}

/** Those of an area: players like all others, but without an account. What they do is for each feature to say. */
export function townsfolkOf(world: World, area: Area): Player[] {
  const folk = settled(world, area).ids.map(id => world.players.find(id)!);
  for (const [index, player] of folk.entries()) {
    begin(player, world);
    player.leftTime = leftAt(index, world.now) * 1000;
  }
  return folk;
}

/** When one of them was online last. */
function leftAt(index: number, now: number): number {
  let turn = turnedAt(now);
  while (!isAbout(index, turn)) turn--;
  return Math.min(now, (turn + 1) * TURN);
}

export const isTownsman = ({ userId }: Player): boolean => userId === NOBODY;

const turnedAt = (now: number) => Math.floor(now / TURN);

/** So many in a row, and with each turn the next one comes for the first. */
const isAbout = (index: number, turn: number) =>
  (index - (turn % people.length) + people.length) % people.length < PRESENT;

/** Who of them is online now. */
export function peopleAbout(world: World, area: Area): Player[] {
  const turn = turnedAt(world.now);
  return townsfolkOf(world, area).filter((_, index) => isAbout(index, turn));
}

/** The last thing that was said in the world's chat. */
export function greeting(world: World, area: Area): ChatRecord {
  const index = turnedAt(world.now) % people.length;
  const speaker = townsfolkOf(world, area)[index]!;
  const [, , content] = people[index]!;
  return {
    ...{ type: ChatType.ChatTypeWorld, content, dtMill: world.now },
    ...{ showInfo: showOf(speaker), fromId: speaker.id },
  };
}
