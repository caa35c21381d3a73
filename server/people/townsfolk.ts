import { DAY, dayNumber } from '#startup/game-calendar';
import { SkinType } from '#state/public-def/looks';
import { TaskConditionType } from '#state/public-def/tasks';
import { careerAt } from '../careers';
import { contextOf } from '../context';
import type { World } from '../feature';
import { NOBODY, type Player } from '../players';
import { shared } from '../shared';
import { tables } from '../tables';
import { beginTasks } from '../tasks';

/** People of every area, so that nobody is ever alone: family of careers and weapon. */
const people = [
  [1, 3],
  [2, 2],
  [3, 4],
  [2, 4],
  [1, 5],
  [3, 2],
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

const PLAIN_BUBBLE = 9001;
const BUBBLES = 5;

interface Area {
  serverId: number;
}

/** Who has moved away, and how many days ago. */
const gone = [
  ['阿树', 2],
  ['小鹿', 4],
] as const;

const settled = shared('townsfolk', ({ players }, { serverId }) => ({
  ids: people.map(([family, weapon], index) => {
    const player = players.add(NOBODY, serverId);
    // Each talks in another bubble.
    const equipSkinSet = { [SkinType.weapon]: weapon, [SkinType.chat]: PLAIN_BUBBLE + (index % BUBBLES) };
    const level = 12 + 7 * index;
    const roleType = careerAt(family, level);
    const stageId = tables.lordLevelRef.findLast(({ baseCamp }) => baseCamp[2] <= level)!.id;
    const name = names[(serverId * people.length + index) % names.length];
    const taskConditions = { [TaskConditionType.value_stagePass]: stageId };
    // Some have not said it.
    const sex = index % 3;
    Object.assign(player.info, { name, sex, roleType, equipSkinSet, level, stageId, taskConditions });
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

const movedAway = shared('moved away', ({ players }, { serverId }) => ({
  ids: gone.map(([name], index) => {
    const player = players.add(NOBODY, serverId);
    Object.assign(player.info, { name, level: 8, roleType: careerAt(index + 1, 8) });
    return player.id;
  }),
}));

/** Those who once lived there: they never come back, and do nothing. */
export function goneFrom(world: World, area: Area): Player[] {
  return movedAway(world, area).ids.map((id, index) => {
    const player = world.players.find(id)!;
    begin(player, world);
    player.leftTime = (world.now - gone[index]![1] * DAY) * 1000;
    return player;
  });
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
