import { ChannelType } from '#state/public-def/chat';
import { contextOf } from '../context';
import type { World } from '../feature';
import type { Player } from '../players';
import { shared } from '../shared';
import { timer } from '../timers';
import { saidIn, sayIn, silent, talkWith, tell } from './chat';
import { peopleAbout } from './townsfolk';

const talk = [
  '今晚一起打首领吗？',
  '刚开出一件紫装，手气真好！',
  '新来的朋友记得先开宝箱。',
  '有人想组队吗？',
  '@2003@',
  '升到十级就能私聊啦。',
  '今天的天气真适合冒险。',
  '@1007@',
  '这一关的首领好难打，有什么技能推荐吗？',
  '换个控制技能试试，我就是这么过的。',
  '谢谢大佬，终于过了！',
  '@2024@',
] as const;

/** What is said where people of all servers meet. */
const talkFar = [
  '别的服的朋友们好！',
  '你们服最强的公会是哪一个？',
  '@2007@',
  '跨服竞技场见，手下留情哦！',
  '有人一起去钓鱼吗？',
] as const;

const answers = [
  '你好呀！',
  '哈哈，我也是这么想的。',
  '等我开完这箱宝箱就来！',
  '好的，回头一起组队吧。',
  '@2004@',
] as const;

/** Seconds between two lines while a player is there to read them, and until a private message is answered. */
const PACE = 40;
const ANSWER = 4;
/** Lines that the first reader of an area finds. */
const BEFORE = 8;

interface Area {
  serverId: number;
}

const chatter = shared('chatter', () => ({ lines: 0, isOn: false }));

const hasReaders = (world: World, area: Area) => world.players.ofArea(area.serverId).some(world.isHere);

const next = timer('townsfolk chat', (world, area: Area) => {
  const state = chatter(world, area);
  state.isOn = hasReaders(world, area);
  if (!state.isOn) return;
  speak(world, area);
  world.after(PACE, next, area);
});

/** Somebody has come who can read: from now on the townsfolk chat. */
export function startChatter(world: World, player: Player): void {
  const area = { serverId: player.serverId };
  const state = chatter(world, area);
  while (state.lines < BEFORE) speak(world, area);
  if (state.isOn) return;
  state.isOn = true;
  world.after(PACE, next, area);
}

/** Every third of their own lines is for all servers. */
const FAR = 3;

/** Every other line is what a feature has to say. */
function speak(world: World, area: Area): void {
  const state = chatter(world, area);
  const about = peopleAbout(world, area);
  const speaker = about[state.lines % about.length];
  if (!speaker) return;
  const turn = Math.floor(state.lines / 2);
  const gossip = world.features.flatMap(feature => feature.gossip ?? []);
  const news = state.lines % 2 === 1 ? gossip[turn % gossip.length] : undefined;
  const content = news?.text(speaker, contextOf(speaker));
  state.lines++;
  if (news && content) sayIn(world, news.channel, area, content, speaker);
  else if (turn % FAR === 1)
    sayIn(world, ChannelType.CROSS, area, talkFar[Math.floor(turn / FAR) % talkFar.length]!, speaker);
  else sayIn(world, ChannelType.WORLD, area, talk[turn % talk.length]!, speaker);
}

interface Question {
  asked: number;
  by: number;
}

const answer = timer('a townsman answers', (world, { asked, by }: Question) => {
  const townsman = world.players.find(asked)!;
  const player = world.players.find(by)!;
  const conversation = talkWith(townsman, by);
  // He answers several lines at once.
  if (conversation?.said.at(-1)?.fromId !== by) return;
  conversation.unread = 0;
  tell(world, townsman, player, answers[conversation.said.length % answers.length]!);
});

/** Somebody has written to one of the townsfolk. */
export function awaitAnswer(world: World, townsman: Player, player: Player): void {
  world.after(ANSWER, answer, { asked: townsman.id, by: player.id });
}

/** What the home screen shows before anybody speaks. */
export const lastSaid = (world: World, player: Player) =>
  saidIn(world, ChannelType.WORLD, player).slice(-1).map(silent)[0];
