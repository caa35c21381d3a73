/*
 * Runs the daily expedition: damage to a boss gives points, and fights between players move a
 * share of them from loser to winner. A player's best damage, the opponents he has fought and his
 * records lie in his campaign, while gains and losses from fights lie in one table for the world.
 * Most requests first catch up on the robbers who came since, so that scores, targets and records
 * are current when they are read. A timer pays everybody by mail when the last window of the day
 * closes and then sets itself for the next end.
 */
import type { RankEntry } from '#messages/records/player-show';
import { uint64ToNumber } from '#messages/uint64';
import { mostDamage } from '#server/copies/damage';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { areaOfGuild, asMember, guildOf } from '#server/features/guild/guilds';
import { beats, fight, fighterOf } from '#server/fight-records';
import type { Cost } from '#server/items';
import { sendMail } from '#server/people/mail';
import { meanwhile } from '#server/people/meanwhile';
import { areasAround, rankIn, rankingPage } from '#server/people/rankings';
import { findResident, residentsOf } from '#server/people/residents';
import { fightingStrengthOf } from '#server/people/strength';
import { type Player, showOf } from '#server/players';
import type { Random } from '#server/random';
import { everywhere, shared } from '#server/shared';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { dayNumber } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import {
  campaignOf,
  changesOf,
  type GuildPlace,
  guildsRanked,
  isWithin,
  playersRanked,
  pointsFor,
  type Snatch,
  scoreById,
  scoreOf,
  scoreOfResident,
  windowsOn,
} from './scores';

const { RobTimes, ExpeditionFightTime } = tables.guildParameterRef;
const bosses = tables.guildConquersMonsterRef!;

/** A winner takes this share of the other's score. */
const SHARE = 0.1;
/**
 * The newest records are kept and older ones fall off the end.
 */
const RECORDS = 20;

/** Others attack him so often a day; most of that is at hours without fights. */
const ATTACKS = 12;

/** Those who come for his score are about as strong as he is. */
const NEAR = [0.4, 1.3] as const;
/** He finds those whose strength is closest to his. */
const TARGETS = 10;

const GUILDS = 3;
/** Of `mailRef`. */
const MAIL = 1010;

const textOf = (value: number): RankEntry => ({ valueStr: String(value) });

// Score that changes hands

function take(world: World, winner: number, loser: number): number {
  const by = changesOf(world);
  const score = Math.min(Math.ceil(scoreById(world, loser) * SHARE), scoreById(world, loser) - 1);
  by[winner] = (by[winner] ?? 0) + score;
  by[loser] = (by[loser] ?? 0) - score;
  return score;
}

/** In the records of a player, if the other is one. */
function note(world: World, player: Player, other: Player, type: number, score: number, time: number): void {
  const { records } = campaignOf(player, world);
  const { name, guildName, serverId } = showOf(other);
  const serverName = world.areas.find(area => area.serverId === serverId)?.name;
  const record: Snatch = { type, serverName, name, gname: guildName, score, time };
  records.unshift(record);
  records.splice(RECORDS);
}

/**
 * Both limits count as near: for a strength of 1000, that is 400 to 1300.
 */
const isNear = (score: number, own: number): boolean => score >= own * NEAR[0] && score <= own * NEAR[1];

/** Somebody of about his strength comes for his score. */
function attack(player: Player, context: Context, at: number, luck: Random): void {
  const own = context.totals(player).fightScore;
  // The window is checked for the moment of the attack and not for the present, since that moment
  // may be long past. A score of 1 is left alone, because nothing could be taken from it.
  if (!isWithin({ ...context, now: at }, 'players') || scoreOf(player, context) <= 1) return;
  // Robbers are residents of the areas around who are near in strength and have a score
  // themselves.
  const others = areasAround(context, player)
    .flatMap(serverId => residentsOf(context, serverId))
    .filter(other => isNear(other.fightScore, own) && scoreOfResident(context, other) > 0);
  const other = luck.pick(others);
  // Nobody may be near enough, and then nothing happens. If he holds out against the robber, no
  // score moves and no record is written.
  if (!other || !beats(fightingStrengthOf(context, other.id), fightingStrengthOf(context, player.id), luck))
    return;
  const score = take(context, other.id, player.id);
  note(context, player, context.players.find(other.id)!, 2, score, at);
}

/** What has happened to him meanwhile. */
function visit(player: Player, context: Context): void {
  asMember(context, player);
  // The name holds his id, which keeps his robbers apart from those of other players.
  const name = `robbers ${player.id}`;
  meanwhile(context, campaignOf(player, context), name, ATTACKS, (at, luck) =>
    attack(player, context, at, luck),
  );
}

/**
 * The opponents he may fight now. The same list serves for display and for checking a request, so
 * both follow one rule.
 */
function targetsOf(player: Player, context: Context) {
  const own = context.totals(player).fightScore;
  const { fought } = campaignOf(player, context);
  const { members } = asMember(context, player).guild;
  // Residents carry their strength with them; for real players it is worked out from their totals.
  const strengthOf = (id: number) =>
    findResident(context, id)?.fightScore ?? context.totals(context.players.find(id)!).fightScore;
  return playersRanked(context, player)
    .filter(({ id }) => !fought.includes(id) && !members.some(member => member.id === id))
    .map(place => ({ place, distance: Math.abs(Math.log(strengthOf(place.id) / own)) }))
    .sort((a, b) => a.distance - b.distance)
    .slice(0, TARGETS)
    .map(({ place }) => place);
}

function snatch(player: Player, uid: number, context: Context) {
  const campaign = campaignOf(player, context);
  if (!isWithin(context, 'players')) refuse('players are at peace');
  if (campaign.fought.length >= RobTimes) refuse('has fought enough');
  // The uid comes from the client, so it has to be among his present targets. This has to come
  // before the uid is added to those fought, which would take it off the list.
  if (!targetsOf(player, context).some(({ id }) => id === uid)) refuse('cannot be fought');
  const [own, other] = [player.id, uid].map(id => fighterOf(id, context)!);
  const record = fight([own!], [other!], context.random);
  // Counted before the result is looked at, so a lost fight uses up an attempt too.
  campaign.fought.push(uid);
  // Side 0 is the player, who is passed first to the fight. If he loses, no score moves.
  if (record.winSide === 0) {
    const score = take(context, player.id, uid);
    const rival = context.players.find(uid)!;
    note(context, player, rival, 1, score, context.now);
    // Residents keep no records. A real player who was robbed gets one of type 2.
    if (!findResident(context, uid)) note(context, rival, player, 2, score, context.now);
  }
  return { record, score: scoreOf(player, context), count: campaign.fought.length };
}

// The boss

function report(player: Player, hurt: number, context: Context) {
  if (!isWithin(context, 'boss')) refuse('no boss is there');
  // The client reports its own damage, so it is held against the most that he could deal in the
  // time of the fight.
  if (hurt < 1 || hurt > mostDamage(player, ExpeditionFightTime)) refuse(`nobody deals ${hurt}`);
  const campaign = campaignOf(player, context);
  // Read before the best damage is raised; otherwise the gain would be counted twice in the
  // answer.
  const before = scoreOf(player, context);
  // Just the improvement on his best fight counts: after 10,000 damage, a fight with 6,400 adds 0
  // and leaves the best as it is.
  const addScore = Math.max(0, pointsFor(hurt) - pointsFor(campaign.maxHurt));
  campaign.maxHurt = Math.max(campaign.maxHurt, hurt);
  return { score: before + addScore, maxHurt: campaign.maxHurt, hurt, addScore };
}

// Rankings

function guildPage(player: Player, startPos: number, endPos: number, context: Context) {
  const places = guildsRanked(context, player);
  const entryOf = ({ guild, value }: GuildPlace): RankEntry => {
    const serverId = areaOfGuild(guild.gid);
    return {
      id: guild.gid,
      guildName: guild.name,
      guildFlag1: guild.flag1,
      guildFlag2: guild.flag2,
      serverId,
      serverName: context.areas.find(area => area.serverId === serverId)?.name,
      ...textOf(value),
    };
  };
  // Without a place this is -1, which gives no info of his own and rank 0.
  const own = places.findIndex(({ guild }) => guild.gid === player.guildId);
  return {
    list: places.slice(startPos, endPos + 1).map(entryOf),
    selfInfo: places[own] && entryOf(places[own]),
    selfRank: own + 1,
    totalLen: places.length,
  };
}

/**
 * Both ends of a section belong to it. A rank that no row covers brings no prize.
 */
const prizeFor = (type: number, rank: number): Cost[] =>
  tables.guildRankingRewardRef!.find(
    row => row.type === type && row.section[0] <= rank && rank <= row.section[1],
  )?.reward ?? [];

const ended = timer('the expedition of a day ends', (world: World) => {
  for (const player of world.players.list) {
    // Who has no score gets no mail.
    if (scoreOf(player, world) <= 0) continue;
    const rank = rankIn(playersRanked(world, player), player);
    const guild = guildOf(world, player);
    // 0 if he has no guild or it is not ranked; the mail then shows a dash.
    const guildRank = guildsRanked(world, player).findIndex(place => place.guild === guild) + 1;
    sendMail(
      player,
      MAIL,
      [String(rank), guildRank ? String(guildRank) : '-'],
      [...prizeFor(1, rank), ...prizeFor(2, guildRank)],
    );
  }
  // The timer runs once for each time it is set, so the next end has to be set here or no further
  // day would be paid.
  awaitEnd(world);
});

function awaitEnd(world: World): void {
  const endOf = (day: number) => Math.max(...windowsOn(day).map(({ endTime }) => endTime));
  const today = dayNumber(world.now);
  // The comparison is strict: when the timer fires exactly at the end, the next one is that of
  // tomorrow and not the same moment again.
  const end = world.now < endOf(today) ? endOf(today) : endOf(today + 1);
  world.after(end - world.now, ended, {});
}

/**
 * Sets the first timer when the shared entry is made. There is nothing to store, so its state
 * stays empty.
 */
const clock = shared('end of the expedition', world => {
  awaitEnd(world);
  return {};
});

/** Each day a boss comes; the guilds of many areas fight it, and each other for the score. */
export default {
  needs: Functions.GUILD_EXPEDITION,
  services: [
    serve('area.guildTaoFaHandler.onTaoFaInfo', (player, _, context) => {
      // Asked for its effect alone: it makes sure that the end of the day is being waited for,
      // once for all areas.
      clock(context, everywhere);
      visit(player, context);
      // The day picks the boss, and the list starts over when it is through: with 3 bosses, day 7
      // brings the one at index 1.
      const day = dayNumber(context.now);
      return {
        list: windowsOn(day),
        bossID: bosses[day % bosses.length]!.id,
        score: scoreOf(player, context),
        count: campaignOf(player, context).fought.length,
      };
    }),
    serve('area.guildTaoFaHandler.onTaoFaRecord', (player, _, context) => {
      visit(player, context);
      // The client expects each record as a JSON text of its own.
      return { list: campaignOf(player, context).records.map(record => JSON.stringify(record)) };
    }),
    serve('area.guildTaoFaHandler.onBossFight', (player, { hurt }, context) => {
      asMember(context, player);
      return report(player, uint64ToNumber(hurt), context);
    }),
    serve('area.guildTaoFaHandler.onPlayerFight', (player, { uid }, context) => {
      visit(player, context);
      return snatch(player, uid, context);
    }),
    serve('cross.crossGuildTaoFaHandler.onTargetList', (player, _, context) => {
      visit(player, context);
      const places = targetsOf(player, context);
      // The list has been cut and sorted by closeness already, so this turns it into entries and
      // keeps just the list of the page.
      return { list: rankingPage(context, places, player, { startPos: 0, endPos: TARGETS }, textOf).list };
    }),
    serve('cross.crossGuildTaoFaHandler.onRankGet', (player, { type, startPos, endPos }, context) => {
      visit(player, context);
      // Any other type gets the ranking of players.
      if (type === GUILDS) return guildPage(player, startPos, endPos, context);
      return rankingPage(context, playersRanked(context, player), player, { startPos, endPos }, textOf);
    }),
  ],
} satisfies Feature;
