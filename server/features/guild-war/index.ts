/*
 * Answers the client's requests about the weekly war between guilds and hooks that war into the
 * server. The handlers are thin: they find out who asks, check the phase where it matters, then
 * read or change the guild's camp and leave the rest to the neighbouring modules. No timer moves
 * the war here: `asked` calls `warOf`, which makes up the timetable steps that have come due. The
 * camp is shared by the guild and changed in place, so the handlers that change it here refuse
 * first and change after.
 */
import { GuildWarStateEnum } from '#features/guild-war/kinds';
import { uint64ToNumber } from '#messages/uint64';
import { type Feature, refuse, serve } from '#server/feature';
import { memberOf } from '#server/features/guild/guilds';
import { pay } from '#server/items';
import { isOpenTo, needOpen } from '#server/open-functions';
import { Functions } from '#state/public-def/functions';
import { __GuildPosType } from '#state/public-def/guild';
import { ToplistType } from '#state/public-def/ranks';
import { placementOf, placementsOf } from './artifacts';
import { bossInfo, enterBoss, hurtOfResident, hurtSum, hurtsOf, reportHurt } from './boss';
import { build, neededFor } from './building';
import { campOf, roundNow } from './camp';
import { enter, guildIn, indexOf, needPhase } from './entry';
import { MATERIAL, takeBack } from './material';
import {
  allocation,
  dayResult,
  detail,
  entriesOf,
  guildAt,
  HIDDEN,
  linesOf,
  membersOn,
  progress,
  records,
  season,
} from './told';
import { opponentOf, warOf } from './war';
import { ranking } from './weeks';

const { Sign, Adjust, Combat, Settlement, End } = GuildWarStateEnum;

/** Places of the ranking that are sent. */
const LISTED = 100;

/** Each week the guilds of many areas fight each other on three roads. */
export default {
  // Both hooks may run in the same week without harm: `takeBack` notes the week, so a second call
  // finds it equal and takes nothing.
  begin: (player, { now }) => takeBack(player, now),
  newDay: (player, { now }) => takeBack(player, now),
  /** At the first request of a member, what was due happens. */
  asked(player, context) {
    // Called for its effect, the result is dropped: `warOf` runs the draws, fights and counts that
    // are due, so mail and chat from them are there before the request is answered.
    if (player.guildId && isOpenTo(player, Functions.GUILD_WAR)) warOf(context, player);
  },
  ranks: {
    [ToplistType.guildWarBoss]: {
      // Who has no boss record yet counts as 0.
      ofPlayer: ({ warBoss }) => warBoss?.maxHurt ?? 0,
      ofResident: hurtOfResident,
    },
  },
  needs: Functions.GUILD_WAR,
  services: [
    serve('area.guildWarHandler.onGuildWarDetail', (player, _, context) => detail(player, context)),
    serve('cross.crossGuildWarHandler.onAllocationInfo', (player, _, context) => allocation(player, context)),

    // Roads
    serve('cross.crossGuildWarHandler.onSideRoadInfo', (player, { guildId, road }, context) => {
      const { guild, isOwn } = guildIn(player, guildId, context);
      const ids = linesOf(context, guild)[indexOf(road)]!;
      // The cut is made here and not by the client. Of five who stand on a foreign road the last
      // two are sent, of three or fewer nobody.
      return membersOn(road, isOwn ? ids : ids.slice(HIDDEN), context);
    }),
    serve('cross.crossGuildWarHandler.onJoinSideRoad', (player, { road }, context) => {
      const { camp } = enter(player, context);
      needPhase(context, Sign, Adjust);
      const ids = camp.roads[indexOf(road)]!;
      if (ids.includes(player.id)) refuse('stands there already');
      // Leaving comes before joining, so a player stands on one road at most. With roads [[7],
      // [8], []], player 7 joining the second gives [[], [8, 7], []].
      camp.roads = camp.roads.map(each => each.filter(id => id !== player.id)) as typeof camp.roads;
      // `map` and `filter` have made new arrays, so `ids` from above is stale by now; the road
      // must be read from the camp again.
      camp.roads[indexOf(road)]!.push(player.id);
      return membersOn(road, camp.roads[indexOf(road)]!, context);
    }),
    serve('cross.crossGuildWarHandler.onAllocationSideRoad', (player, { road, list }, context) => {
      const { camp, member } = enter(player, context);
      needPhase(context, Sign, Adjust);
      if (member.pos !== __GuildPosType.hz) refuse('only the president can do that');
      const ids = camp.roads[indexOf(road)]!;
      // The list must be a reordering of those who stand there. Equal sizes alone don't prove it,
      // and neither does the search below: for [4, 5, 6] the list [4, 5, 5] has the right length,
      // but its set has just two entries. Somebody who joined or left meanwhile makes it fail too.
      const isSame = new Set(list).size === ids.length && list.length === ids.length;
      if (!isSame || !ids.every(id => list.includes(id))) refuse('not those who stand there');
      // The order is what is being set. Until the fight it also decides whom other guilds can't
      // see, as the first `HIDDEN` of a road are left out for them.
      camp.roads[indexOf(road)] = [...list];
      return {};
    }),

    // Artifacts
    serve('cross.crossGuildWarHandler.onGetGodEquip', (player, { guildId }, context) => ({
      godList: placementsOf(context, guildIn(player, guildId, context).guild),
    })),
    serve('cross.crossGuildWarHandler.onGodEquipPlace', (player, { road }, context) => {
      const { camp } = enter(player, context);
      needOpen(player, Functions.ARTIFACTS_IN_WAR);
      needPhase(context, Adjust);
      indexOf(road);
      // Read after the phase check, as the `!` takes for granted that a round is running.
      const { match } = roundNow(context)!;
      // Just a placement on the same road since this round's `match` is refused. One from an
      // earlier round may be renewed, which gives it a new time, and a move to another road is
      // possible at once.
      if (camp.placed.some(each => each.uid === player.id && each.road === road && each.time >= match))
        refuse('stands there already');
      const time = context.now;
      // It leaves the road where it has stood.
      camp.placed = [...camp.placed.filter(({ uid }) => uid !== player.id), { uid: player.id, road, time }];
      return { info: placementOf(player, road, time) };
    }),

    // The building
    serve('cross.crossGuildWarHandler.onBuildInfo', (player, { guildId }, context) => {
      // Works for a foreign guild too, so opponents can look up how far the building is.
      const { building } = campOf(context, guildIn(player, guildId, context).guild);
      return { level: building.level, exp: building.exp };
    }),
    serve('cross.crossGuildWarHandler.onBuildCost', (player, { costNum }, context) => {
      const { building } = enter(player, context).camp;
      const needed = neededFor(building);
      // Checked before the amount is capped, since at the highest level the cap would be 0 or
      // less.
      if (needed <= 0) refuse('the highest level');
      if (costNum < 1) refuse('nothing is given');
      // Others may have given some meanwhile.
      const num = Math.min(costNum, needed);
      // With 50 offered and 30 needed, 30 are paid. Payment stands before `build`, so that a
      // payment that throws leaves the building as it was.
      const consumeItems = pay(player, [MATERIAL, num]);
      build(building, player.id, player.info.name ?? '', num);
      return { level: building.level, exp: building.exp, consumeItems };
    }),
    serve('cross.crossGuildWarHandler.onBuildRecord', (player, _, context) => ({
      list: enter(player, context).camp.building.records,
    })),
    serve('cross.crossGuildWarHandler.onBuildRank', (player, _, context) => {
      const { guild, camp } = enter(player, context);
      // Gifts stay noted under the giver's id after he has left the guild, hence the filter by
      // membership. Object keys are strings and must become numbers before the lookup.
      const given = Object.entries(camp.building.given)
        .map(([id, value]) => ({ id: Number(id), value }))
        .filter(({ id }) => memberOf(guild, id))
        .sort((a, b) => b.value - a.value);
      return { list: entriesOf(context, given) };
    }),

    // The fight
    serve('cross.crossGuildWarHandler.onGetFightInfo', (player, _, context) => {
      needPhase(context, Combat, Settlement, End);
      return progress(player, context);
    }),
    serve('cross.crossGuildWarHandler.onGetFightRecord', (player, { road }, context) =>
      records(player, road, context),
    ),
    serve('cross.crossGuildWarHandler.onGetGuildWarResult', (player, { day }, context) =>
      dayResult(player, day, context),
    ),

    // The boss
    serve('area.guildWarHandler.onBossInfo', (player, _, context) => {
      // The result isn't needed, but what `enter` refuses must end the request before the boss is
      // touched.
      enter(player, context);
      return bossInfo(player, context);
    }),
    serve('area.guildWarHandler.onBossFight', (player, _, context) => {
      enter(player, context);
      return enterBoss(player, context);
    }),
    serve('area.guildWarHandler.onWarBossFight', (player, { hurt }, context) => {
      enter(player, context);
      return reportHurt(player, uint64ToNumber(hurt), context);
    }),
    serve('area.guildWarHandler.onHurtRank', (player, _, context) => ({
      list: entriesOf(context, hurtsOf(context, enter(player, context).guild)),
    })),
    serve('cross.crossGuildWarHandler.onHurtInfo', (player, _, context) => {
      const { guild, war } = enter(player, context);
      const other = opponentOf(context, war, guild);
      // On a day without an opponent the right side shows 0.
      return { l_hurt: hurtSum(context, guild), r_hurt: other ? hurtSum(context, other) : 0 };
    }),

    // Rankings
    serve('area.guildWarHandler.onScoreRank', (player, _, context) => {
      const { scores } = enter(player, context).camp;
      const places = Object.entries(scores)
        .map(([id, value]) => ({ id: Number(id), value }))
        .sort((a, b) => b.value - a.value);
      // `score` stays undefined for a member who hasn't earned any yet.
      return { list: entriesOf(context, places), score: scores[player.id] };
    }),
    serve('cross.crossGuildWarHandler.onRankList', (player, _, context) => {
      const { guild, war } = enter(player, context);
      const places = ranking(war);
      // Looked up in the full ranking, before the cut to `LISTED`: a guild at index 120 gets rank
      // 121 although it isn't in the list. A guild without a score gives -1, which becomes rank 0
      // with an undefined score.
      const own = places.findIndex(({ gid }) => gid === guild.gid);
      const list = places.slice(0, LISTED).map((place, i) => guildAt(context, place, i + 1));
      return { list, myRank: own + 1, score: places[own]?.score };
    }),
    serve('cross.crossGuildWarHandler.onGetGuildWarResultRecord', (player, _, context) =>
      season(player, context),
    ),
  ],
} satisfies Feature;
