/*
 * Answers the requests for the map on which guilds fight: looking at it, marching, recovering
 * troops, mines and beasts, the acts of officers, alliances, rankings and reports. Handlers fetch
 * the season's shared realm through `realmOf`, `enter` or `asOfficer` and work on its live
 * records, so an assignment to a troop, a city or an alliance is the change itself. Refusals
 * therefore come before anything is paid or altered. A march is handed to `setOut`, and the
 * `arrival` timer merely asks for the realm again when it ends. Guilds or viewers are told of
 * changes after the records have been altered.
 */
import { GvgObjectType, RankedList, Tactic } from '#features/guild-map/kinds';
import type { MapPlaceRow } from '#features/guild-map/rows';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { findGuild, type Guild, guildOf, leaderOf, memberOf } from '#server/features/guild/guilds';
import { giveAll, pay } from '#server/items';
import { isOpenTo } from '#server/open-functions';
import { areasAround, rankingPage } from '#server/people/rankings';
import { type Player, showOf } from '#server/players';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { Functions } from '#state/public-def/functions';
import { __GuildPosType } from '#state/public-def/guild';
import { ItemIdStatic } from '#state/public-def/items';
import { attackFault, beastAt, befriend, hurtsOf, setOut } from './course';
import {
  type Alliance,
  allianceOf,
  birthOf,
  cityOf,
  guildsIn,
  heldBy,
  isOpen,
  limitsOf,
  militaryOf,
  nameOf,
  placeRow,
  type Realm,
  rules,
  type Troop,
  takesPart,
  troopOf,
} from './realm';
import { enter, guildPlaces, playerPlaces, realmOf, seasonFor } from './seasons';
import {
  allShown,
  cityShown,
  fightShown,
  guildShown,
  marchShown,
  notify,
  tellCity,
  tellGuild,
  troopShown,
  typeOf,
  watchers,
} from './told';

const { BORN, CITY_WALL, MINE, BOSS } = GvgObjectType;

/** Clients have a text of their own for this. */
const NOT_AN_OFFICER = 650;
/** Places in each mine. */
const SLOTS = 6;
/** Seconds until a city is given up. */
const GIVING_UP = 300;
/** Hunters who are shown beside a beast. */
const BEST = 3;
/**
 * Caps the tactic log, the full list of hunters, and a single page of guild rankings or of
 * reports.
 */
const LONGEST = 100;

const {
  crossGVGTechnologyLevelRef: technologyLevels,
  crossGVGTechnologyRef: technologies,
  crossGVGTacticalRef: tactics,
} = tables;

/** Somebody awaits his troop: all that is due happens now. */
const arrival = timer(
  'guild map',
  (world, { serverId }: { serverId: number }) => void realmOf(world, { serverId }),
);

/**
 * Adds the guild's alliance to what `enter` answers. It is the stored record, which `allianceOf`
 * creates at first use, so what handlers assign to it stays. Members of other positions are
 * refused before a handler has changed anything.
 */
function asOfficer(context: Context, player: Player) {
  const entered = enter(context, player);
  const { pos } = memberOf(entered.guild, player.id)!;
  if (pos !== __GuildPosType.hz && pos !== __GuildPosType.fhz)
    refuse('只有会长和副会长可以操作', NOT_AN_OFFICER);
  return { ...entered, alliance: allianceOf(entered.realm, entered.guild.gid) };
}

/** A place of the right kind on the map of this season. */
function placeIn({ mapId }: Realm, id: number, type: number): MapPlaceRow {
  // Rows of all maps are known by id, so the map has to be compared as well as the type. Callers
  // rely on this before `cityOf`, which would otherwise start a holding for a place of another
  // map.
  const row = placeRow(id);
  return row && row.mapId === mapId && row.type === type ? row : refuse('没有这个地点');
}

const recovering = ({ wait, waitEnd }: Troop) => ({ militaryWait: wait, militaryWaitEnd: waitEnd });

/** Refuses targets to which the player cannot go. */
function checkTarget(
  context: Context,
  realm: Realm,
  { gid }: Guild,
  player: Player,
  row: MapPlaceRow,
  pos: number,
): void {
  const { now } = context;
  // Runs before an action point is taken, so a refused target costs nothing. The last two branches
  // have no test of the type: what is neither birthplace, city nor mine is treated as a beast,
  // which must have appeared and still have life.
  if (row.type === BORN) {
    // A guild's birthplace follows from its id by remainder: with 4 such places, guild 10 gets the
    // one at index 2, as does guild 14.
    if (row.id !== birthOf(realm, gid)) refuse('无法前往其他势力出生点，请重新选择');
  } else if (row.type === CITY_WALL) {
    // The guild's own city can be entered without further conditions; any other depends on
    // `attackFault`, whose answer is the text of the refusal.
    const fault = cityOf(realm, row.id).gid === gid ? undefined : attackFault(realm, gid, row, now);
    if (fault) refuse(fault);
  } else if (row.type === MINE) {
    // A mine that has no entry yet counts as empty.
    const miners = realm.mines[row.id] ?? [];
    if (pos < 1 || pos > SLOTS) refuse('没有这个矿位');
    // Looks at all places of the mine, not just the one asked for, so nobody can hold two places
    // in it.
    if (miners.some(({ id }) => id === player.id)) refuse('已在矿厂内');
    // A free place passes, and so does one held by a guild that is neither the player's own nor a
    // friend.
    const holder = miners.find(miner => miner.pos === pos);
    if (holder?.gid === gid) refuse('无法攻击公会成员');
    if (holder && allianceOf(realm, gid).friends.includes(holder.gid)) refuse('无法攻击盟友公会成员');
  } else if (!isOpen(realm, row, now)) refuse('首领尚未出现');
  else if (beastAt(context, realm, row, now).life <= 0) refuse('首领已被击败');
}

/** What the tactic does to the city. Refuses those on which it can't be used. */
function useOnCity(
  realm: Realm,
  { gid }: Guild,
  { id, duration }: (typeof tactics)[number],
  place: MapPlaceRow,
  now: number,
): void {
  const city = cityOf(realm, place.id);
  // The wall is for the guild's own cities, other tactics for foreign ones that `attackFault` lets
  // it attack at this moment.
  const isOwn = city.gid === gid;
  if (id === Tactic.wall && !isOwn) refuse('只能对己方城池使用');
  if (id !== Tactic.wall) {
    const fault = isOwn ? '只能对敌方城池使用' : attackFault(realm, gid, place, now);
    if (fault) refuse(fault);
  }
  // A raid touches the guards; any other tactic moves `protectDt`, and can only lengthen it. At
  // 1000 with a duration of 600, a protection until 1200 becomes 1600, while one until 2000 stays.
  if (id === Tactic.raid) {
    // Refused here, the raid costs neither supplies nor a use, because `tacticsUse` charges after
    // this call.
    if (city.guard === 0) refuse('该城池没有守卫');
    // Rounds down: 7 guards become 3, and a single one becomes 0.
    city.guard = Math.floor(city.guard / 2);
    // A time that is already set is kept, so a further raid doesn't put off the return of the
    // guards. Raids at 10000 and 10600 both leave 11800.
    city.resetDt ||= now + 1800;
  } else city.protectDt = Math.max(city.protectDt, now + duration);
}

/** With another guild of this season. */
function rivalIn(context: Context, realm: Realm, own: number, id: number): Alliance {
  // Membership in the season is checked first because `allianceOf` would create a record for
  // whatever id it is given.
  if (id === own || !guildsIn(context, realm).some(({ gid }) => gid === id)) refuse('没有这个公会');
  return allianceOf(realm, id);
}

/** The best of those who have hurt a beast, and the player's own place. */
function hunters(context: Context, realm: Realm, player: Player, row: MapPlaceRow, most: number) {
  const beast = beastAt(context, realm, row, context.now);
  const all = hurtsOf(beast);
  // The rank is the index in the whole list plus one, so the order in which `hurtsOf` answers
  // decides it.
  const shown = ({ id, hurt }: (typeof all)[number], i: number) => {
    const { name, guildName } = showOf(context.players.find(id)!);
    return { name, guildName, damage: hurt, rank: i + 1 };
  };
  // Searched in the whole list and not in the part that is shown: with `most` at 3, a player at
  // index 41 still gets his own line with rank 42. Whoever hasn't hurt the beast gets none.
  const place = all.findIndex(({ id }) => id === player.id);
  return {
    beast,
    list: all.slice(0, most).map(shown),
    self: place < 0 ? undefined : shown(all[place]!, place),
  };
}

/** The guilds of many areas fight for one map from Friday to Sunday. */
export default {
  /** At the first request of a member, what was due happens. */
  asked(player, context) {
    // Players without a guild, or to whom the map isn't open yet, don't set the realm in motion.
    if (player.guildId && isOpenTo(player, Functions.GUILD_MAP)) realmOf(context, player);
  },
  // Whoever goes without closing the view would otherwise stay among the watchers.
  leave(player) {
    watchers.delete(player);
  },
  needs: Functions.GUILD_MAP,
  otherNeeds: { 'cross.crossGVGHandler.getServerList': null, 'cross.crossGVGHandler.getInfo': null },
  services: [
    serve('cross.crossGVGHandler.getInfo', (player, _, context) => {
      const { startDt, endDt, mapId } = seasonFor(context, player);
      const guild = guildOf(context, player);
      // Reads the stored troop directly instead of through `troopOf`, which would create one for a
      // player who has none.
      const merit = realmOf(context, player).troops[player.id]?.merit ?? 0;
      return {
        startDt,
        endDt,
        mapId,
        isOpen: Number(startDt <= context.now),
        isJoin: Number(!!guild && takesPart(guild)),
        redpoint: Number(merit > 0),
      };
    }),
    // The arena shows it, too.
    serve('cross.crossGVGHandler.getServerList', (player, _, context) => {
      const ids = areasAround(context, player);
      return { list: context.areas.filter(({ serverId }) => ids.includes(serverId)).map(({ name }) => name) };
    }),

    // The map
    serve('cross.crossGVGHandler.openView', (player, _, context) => {
      const realm = realmOf(context, player);
      const guild = guildOf(context, player);
      if (!guild || !takesPart(guild) || !realm.startDt) refuse('公会暂时未参与');
      // Also brings the troop up to date, so recovered troops and action points are in the answer.
      // A player who is new here, or has changed his guild, gets his troop at this point.
      const troop = troopOf(realm, player.id, guild.gid, context.now);
      // Comes after the refusal, so that only those who were let in are watching.
      watchers.add(player);
      return {
        ...troopShown(troop),
        ...recovering(troop),
        gongxun: troop.merit,
        events: realm.marches.map(march => marchShown(context, march)),
        cityList: allShown(context, realm),
        guild: guildShown(realm, guild.gid),
      };
    }),
    serve('cross.crossGVGHandler.closeView', player => {
      watchers.delete(player);
      return {};
    }),
    serve('cross.crossGVGHandler.updateSelf', (player, _, context) => {
      const { troop } = enter(context, player);
      return { ...troopShown(troop), militaryWaitEnd: troop.waitEnd };
    }),
    serve('cross.crossGVGHandler.toCity', (player, { route, pos }, context) => {
      const { realm, guild, troop } = enter(context, player);
      // One march at a time for a player; `cityId` keeps naming the place of departure until he
      // arrives.
      if (realm.marches.some(({ id }) => id === player.id)) refuse('正在移动中');
      const rows = route.map(id => placeRow(id));
      // Each place must be a neighbour of the one before: 5, 8, 9 needs 8 in `near` of 5 and 9 in
      // `near` of 8. An unknown id has no row and fails, and `every` stops there, so the row
      // before is known to exist when it is read.
      const isRoad = rows.every((row, i) => row && (i === 0 || rows[i - 1]!.near.includes(row.id)));
      const isDirect = new Set(route).size === route.length;
      // The empty route is tested by itself since `every` holds for an empty list. The first place
      // must be where the troop stands, or a client could start from anywhere.
      if (route.length === 0 || !isRoad || !isDirect || route[0] !== troop.cityId)
        refuse('无法到达目标地点，请重新选择');
      const target = rows.at(-1)!;
      // A route of one place means staying there. That makes sense for striking a beast or asking
      // for a place in a mine, and is refused for the rest.
      if (route.length === 1 && target.type !== BOSS && target.type !== MINE) refuse('当前已在该地点');
      checkTarget(context, realm, guild, player, target, pos);
      // The way home needs no strength and no action point. Troops recover only at the birthplace,
      // so a troop too weak to attack could otherwise never become strong again.
      if (target.type !== BORN) {
        if (troop.military < rules.minRequiredStrengh)
          refuse(`兵力不足${rules.minRequiredStrengh}，无法出击`);
        if (troop.action < 1) refuse('行动点不足');
        // All refusals of this handler lie above, so the point is spent on a march that then sets
        // out.
        troop.action--;
      }
      // The march gets a copy of the route and shares no array with the request.
      const { endDt } = setOut(
        context,
        realm,
        { id: player.id, gid: guild.gid },
        [...route],
        pos,
        context.now,
      );
      // Wakes the realm when the march ends, even if nobody sends a request then.
      context.after(endDt - context.now, arrival, { serverId: player.serverId });
      return {};
    }),
    serve('cross.crossGVGHandler.getCityInfo', (player, { cityId }, context) => {
      const { realm } = enter(context, player);
      // Has to precede `cityOf`, which takes the row of the place for granted. A city that nobody
      // has touched then shows its full guards and guild 0.
      placeIn(realm, cityId, CITY_WALL);
      const { gid, guard, first, garrison } = cityOf(realm, cityId);
      const { military, protectDt, resetDt, giveupDt } = cityShown(context, realm, cityId);
      return {
        id: cityId,
        guildId: gid,
        guildName: gid ? nameOf(context, gid) : '',
        firstGuild: first,
        garrison: garrison.map(id => militaryOf(realm, id)),
        guard,
        military,
        protectDt,
        resetDt,
        giveupDt,
      };
    }),

    // Troops
    serve('cross.crossGVGHandler.militaryGet', (player, { count }, context) => {
      const { realm, guild, troop } = enter(context, player);
      const { military } = limitsOf(realm, guild.gid);
      // A troop that has just set out still has the birthplace as its `cityId`, so the place alone
      // doesn't prove that it is at home.
      const isMarching = realm.marches.some(({ id }) => id === player.id);
      if (troop.cityId !== birthOf(realm, guild.gid) || isMarching) refuse('只有在出生地才能恢复兵力');
      // The troop has room for one batch, in `wait` and `waitEnd`; a second would overwrite the
      // first.
      if (troop.waitEnd) refuse('正在恢复兵力');
      const cost = count * rules.militaryRecoveryAndConsumption;
      // With a limit of 1000 and 700 troops at hand, 1 to 300 can be asked for. The limit depends
      // on the guild's technologies.
      if (count < 1 || count > military - troop.military) refuse('兵力已满，无需恢复');
      if (cost > troop.source) refuse('资源不足，无法恢复兵力');
      // Supplies are paid at once, but the troops stay in `wait` until `recovered` finds that
      // `waitEnd` has passed. At 3 seconds a troop, 100 of them take 300 seconds.
      troop.source -= cost;
      troop.wait = count;
      troop.waitEnd = context.now + count * rules.militaryRecoveryTime;
      return { military: troop.military, source: Math.floor(troop.source), ...recovering(troop) };
    }),
    serve('cross.crossGVGHandler.militaryGetFinish', (player, _, context) => {
      const { realm, guild, troop } = enter(context, player);
      if (!troop.waitEnd) refuse('没有正在恢复的兵力');
      const [itemId, each] = rules.quicklyRestoreConsumption;
      // The price goes by the whole batch, in minutes begun: 90 troops at 2 seconds make 180
      // seconds and 3 minutes, 91 make 182 seconds and 4 minutes.
      const minutes = Math.ceil((troop.wait * rules.militaryRecoveryTime) / 60);
      // Paid before the recovery is touched, so that a payment that is refused leaves it running
      // as it was.
      const consumeItems = pay(player, [itemId, minutes * each]);
      // Ends the wait now rather than clearing it: `troopOf` below then finds it due, adds the
      // troops up to the limit and resets both fields. With 0 here, `recovered` would see nothing
      // to add.
      troop.waitEnd = context.now;
      return { military: troopOf(realm, player.id, guild.gid, context.now).military, consumeItems };
    }),
    serve('cross.crossGVGHandler.getGongxun', (player, _, context) => {
      const troop = realmOf(context, player).troops[player.id];
      if (!troop?.merit) return {};
      const { merit } = troop;
      // Set to 0 before the reward is given, so a second claim finds nothing and gets the empty
      // answer.
      troop.merit = 0;
      return { rewards: giveAll(player, [[ItemIdStatic.ItemGVGGongxun, merit]]) };
    }),

    // Mines and beasts
    serve('cross.crossGVGHandler.getMineInfo', (player, { cityId }, context) => {
      const { realm } = enter(context, player);
      placeIn(realm, cityId, MINE);
      return {
        list: (realm.mines[cityId] ?? []).map(({ id, gid, pos, dug }) => ({
          pos,
          guildId: gid,
          currEff: Math.floor(dug),
          showInfo: showOf(context.players.find(id)!),
        })),
      };
    }),
    serve('cross.crossGVGHandler.getCityHurtRank', (player, { cityId }, context) => {
      const { realm } = enter(context, player);
      const { beast, list, self } = hunters(context, realm, player, placeIn(realm, cityId, BOSS), BEST);
      return { list, self, life: beast.life, lifeMax: beast.lifeMax };
    }),
    serve('cross.crossGVGHandler.getHurtRankAll', (player, { cityId }, context) => {
      const { realm } = enter(context, player);
      const { list, self } = hunters(context, realm, player, placeIn(realm, cityId, BOSS), LONGEST);
      return { list, self };
    }),

    // Officers
    serve('cross.crossGVGHandler.setGuildTarget', (player, { cityId, isCancel }, context) => {
      const { realm, guild, alliance } = asOfficer(context, player);
      placeIn(realm, cityId, CITY_WALL);
      // The city is taken out first, so naming a target again doesn't count against the limit but
      // moves it to the end. With a limit of 3, 4, 7, 9 becomes 4, 9, 7. Cancelling is possible at
      // the limit, too.
      const others = alliance.targets.filter(id => id !== cityId);
      if (!isCancel && others.length >= rules.AssemblyLimit) refuse('集结目标已达上限');
      alliance.targets = isCancel ? others : [...others, cityId];
      tellGuild(context, realm, guild.gid);
      return {};
    }),
    serve('cross.crossGVGHandler.giveupCity', (player, { cityId }, context) => {
      const { realm, guild } = asOfficer(context, player);
      placeIn(realm, cityId, CITY_WALL);
      const city = cityOf(realm, cityId);
      if (city.gid !== guild.gid) refuse('不是我方城池');
      if (city.giveupDt) refuse('正在放弃');
      // The guild still holds the city for now. Any value but 0 also marks that giving up has
      // begun, which the check above uses.
      city.giveupDt = context.now + GIVING_UP;
      tellCity(context, realm, cityId);
      return {};
    }),
    serve('cross.crossGVGHandler.technologyUp', (player, { id }, context) => {
      const { realm, guild, alliance } = asOfficer(context, player);
      const row =
        technologies.find(each => each.id === id && each.mapId === realm.mapId) ?? refuse('没有这个科技');
      // A pair names a technology and the level it must have; -1 stands for no condition.
      const reached = ([other, level]: number[]) =>
        other === -1 || (alliance.technologys[other!] ?? 0) >= level!;
      // One fulfilled pair of `fatherNode` is enough, while `fatherNodeAlso` must be fulfilled
      // entirely. An empty `fatherNodeAlso` passes, an empty `fatherNode` doesn't, so a technology
      // without forerunners needs a pair with -1 there.
      if (!row.fatherNode.some(reached) || !row.fatherNodeAlso.every(reached)) refuse('科技尚未解锁');
      const lv = (alliance.technologys[id] ?? 0) + 1;
      // No row for the next level means that the highest is reached: from level 2 a row with `lv`
      // 3 is sought.
      const next =
        technologyLevels.find(each => each.talentTd === id && each.lv === lv) ?? refuse('科技已满级');
      if (next.consume > alliance.source) refuse('公会物资不足，无法升级');
      alliance.source -= next.consume;
      alliance.technologys = { ...alliance.technologys, [id]: lv };
      tellGuild(context, realm, guild.gid);
      return {};
    }),
    serve('cross.crossGVGHandler.tacticsUse', (player, { id, cityId }, context) => {
      const { realm, guild, alliance } = asOfficer(context, player);
      const { now } = context;
      const row =
        tactics.find(each => each.id === id && each.mapId === realm.mapId) ?? refuse('没有这个战术');
      // Uses are counted for each alliance of this realm. With `useTime` 2, those at counts 0 and
      // 1 pass and the third is refused.
      if ((alliance.used[id] ?? 0) >= row.useTime) refuse('战术使用次数已用完');
      if (row.consume! > alliance.source) refuse('公会物资不足');
      // This call both refuses and changes the city. It therefore stands after the other checks
      // and before the charge, so neither a city is changed for nothing nor supplies lost on a
      // refusal.
      if (row.needsCity) useOnCity(realm, guild, row, placeIn(realm, cityId, CITY_WALL), now);
      alliance.source -= row.consume!;
      alliance.used = { ...alliance.used, [id]: (alliance.used[id] ?? 0) + 1 };
      // For a tactic that needs no city, the id from the request is ignored and 0 is recorded.
      const target = row.needsCity ? cityId : 0;
      // Here `dt` is when the effect ends, and `tacticIn` finds the use as long as that lies
      // ahead. In the log below, `dt` is the moment of use.
      alliance.tactics = [...alliance.tactics, { id, dt: now + row.duration, cityId: target }];
      // New entries go in front, so the cut drops the oldest.
      realm.tacticLog = [{ id, dt: now, cityId: target, guild: guild.name }, ...realm.tacticLog].slice(
        0,
        LONGEST,
      );
      if (row.needsCity) tellCity(context, realm, cityId);
      tellGuild(context, realm, guild.gid);
      return {};
    }),
    serve('cross.crossGVGHandler.tacticsRecords', (player, _, context) => ({
      list: enter(context, player).realm.tacticLog,
    })),

    // Alliances
    serve('cross.crossGVGHandler.getGuildList', (player, _, context) => {
      const { realm, guild } = enter(context, player);
      // Guilds that have done nothing yet are listed as well, since `allianceOf` starts a record
      // for them with score 0. The order follows the rounded scores.
      return {
        list: guildsIn(context, realm)
          .filter(({ gid }) => gid !== guild.gid)
          .map(({ gid, name, flag1, flag2, serverId }) => ({
            guildId: gid,
            name,
            guildFlag1: flag1,
            guildFlag2: flag2,
            serverName: context.areas.find(area => area.serverId === serverId)?.name,
            score: Math.floor(allianceOf(realm, gid).score),
            cities: heldBy(realm, gid).length,
          }))
          .sort((a, b) => b.score - a.score),
      };
    }),
    serve('cross.crossGVGHandler.friendApply', (player, { id }, context) => {
      const { realm, guild, alliance } = asOfficer(context, player);
      const other = rivalIn(context, realm, guild.gid, id);
      // `applies` holds the guilds that have asked its owner. A request made by this guild is
      // therefore found in the other's list, and one made to it in its own.
      if (alliance.friends.includes(id)) refuse('已经是同盟');
      // Whoever is asked accepts by asking in turn.
      if (alliance.applies.includes(id)) befriend(context, realm, guild.gid, id, context.now);
      else if (other.applies.includes(guild.gid)) refuse('已经申请过了');
      else {
        // Only the guild that was asked changes, so it is the one that is told.
        other.applies = [...other.applies, guild.gid];
        notify(context, id, context.now, 1609, guild.name);
        tellGuild(context, realm, id);
      }
      return {};
    }),
    serve('cross.crossGVGHandler.friendReject', (player, { id }, context) => {
      const { realm, guild, alliance } = asOfficer(context, player);
      if (!alliance.applies.includes(id)) refuse('对方没有申请');
      // With the entry gone, the guild that was turned down can apply again.
      alliance.applies = alliance.applies.filter(each => each !== id);
      tellGuild(context, realm, guild.gid);
      return {};
    }),
    serve('cross.crossGVGHandler.friendCancel', (player, { id }, context) => {
      const { realm, guild, alliance } = asOfficer(context, player);
      if (!alliance.friends.includes(id)) refuse('不是同盟');
      const other = rivalIn(context, realm, guild.gid, id);
      // Friendship is recorded on both sides and must end on both. If one entry stayed, members of
      // that guild would still be refused the other's places in mines.
      alliance.friends = alliance.friends.filter(each => each !== id);
      other.friends = other.friends.filter(each => each !== guild.gid);
      for (const gid of [guild.gid, id]) tellGuild(context, realm, gid);
      return {};
    }),

    // Rankings and reports
    serve('cross.crossGVGHandler.getToplist', (player, { type, startPos, endPos }, context) => {
      const realm = realmOf(context, player);
      // Any type other than the guilds' list gets the ranking of players.
      if (type !== RankedList.guilds)
        return rankingPage(context, playerPlaces(context, realm), player, { startPos, endPos });
      const places = guildPlaces(context, realm);
      // `endPos` is included: 0 to 9 gives ten rows, and 0 to 500 is cut to 100.
      const page = places.slice(startPos, Math.min(endPos + 1, startPos + LONGEST));
      // Sought among all places and not just on this page; a guild that isn't ranked gets 0, from
      // -1 plus one.
      return {
        selfRank: places.findIndex(({ id }) => id === player.guildId) + 1,
        totalLen: places.length,
        list: page.map(({ id, value }) => {
          const guild = findGuild(context, id)!;
          // The leader's looks come first, so that the guild's own fields below win where both
          // have the same key, such as `guildName`.
          return {
            ...showOf(context.players.find(leaderOf(guild).id)!),
            guildId: id,
            guildName: guild.name,
            guildFlag1: guild.flag1,
            guildFlag2: guild.flag2,
            value,
            serverName: context.areas.find(({ serverId }) => serverId === guild.serverId)?.name,
          };
        }),
      };
    }),
    serve('cross.crossGVGHandler.getRecord', (player, { type, startPos, endPos }, context) => {
      const { realm } = enter(context, player);
      // A type of 0 or none keeps all clashes of the player. The type is judged from his side, so
      // it depends on who asks.
      const own = realm.clashes.filter(
        clash => clash.ids.includes(player.id) && (!type || typeOf(clash, player) === type),
      );
      const page = own.slice(startPos, Math.min(endPos + 1, startPos + LONGEST));
      // `totalLen` counts what passed the filter, not the page, so that clients can tell how much
      // more there is.
      return { list: page.map(clash => fightShown(context, clash, player)), totalLen: own.length };
    }),
  ],
} satisfies Feature;
