/*
 * Keeps the guild map's seasons going without a timer: whoever asks for the realm through
 * `realmOf` first brings it up to now. That call picks between the area's own realm and the one
 * shared with its neighbours, settles a season that has ended and puts the next in its place.
 * `finish` settles by mail, from the same place lists that the rankings use. `enter` builds on
 * `realmOf` and lets only those through who can act now.
 */
import { RankRewardType } from '#features/guild-map/kinds';
import { type Season, seasonAt } from '#features/guild-map/timetable';
import { refuse, type World } from '#server/feature';
import { findGuild, type Guild, guildOf, playersIn } from '#server/features/guild/guilds';
import { sendMail } from '#server/people/mail';
import { areasAround, type Place, ranked, timesOf } from '#server/people/rankings';
import type { Player } from '#server/players';
import { shared } from '#server/shared';
import { tables } from '#server/tables';
import { ItemIdStatic } from '#state/public-def/items';
import { goOn } from './course';
import { allianceOf, guildsIn, newRealm, type Realm, rules, takesPart, troopOf } from './realm';

/**
 * With both times 0 a realm counts as ended, and `finish` returns before it ranks or mails
 * anything.
 */
const NEVER: Season = { startDt: 0, endDt: 0, mapId: 1, isOwn: true };

/** Each area has one for its first season; those that meet later share another. */
const realms = shared('guild map', () => newRealm(NEVER, []));
/**
 * Keeps the keys of shared realms apart from plain area ids: areas 3, 4 and 5 share key 10003.
 */
const TOGETHER = 10_000;

export const seasonFor = ({ now, areas }: World, { serverId }: { serverId: number }): Season =>
  seasonAt(now, areas.find(area => area.serverId === serverId)?.openDt ?? now, rules);

/** The map of the season that runs, or of the last one until the next begins; with all that was due until now. */
export function realmOf(world: World, { serverId }: { serverId: number }): Realm {
  const { now } = world;
  const season = seasonFor(world, { serverId });
  const own = realms(world, { serverId });
  const around = areasAround(world, { serverId });
  const common = realms(world, { serverId: TOGETHER + Math.min(...around) });
  // The choice below may fall on the common realm, and then nothing else here would settle the
  // area's own.
  if (!season.isOwn) finish(world, own);
  const isWaiting = now < season.startDt;
  // Between seasons the realm that ended last stays: own until 200 wins over common until 100.
  const realm = season.isOwn || (isWaiting && own.endDt > common.endDt) ? own : common;
  if (!isWaiting && realm.startDt !== season.startDt) {
    // The old season must be settled first, since its scores, troops and merit are overwritten
    // next.
    finish(world, realm);
    const serverIds = season.isOwn ? [serverId] : around;
    // Filled in place, so that later calls to `realms` find the new season in the same object.
    Object.assign(realm, newRealm(season, serverIds));
  }
  if (now < realm.endDt) goOn(world, realm, now);
  else finish(world, realm);
  return realm;
}

/** Of a player who can act there; refuses all others. */
export function enter(
  world: World,
  player: Player,
): { realm: Realm; guild: Guild; troop: ReturnType<typeof troopOf> } {
  const realm = realmOf(world, player);
  const guild = guildOf(world, player);
  if (!guild || !takesPart(guild)) refuse('公会暂时未参与');
  // `realmOf` also returns a season that is over, so the time is checked here; the end itself is
  // already too late.
  if (world.now < realm.startDt || world.now >= realm.endDt) refuse('赛季已结束');
  return { realm, guild, troop: troopOf(realm, player.id, guild.gid, world.now) };
}

// Rankings

export const guildPlaces = (world: World, realm: Realm): Place[] =>
  guildsIn(world, realm)
    .map(({ gid }) => ({ id: gid, value: Math.floor(allianceOf(realm, gid).score) }))
    .filter(({ value }) => value > 0)
    .sort((a, b) => b.value - a.value || a.id - b.id);

/** Score of the keenest of the townsfolk, a day. */
const FOLK_TIMES = 40;
const FOLK_SCORE = 10;

export const playerPlaces = (world: World, realm: Realm): Place[] => {
  // Stops at the end of the season, so the townsfolk gain nothing while the closed map is still
  // shown.
  const passed = Math.min(world.now, realm.endDt) - realm.startDt;
  return ranked(
    world,
    realm.serverIds,
    ({ id }) => Math.floor(realm.troops[id]?.score ?? 0),
    ({ id }) => FOLK_SCORE * timesOf(id, 'guild map', FOLK_TIMES, passed),
  );
};

// The end

const GUILD_MAIL = 1607;
const PLAYER_MAIL = 1608;
const MERIT_MAIL = 1614;

function finish(world: World, realm: Realm): void {
  // Closed realms are skipped, so repeated calls mail nobody twice.
  if (realm.isClosed || !realm.startDt) return;
  // What was due before the end still counts for the places, however late this runs.
  goOn(world, realm, realm.endDt);
  realm.isClosed = true;
  const rewardOf = (kind: number, place: number) =>
    tables.crossGVGRankingRewardRef.find(
      ({ type, mapId, section: [first, last] }) =>
        type === kind && mapId === realm.mapId && first <= place && place <= last,
    )?.reward;
  for (const [i, { id: gid }] of guildPlaces(world, realm).entries()) {
    const guild = findGuild(world, gid);
    const reward = rewardOf(RankRewardType.guild, i + 1);
    // Only members with a troop in this realm are paid.
    for (const player of guild && reward ? playersIn(world, guild) : [])
      if (realm.troops[player.id]) sendMail(player, GUILD_MAIL, [String(i + 1)], reward, realm.endDt);
  }
  for (const [i, { id }] of playerPlaces(world, realm).entries()) {
    // Townsfolk without a troop keep their place in the list but get no mail.
    const player = realm.troops[id] && world.players.find(id);
    const reward = rewardOf(RankRewardType.player, i + 1);
    if (player && reward) sendMail(player, PLAYER_MAIL, [String(i + 1)], reward, realm.endDt);
  }
  // The map on which it could be claimed is closed.
  for (const [id, troop] of Object.entries(realm.troops)) {
    const player = troop.merit > 0 && world.players.find(Number(id));
    if (player) sendMail(player, MERIT_MAIL, [], [[ItemIdStatic.ItemGVGGongxun, troop.merit]], realm.endDt);
    troop.merit = 0;
  }
}
