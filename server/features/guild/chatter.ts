/*
 * Keeps townsfolk chatting in the family channel of a guild while one of its players is here. The
 * `entered` and `answered` hooks start a chain of timers, and each run speaks one line and plans
 * the next. `isTalking` on the guild is what keeps a second chain from starting; the run that
 * finds no player here clears it, so a later entry or answer can begin anew.
 */
import type { Feature, World } from '#server/feature';
import { sayIn } from '#server/people/chat';
import { isAbout } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { timer } from '#server/timers';
import { ChannelType } from '#state/public-def/chat';
import { findGuild, type Guild, guildOf, playersIn } from './guilds';

declare module './guilds' {
  interface Guild {
    /** Its townsfolk talk as long as a player can hear it. */
    isTalking?: boolean;
    lines?: number;
  }
}

const lines = [
  '大家好，今天都捐献了吗？',
  '谁的宝箱在升级？我来帮你加速！',
  '今天的礼包再砍几刀就划算了。',
  '晚上九点一起讨伐首领，别迟到哦。',
  '@2007@',
  '中午的宝箱手慢无，记得提前来领地。',
  '有人要一起打幽暗城池吗？',
  '公会又要升级啦，加油！',
  '新来的朋友，有不懂的随时问。',
  '刚从远征回来，这个首领真厉害。',
  '@2003@',
  '答题的时候跟着会长站，准没错！',
] as const;

/** Seconds between two lines. */
const PACE = 75;

const talk = timer('members of the town talk', (world, { gid }: { gid: number }) => {
  const guild = findGuild(world, gid);
  if (!guild) return;
  guild.isTalking = playersIn(world, guild).some(world.isHere);
  if (!guild.isTalking) return;
  speak(world, guild);
  world.after(PACE, talk, { gid });
});

function speak(world: World, guild: Guild): void {
  const about = guild.members.filter(({ id }) => isAbout(id, world.now));
  const speaker = world.random.pick(about);
  if (!speaker) return;
  guild.lines = (guild.lines ?? 0) + 1;
  // With gid 10003 and a first line, (10003 + 1) % 12 is 8. Guilds with other gids may thus start
  // elsewhere in the list.
  const text = lines[(guild.gid + guild.lines) % lines.length]!;
  sayIn(
    world,
    ChannelType.FAMILY,
    { serverId: guild.serverId, guildId: guild.gid },
    text,
    world.players.find(speaker.id),
  );
}

/** The townsfolk of a guild talk among themselves, and only its members hear it. */
function startTalking(world: World, player: Player): void {
  const guild = guildOf(world, player);
  if (!guild || guild.isTalking) return;
  // Set before the first run, which comes 25 seconds later, so that entries in between add no
  // chain.
  guild.isTalking = true;
  world.after(PACE / 3, talk, { gid: guild.gid });
}

export default {
  entered: (player, context) => startTalking(context, player),
  answered: (player, context) => startTalking(context, player),
} satisfies Feature;
