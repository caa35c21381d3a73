/*
 * Answers what players ask about guilds: finding, founding, joining, running and leaving them. A
 * request goes through its handler, which first finds the guild and checks the player's right, and
 * then changes the guild in place and in several cases tells its members. refuse ends a request at
 * once, so checks stand before payments and changes. The member list of a guild decides who
 * belongs to it, and begin derives the player's own guildId from it. Applications end in join or
 * decide, while townsfolk apply and answer through the timers of ./newcomers.
 */
import type { GuildInfo } from '#messages/records/guild';
import { contextOf } from '#server/context';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { type Cost, pay } from '#server/items';
import { sayIn } from '#server/people/chat';
import { frameOf, type Player, showOf } from '#server/players';
import { tables } from '#server/tables';
import { ErrorCodes } from '#startup/error-utils';
import { dayNumber } from '#startup/game-calendar';
import { ChannelType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { __GuildPosType, GUILD_DEF_CONST, GuildFarewell, GuildPower } from '#state/public-def/guild';
import { TaskConditionType } from '#state/public-def/tasks';
import { leaveGrounds } from './grounds';
import {
  admit,
  applicantsOf,
  apply,
  asMember,
  dissolve,
  dropApplication,
  findGuild,
  type Guild,
  growBySelf,
  guildOf,
  guildsOf,
  guildWith,
  headOf,
  isFull,
  type Member,
  memberOf,
  openGuild,
  part,
  postRow,
  tellAll,
  withPower,
} from './guilds';
import { awaitAnswer, awaitVisitors, visitBySelf } from './newcomers';

/**
 * Adds a field to the shared Player type. It stays unset until he first leaves by himself, and
 * readers must allow for that.
 */
declare module '#server/players' {
  interface Player {
    /** Server seconds at which he last left a guild by himself. */
    leftGuildAt?: number;
  }
}

const { CREATE_ITEM, CREATE_NUM, NAME_LENGTH, NOTICE_LENGTH, MAX_GUILD_SEND } = GUILD_DEF_CONST;
const { APPLY_WAITING, APPLY_AUTO, APPLY_OPT_0, APPLY_OPT_1 } = GUILD_DEF_CONST;
const { hz, cy } = __GuildPosType;
const { LeaveWaitTime, GuildNameChangeConsumption } = tables.guildParameterRef;

/** Levels that a guild can ask for. */
const HIGHEST = 100;
/**
 * A level that a guild asks for has to be a multiple of this, so 30 fits and 35 does not.
 */
const STEP = 10;

/**
 * Every guild founded by a player starts with this text, until onGuildNotice replaces it.
 */
const NOTICE = '欢迎加入公会，大家一起变强！';

// As players see it

function entryFor(context: Context, player: Player, guild: Guild): GuildInfo {
  // This depends on who looks: 1 if this very player has an open application there, otherwise 0.
  const applying = Number(applicantsOf(context, guild).includes(player.id));
  return { ...headOf(context, guild), applying };
}

/**
 * The sum given today is stored with its day and never cleared here. A sum from an earlier day is
 * simply shown as 0.
 */
function memberInfo(world: World, { id, pos, given, today, day }: Member) {
  const player = world.players.find(id)!;
  // For those who are here lasttime is 0. For others it is their leaving time in whole seconds,
  // but at least 1, since 0 would show them as present: a leftTime of 400 gives 1, not 0.
  const isHere = world.isHere(player);
  return {
    uid: id,
    pos,
    showInfo: showOf(player),
    total: given,
    fight: String(contextOf(player).totals().fightScore),
    lasttime: isHere ? 0 : Math.max(1, Math.floor(player.leftTime / 1000)),
    today: day === dayNumber(world.now) ? today : 0,
  };
}

/**
 * Adds the whole member list to the head of the guild. Lists of guilds use entryFor instead, which
 * leaves the members out.
 */
const infoOf = (context: Context, guild: Guild): GuildInfo => ({
  ...headOf(context, guild),
  memberList: guild.members.map(member => memberInfo(context, member)),
});

// Joining

function needFree(player: Player, context: Context): void {
  if (guildOf(context, player)) refuse('in a guild already');
  // If he left at 1000 and the wait is 600, he is refused up to 1599 and free from 1600 on. Of the
  // handlers here only onLeave sets the time, so onKickout itself starts no wait.
  if (context.now < (player.leftGuildAt ?? 0) + LeaveWaitTime)
    refuse('has just left one', ErrorCodes.guild_left_lately);
}

/**
 * Ends in one of two ways: he waits as an applicant, or he is a member at once. The reply carries
 * the guild's data only in the second case.
 */
function join(player: Player, guild: Guild, context: Context) {
  needFree(player, context);
  if ((player.info.level ?? 1) < guild.autoapplyLevel) refuse('his level is too low');
  if (applicantsOf(context, guild).includes(player.id)) refuse('has applied', ErrorCodes.guild_applied);
  if (isFull(guild)) refuse('the guild is full', ErrorCodes.guild_full);
  if (guild.autoapply !== 1) {
    // The application has to exist before the answer is awaited, because the timer drops its
    // answer if it finds none. Only guilds led by townsfolk answer by themselves, after 5 seconds;
    // in others a member must decide.
    apply(context, guild, player.id);
    awaitAnswer(context, guild, player);
    return { status: APPLY_WAITING };
  }
  // Admitting comes first, so that the member list in the reply already contains him.
  admit(context, guild, player);
  return { status: APPLY_AUTO, info: infoOf(context, guild) };
}

/** Somebody who wants to come: by now he may be elsewhere. */
function decide(player: Player, uid: number, opt: number, context: Context): void {
  const { guild } = withPower(context, player, GuildPower.applications);
  // Anything but the two known answers is refused here, so the else branch below can only mean a
  // rejection.
  if (opt !== APPLY_OPT_0 && opt !== APPLY_OPT_1) refuse('no such answer');
  if (!applicantsOf(context, guild).includes(uid)) refuse('has not applied');
  if (opt === APPLY_OPT_1) {
    // Room matters only for a yes. A full guild can still turn applicants down.
    if (isFull(guild)) refuse('the guild is full', ErrorCodes.guild_full);
    admit(context, guild, context.players.find(uid)!);
  } else {
    dropApplication(guild, uid);
    tellAll(context, guild);
  }
}

// Names

function checkName(name: string, area: Player, context: Context): string {
  // The trimmed name is what gets checked, returned and stored, so callers must use the result and
  // not their own input.
  const chosen = name.trim();
  // Spreading counts code points, so a rare character that takes two UTF-16 units counts as one.
  if (chosen === '' || [...chosen].length > NAME_LENGTH) refuse('no fitting name');
  // Names have to be unique only among the guilds that guildsOf gives for this player. The
  // comparison is exact, so capitals matter.
  if (guildsOf(context, area).some(guild => guild.name === chosen))
    refuse('another guild has it', ErrorCodes.guild_name_taken);
  return chosen;
}

// Posts

/** A member on whom the player can decide: of a lower post. */
function below(player: Player, uid: number, power: GuildPower, context: Context) {
  const { guild, member } = withPower(context, player, power);
  const other = memberOf(guild, uid) ?? refuse('no member');
  // Equal posts do not count as below, which also keeps a player from deciding on himself.
  if (!isBelow(other, member)) refuse('not below him');
  return { guild, member, other };
}

/**
 * The post with the larger experience in its row is the lower one: 500 is below 100, and 100 is
 * not below 100.
 */
const isBelow = ({ pos }: Pick<Member, 'pos'>, than: Member): boolean =>
  postRow(pos).experience > postRow(than.pos).experience;

function appoint(player: Player, uid: number, pos: number, context: Context): void {
  const { guild, member, other } = below(player, uid, GuildPower.appoint, context);
  // The number comes from the request, so it must be found in the table before it can be used as a
  // post.
  const post = tables.guildPositionRef.find(({ id }) => id === pos) ?? refuse('no such post');
  const chosen = post.id as Member['pos'];
  // His own post is out of reach as well. A president therefore cannot make a second president
  // here; onGuildTransfer is the way to pass that post on.
  if (!isBelow({ pos: chosen }, member)) refuse('only to posts below his own');
  if (other.pos === chosen) refuse('has it already');
  // The member to be appointed is never among these holders, since having the post already was
  // refused just before.
  const holders = guild.members.filter(each => each.pos === chosen).length;
  // A num of 0 sets no limit. With a num of 2, the third holder is refused.
  if (post.num > 0 && holders >= post.num) refuse('the post is taken');
  other.pos = chosen;
  tellAll(context, guild);
}

export default {
  /** Its list of members is the truth. */
  begin(player, context) {
    const guild = guildWith(context, player, player.id);
    // Overwrites whatever was stored, and clears it if no guild lists him.
    player.guildId = guild?.gid;
    // The other conditions are kept. Without a guild the level counts as 0.
    player.info.taskConditions = {
      ...player.info.taskConditions,
      [TaskConditionType.value_guildLevel]: guild?.level ?? 0,
    };
  },
  area(player, context) {
    const guild = guildOf(context, player);
    const member = guild && memberOf(guild, player.id);
    // Without a guild he only gets the time of his last leaving, which is undefined if he never
    // left by himself.
    if (!member) return { leaveGuildTime: player.leftGuildAt };
    return { guildId: guild.gid, guildName: guild.name, joinGuildTime: member.since };
  },
  /** Also those of others: they meet him on the map and in the war. */
  asked(player, context) {
    // Visits fill guilds of players while there is room. Guilds of townsfolk get them only while
    // more than two places are free and more than 15 townsfolk are without a guild.
    for (const guild of guildsOf(context, player)) {
      growBySelf(context, guild);
      visitBySelf(context, guild);
    }
  },
  card(player) {
    const guild = guildOf(contextOf(player), player);
    if (!guild) return {};
    const { name: guildName, flag1: guildFlag1, flag2: guildFlag2 } = guild;
    return { guildName, guildFlag1, guildFlag2, guildPos: memberOf(guild, player.id)?.pos };
  },
  needs: Functions.GUILD,
  services: [
    serve('area.guildBaseHandler.onGuildList', (player, _, context) => {
      // Takes the end of the list, so with more guilds than the limit the first ones are left out.
      const last = guildsOf(context, player).slice(-MAX_GUILD_SEND);
      return { list: last.map(guild => entryFor(context, player, guild)) };
    }),
    serve('area.guildBaseHandler.onSelectGuild', (player, { name }, context) => {
      const wanted = name.trim();
      // An empty search finds nothing. Without that check it would match every name.
      const found = guildsOf(context, player).filter(guild => wanted && guild.name.includes(wanted));
      return { list: found.slice(0, MAX_GUILD_SEND).map(guild => entryFor(context, player, guild)) };
    }),
    serve('area.guildBaseHandler.onGetGuildInfo', (_, { gid }, context) => {
      const guild = findGuild(context, gid) ?? refuse('no such guild', ErrorCodes.guild_is_dissolve);
      return { info: infoOf(context, guild) };
    }),
    serve('area.guildBaseHandler.onCreateGuild', (player, { name }, context) => {
      // Guild, waiting time and name are checked before the price is paid, so a refusal costs
      // nothing.
      needFree(player, context);
      const chosen = checkName(name, player, context);
      const cost: Cost = [CREATE_ITEM, CREATE_NUM];
      const consumeItems = pay(player, cost);
      const guild = openGuild(context, player, {
        name: chosen,
        notice: NOTICE,
        level: 1,
        exp: 0,
        flag1: 0,
        flag2: 0,
        autoapply: 0,
        autoapplyLevel: 0,
        members: [{ id: player.id, pos: hz }],
      });
      // Townsfolk come after 12 seconds and then at growing intervals, 16.8 seconds for the
      // second, eight visits in all. As the guild starts with autoapply 0, they apply and wait for
      // an answer.
      awaitVisitors(context, guild);
      const news = `恭喜${player.info.name}创建了公会“${chosen}”，欢迎大家加入！`;
      sayIn(context, ChannelType.SYSTEM, player, news, undefined, { roll: 1 });
      return { info: infoOf(context, guild), consumeItems };
    }),
    serve('area.guildBaseHandler.onJoinGuild', (player, { gid }, context) => {
      const guild = findGuild(context, gid) ?? refuse('no such guild', ErrorCodes.guild_is_dissolve);
      // findGuild looks by gid alone, so the area needs its own check. Looking at a guild with
      // onGetGuildInfo has no such limit.
      if (guild.serverId !== player.serverId) refuse('a guild of another area');
      return join(player, guild, context);
    }),
    // The first that takes him at once, or else the first with room.
    serve('area.guildBaseHandler.onNewJoinGuild', (player, _, context) => {
      needFree(player, context);
      // These conditions mirror the refusals in join, so that the guild chosen here does not turn
      // him down there.
      const open = guildsOf(context, player).filter(
        guild =>
          !isFull(guild) &&
          guild.autoapplyLevel <= (player.info.level ?? 1) &&
          !applicantsOf(context, guild).includes(player.id),
      );
      const guild = open.find(({ autoapply }) => autoapply === 1) ?? open[0] ?? refuse('no guild for him');
      return join(player, guild, context);
    }),
    serve('area.guildBaseHandler.onGuildRename', (player, { name }, context) => {
      const { guild } = withPower(context, player, GuildPower.name);
      const chosen = checkName(name, player, context);
      // Paid only once the right and the new name have passed, and before the name changes.
      const consumeItems = pay(player, GuildNameChangeConsumption);
      guild.name = chosen;
      tellAll(context, guild);
      return { consumeItems };
    }),
    serve('area.guildBaseHandler.onGuildFlag', (player, { flag1, flag2 }, context) => {
      const { guild } = withPower(context, player, GuildPower.flag);
      // Both id and type must match in the same row, so a flag of type 2 cannot be used as flag1.
      const isFlag = (id: number, type: number) =>
        tables.guildFlagRef.some(row => row.id === id && row.type === type);
      if (!isFlag(flag1, 1) || !isFlag(flag2, 2)) refuse('no such flag');
      Object.assign(guild, { flag1, flag2 });
      tellAll(context, guild);
      return {};
    }),
    serve('area.guildBaseHandler.onGuildNotice', (player, { content }, context) => {
      const { guild } = withPower(context, player, GuildPower.notice);
      // Only the test for emptiness trims. The notice is stored as sent, and its outer spaces
      // count towards the length.
      if (content.trim() === '' || [...content].length > NOTICE_LENGTH) refuse('no fitting notice');
      guild.notice = content;
      tellAll(context, guild);
      return { content };
    }),
    serve('area.guildBaseHandler.onGuildAppiont', (player, { uid, pos }, context) => {
      appoint(player, uid, pos, context);
      return {};
    }),
    serve('area.guildBaseHandler.onGuildTransfer', (player, { uid }, context) => {
      const { guild, member } = asMember(context, player);
      const other = memberOf(guild, uid) ?? refuse('no member');
      // He must be president, and must name somebody else.
      if (member.pos !== hz || other === member) refuse('only the president can do that');
      // The old president falls to cy whatever the other held before, so the two changes together
      // leave one president.
      member.pos = cy;
      other.pos = hz;
      tellAll(context, guild);
      return {};
    }),
    serve('area.guildBaseHandler.onGuildApplySet', (player, _, context, sent) => {
      const { guild } = withPower(context, player, GuildPower.admission);
      // A field that was not sent keeps its present value: sending only autoapplyLevel 30 leaves
      // autoapply as it was.
      const { autoapply = guild.autoapply, autoapplyLevel = guild.autoapplyLevel } = sent;
      // Refuses an autoapply of 2, a level of 110 and a level of 35.
      if (autoapply > 1 || autoapplyLevel > HIGHEST || autoapplyLevel % STEP !== 0) refuse('no such setting');
      Object.assign(guild, { autoapply, autoapplyLevel });
      tellAll(context, guild);
      return {};
    }),
    serve('area.guildBaseHandler.onGuildApply', (player, { uid, opt }, context) => {
      decide(player, uid, opt, context);
      return {};
    }),
    serve('area.guildBaseHandler.onGuildApplyList', (player, _, context) => {
      const { guild } = withPower(context, player, GuildPower.applications);
      return { list: applicantsOf(context, guild).map(id => applicant(context.players.find(id)!)) };
    }),
    serve('area.guildBaseHandler.onKickout', (player, { uid }, context) => {
      const { guild } = below(player, uid, GuildPower.remove, context);
      const other = context.players.find(uid)!;
      part(context, guild, other, GuildFarewell.removed);
      // Uses the context of the removed player, not of the one who removes him.
      leaveGrounds(other, contextOf(other));
      return {};
    }),
    serve('area.guildBaseHandler.onDissolve', (player, _, context) => {
      const { guild, member } = asMember(context, player);
      if (member.pos !== hz) refuse('only the president can do that');
      dissolve(context, guild);
      return {};
    }),
    serve('area.guildBaseHandler.onLeave', (player, _, context) => {
      const { guild, member } = asMember(context, player);
      // A guild keeps its leader this way. The president can leave only after onGuildTransfer, or
      // end the guild with onDissolve.
      if (member.pos === hz) refuse('the president hands it over first');
      // needFree counts the waiting time for the next guild from here.
      player.leftGuildAt = context.now;
      part(context, guild, player, GuildFarewell.left);
      leaveGrounds(player, context);
      return {};
    }),
    serve('area.guildBaseHandler.onEventLog', (player, _, context) => ({
      list: asMember(context, player).guild.events.map(log => JSON.stringify(log)),
    })),
    serve('area.guildBaseHandler.onMemberLog', (player, _, context) => ({
      list: asMember(context, player).guild.comings.map(log => JSON.stringify(log)),
    })),
  ],
} satisfies Feature;

/**
 * Turns what others see of a player into the field names of the application list.
 */
function applicant(player: Player) {
  const { id: uid, name, level: lv, role_type: roleType, head } = showOf(player);
  return {
    uid,
    name,
    lv,
    head,
    headF: frameOf(player),
    roleType,
  };
}
