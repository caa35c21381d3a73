/*
 * Serves all that players do with practising halos: starting and ending a practice, visiting
 * rooms, robbing, and decorating their own room. A practice starts in `begin`, which checks the
 * halo and the point before it enters the room, and ends in `collect`, which settles the yield and
 * hands it out; between the two it can be looked at or attacked. What belongs to one player lies
 * in `player.practice`, which the `begin` hook has to fill before a handler reads it. The other
 * hooks tie the rooms to attributes, calls for help and fights shown in the chat.
 */
import { SysHalo } from '#features/halos/sys-halo';
import { ownsLook } from '#features/halos/values';
import { isFight } from '#features/practice/events';
import { pratice_deco_type } from '#features/practice/rows';
import { canStand, FLOOR_POINTS, FLUSH_PAUSE, feeOf, HIGHEST_RATE, POINTS } from '#features/practice/rules';
import { sumOf } from '#server/attributes';
import { contextOf } from '#server/context';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { giveAll, pay } from '#server/items';
import { isOpenTo } from '#server/open-functions';
import { residentsOf } from '#server/people/residents';
import { fightToWatch } from '#server/people/shared-fights';
import { isTownsman, peopleAbout } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { luckOf } from '#server/random';
import { tables } from '#server/tables';
import { ChatBattleType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { PracticeEvent, remember } from './news';
import {
  begun,
  entriesOf,
  floorEntry,
  floorRecord,
  leftRooms,
  otherRecord,
  ownRecord,
  pointRecord,
  robberRecord,
} from './records';
import * as robberies from './robberies';
import {
  enter,
  findHalo,
  floorOf,
  floors,
  keyOf,
  ownerOf,
  type Place,
  type Practising,
  payMaster,
  rateFor,
  roomAt,
  sys,
} from './rooms';
import { earned, endedToday, endPractice, practisedToday, ratesOf } from './yields';

const { ItemIdPratice, ItemIdMountExp } = ItemIdStatic;
const halos = new SysHalo(tables);

/** Error codes that the client knows. */
const TAKEN = 621;
const NOT_THERE = 698;
const UNDER_ATTACK = 703;

// Other rooms

const FOUND = 6;

/** Other rooms to visit: some residents, and who else has one. */
function look(world: World, player: Player): void {
  const { practice, serverId, id } = player;
  const residents = residentsOf(world, serverId).map(each => each.id);
  const players = world.players.ofArea(serverId).map(each => each.id);
  // Friends and kept rooms have lists of their own, so they are left out here, as is the player
  // himself.
  const unknown = [...players, ...residents].filter(
    each => each !== id && !practice.kept.includes(each) && !player.friends?.includes(each),
  );
  const luck = luckOf('rooms', id, world.now);
  practice.found = [];
  // A pick can repeat an earlier one or hit somebody without an open room, and then uses up a try.
  // The limit of 60 ends the search when too few are left: with two candidates the list simply has
  // at most two rooms.
  for (let tries = 0; tries < 60 && practice.found.length < FOUND; tries++) {
    const one = luck.pick(unknown);
    const master = one && !practice.found.includes(one) ? world.players.find(one) : undefined;
    if (master && isOpenTo(master, Functions.PRACTICE)) practice.found.push(master.id);
  }
  // Starts the pause that has to pass before the player can flush the list.
  practice.foundAt = world.now;
}

const foundRooms = (world: World, player: Player) => ({
  list: entriesOf(world, player.practice.found),
  colist: entriesOf(world, player.practice.kept),
  time: player.practice.foundAt,
});

const KEPT = 20;

// Practices

function begin(player: Player, place: Place, mid: number, pos: number, isPaid: boolean, context: Context) {
  const { practice, halo, id } = player;
  if (!ownsLook(halo, mid, halos)) refuse('no such halo');
  // Looked up by owner and halo, not by room, so a halo cannot practise in two rooms at once.
  if (findHalo(context, id, mid)) refuse('it practises already');
  // Points count from 1. A place with a `rid` is a shared floor and has a highest point of its
  // own.
  if (pos < 1 || pos > (place.rid ? FLOOR_POINTS : POINTS)) refuse('no such point');
  const { points } = roomAt(context, place);
  if (points.some(each => each.pos === pos)) refuse('somebody is there', TAKEN);
  // In his own room a player may have several halos and come back at once. Anywhere else he gets
  // one point, and has to wait out the pause noted for that place after he left.
  if (place.master !== id) {
    if (points.some(({ pid }) => pid === id)) refuse('one halo in a room of others');
    if ((practice.pauses[keyOf(place)] ?? 0) > context.now) refuse('too soon');
  }
  // What the practice adds to; of yesterday nothing is left.
  endedToday(player, context.now);
  // Reached only when nothing was refused above. The practice that it returns is what the price
  // for a paying guest is worked out from.
  return enter(context, place, player, pos, mid, context.now, isPaid);
}

function collect(player: Player, mid: number, context: Context) {
  const { place, point } = findHalo(context, player.id, mid) ?? refuse('it does not practise', NOT_THERE);
  // The halo cannot be pulled out from under a running attack. The block ends by the clock: once
  // `fightUntil` is reached it no longer counts, even if nobody has reported the end.
  if ((point.fightUntil ?? 0) > context.now) refuse('somebody fights with it', UNDER_ATTACK);
  const { money, experience, finds, lv, exp } = endPractice(context, player, place, point);
  remember(player, { event: PracticeEvent.collected, mid, num: money });
  // Money of 0 is left out of what is given, while the finds go in as they are.
  const award = giveAll(player, [...(money > 0 ? [[ItemIdPratice, money] as const] : []), ...finds]);
  return {
    // The experience is the halo's, and only shown.
    award: experience > 0 ? [...award, { itemId: ItemIdMountExp, amount: experience }] : award,
    mid,
    lv,
    exp,
  };
}

/** To the master, from whoever wants him to guard his halo. */
function hire(player: Player, master: Player, { money }: Practising, cost: number): void {
  // The client names the cost, and it must equal the fee reckoned here, neither less nor more. A
  // rate of 0 is refused whatever the cost.
  const rate = rateFor(master, player);
  if (rate === 0 || cost !== feeOf(money, rate)) refuse('not the price');
  pay(player, [ItemIdPratice, cost]);
}

// Decorations

const starOf = ({ practice }: Player, id: number): number => practice.decorations[id]?.star ?? 0;

/** Halos practise in rooms, and others rob them. */
export default {
  needs: Functions.PRACTICE,
  // Cards in the chat ask for them.
  otherNeeds: {
    'area.homePractiseHandler.onDetailFightRead': null,
    'area.homePractiseHandler.onReqPractiseMountInfo': null,
    'area.homePractiseHandler.onReqPractiseReward': null,
  },
  begin(player, { now }) {
    // One decoration for each fixed type, stored at index type - 1. `onDefaultDecoChange` relies
    // on that order.
    const fixed = [10, 20, 30, 40];
    // Filled only when missing, so a player who begins again keeps his rooms, decorations and
    // pauses.
    player.practice ??= {
      manager: { open: 0, limit: 0, rate: 5 },
      decorations: {},
      fixed,
      mount: 0,
      places: {},
      pauses: {},
      today: { day: 0, seconds: {} },
      kept: [],
      found: [],
      foundAt: 0,
      robAgain: 0,
      weak: { layers: 0, since: now },
    };
    // From here on it concerns townsfolk, who never choose settings themselves. A player's own
    // choices must not be overwritten, so he leaves here.
    if (!isTownsman(player)) return;
    const luck = luckOf('practice', player.id);
    // Assigned at every begin, so the shown halo follows the one in use. A draw of 2 for the rate,
    // for example, gives 5 * (1 + 2) = 15.
    Object.assign(player.practice, {
      manager: { open: luck.below(2), limit: 0, rate: 5 * (1 + luck.below(3)) },
      fixed: fixed.map(id => id + luck.below(4)),
      mount: player.halo?.use_m_id ?? 0,
    });
  },
  asked(player, context) {
    if (!isOpenTo(player, Functions.PRACTICE)) return;
    // The result is not used: the call is made for what it does to his own room, before robbers
    // are awaited there.
    roomAt(context, { master: player.id });
    robberies.awaitRobbers(context, player);
  },
  // Every decoration that he owns counts, whether it stands in the room or not. The row is chosen
  // by the star alone, and a star without a row adds nothing.
  attributes: ({ practice }) =>
    sumOf(
      Object.values(practice.decorations).flatMap(
        ({ star = 0 }) => sys.getPratiseDecorateAttrConf(star)?.arrt ?? [],
      ),
    ),
  calledForHelp(player, { helpType, mountUid, mountId }, friend, context) {
    // Other kinds of calls, and calls that do not name both the halo and its owner, are left
    // alone.
    if (helpType !== 1 || !mountUid || !mountId) return;
    // A call to a friend goes to him, and one to everybody goes to somebody picked from the people
    // about. Nothing happens when that is a real player, since only townsfolk act by themselves.
    const helper = friend ?? context.random.pick(peopleAbout(context, player));
    if (helper && isTownsman(helper)) robberies.callHelper(context, helper, mountUid, mountId);
  },
  fights: {
    // Searches what the player still keeps. `remember` holds ten fights, so an older one is no
    // longer found here.
    [ChatBattleType.PRATICE]: ({ practiceFights }, { dtMill }) =>
      practiceFights?.find(each => each.dtMill === dtMill),
  },
  services: [
    serve('area.homePractiseHandler.onPractiseInfo', (player, _, context) => ownRecord(context, player)),
    serve('area.homePractiseHandler.onPlayerPractise', (_, { uid }, context) =>
      otherRecord(context, ownerOf(context, uid)),
    ),
    serve('area.homePractiseHandler.onCommonPractiseToRoom', (player, { roomId }, context) =>
      floorRecord(context, floorOf(player, roomId)),
    ),
    serve('area.homePractiseHandler.onStartMyPractise', (player, { mid, pos }, context) => {
      const place = { master: player.id };
      begin(player, place, mid, pos, false, context);
      return begun(context, player, place);
    }),
    serve('area.homePractiseHandler.onStartOtherPractise', (player, body, context) => {
      const { uid, mid, pos, mcost, mflag } = body;
      const master = ownerOf(context, uid);
      // His own room has its own route, `onStartMyPractise`. Here he would become his own guest
      // and could pay himself.
      if (master === player) refuse('his own room');
      const place = { master: master.id };
      const point = begin(player, place, mid, pos, mflag === 1, context);
      // The flag 1 means that the guest wants to be guarded and pays for it. The fee depends on
      // the `money` of the practice, so this has to follow `begin`.
      if (mflag === 1) hire(player, master, point, mcost);
      // A guest who does not pay brings no rewards, yet the master still gets the news and the
      // push below.
      const rewards = mflag === 1 ? payMaster(master, player, point) : [];
      remember(master, { event: PracticeEvent.guest, name: player.info.name, mid });
      contextOf(master).push('onPractiseNotify', { rewards });
      return begun(context, player, place);
    }),
    serve('area.homePractiseHandler.onStartCommonPractise', (player, { room, mid, pos }, context) => {
      const place = floorOf(player, room);
      begin(player, place, mid, pos, false, context);
      return begun(context, player, place);
    }),
    serve('area.homePractiseHandler.onEndPractise', (player, { mid }, context) => ({
      ...collect(player, mid, context),
      playrecord: leftRooms(player).playrecord,
    })),
    serve('area.homePractiseHandler.onEndCommonPractise', (player, { mid }, context) => ({
      ...collect(player, mid, context),
      commrecord: leftRooms(player).commrecord,
    })),
    serve('area.homePractiseHandler.onReqPractiseReward', (_, { uid, mid }, context) => {
      const { point } = findHalo(context, uid, mid) ?? refuse('it does not practise', NOT_THERE);
      // Only reckons what there would be now, and the practice goes on, unlike in `collect`. After
      // 600 seconds at 6 and 1 a minute it shows 60 and 10.
      const { money, experience, finds } = earned(point, context.now);
      return {
        award: [
          { itemId: ItemIdPratice, amount: money },
          { itemId: ItemIdMountExp, amount: experience },
        ],
        randomaward: finds.map(([itemId, amount]) => ({ itemId, amount })),
        minAward: ratesOf(point, context.now),
      };
    }),
    serve('area.homePractiseHandler.onReqPractiseMountInfo', (_, { uid, mid }, context) => {
      const { place, point } = findHalo(context, uid, mid) ?? refuse('it does not practise', NOT_THERE);
      return { info: pointRecord(context, place, point) };
    }),
    serve('area.homePractiseHandler.onGetMountTime', (player, _, context) => ({
      mountRecord: practisedToday(context, player),
    })),
    serve('area.homePractiseHandler.getDebuffInfo', (player, _, context) => robberRecord(context, player)),

    // Robberies
    serve('area.homePractiseHandler.onPlunderOtherStart', (player, { uid, pos }, context) => ({
      record: robberies.beginAttack(player, { master: ownerOf(context, uid).id }, pos, context),
    })),
    serve('area.homePractiseHandler.onPlunderCommStart', (player, { room, pos }, context) => ({
      record: robberies.beginAttack(player, floorOf(player, room), pos, context),
    })),
    serve('area.homePractiseHandler.onPlunderOther', (player, { curHp }, context) => ({
      status: robberies.endAttack(context, player, curHp),
      ...robberRecord(context, player),
    })),
    serve('area.homePractiseHandler.onPlunderComm', (player, { curHp }, context) => {
      // The outcome is not part of this reply, while `onPlunderOther` sends it as `status`.
      robberies.endAttack(context, player, curHp);
      return robberRecord(context, player);
    }),

    // Other rooms
    serve('area.homePractiseHandler.onFriendPractiseList', (player, _, context) => ({
      list: entriesOf(context, player.friends ?? []),
    })),
    serve('area.homePractiseHandler.onOtherPractiseList', (player, _, context) => {
      // The first search happens when the list is first opened. After that the same rooms stay
      // until a flush, unless none were found, in which case the next request searches again.
      if (player.practice.found.length === 0) look(context, player);
      return foundRooms(context, player);
    }),
    serve('area.homePractiseHandler.onFlushPractiseList', (player, _, context) => {
      // Counted from the last search, whichever route made it.
      if (context.now < player.practice.foundAt + FLUSH_PAUSE) refuse('too soon');
      look(context, player);
      return foundRooms(context, player);
    }),
    serve('area.homePractiseHandler.onCommonPractise', (player, _, context) => ({
      roomInfo: floors.map((__, i) => floorEntry(context, floorOf(player, i + 1))),
    })),
    serve('area.homePractiseHandler.onCollectPractise', (player, { uid, opt }, context) => {
      const { practice } = player;
      // The room is taken out first in both cases, so it is never listed twice. With 20 kept,
      // keeping one of them again leaves 19 others and passes, while a twenty-first is refused.
      const others = practice.kept.filter(id => id !== uid);
      if (opt === 1 && others.length >= KEPT) refuse('too many');
      // The owner is looked up only when a room is added, so taking one off the list does not
      // depend on finding him.
      practice.kept = opt === 1 ? [...others, ownerOf(context, uid).id] : others;
      return {};
    }),

    // The own room
    serve('area.homePractiseHandler.onSetShowMount', (player, { mount }) => {
      // 0 is accepted without owning anything, and is also what a new player starts with.
      if (mount !== 0 && !ownsLook(player.halo, mount, halos)) refuse('no such halo');
      player.practice.mount = mount;
      return {};
    }),
    serve('area.homePractiseHandler.onManagerInfo', ({ practice }) => practice.manager),
    serve('area.homePractiseHandler.onManagerSet', ({ practice }, { open, limit, rate }) => {
      // The rate may be anything from 1 to HIGHEST_RATE, both included.
      if (open > 1 || limit > 3 || rate < 1 || rate > HIGHEST_RATE) refuse('no such setting');
      practice.manager = { open, limit, rate };
      return {};
    }),
    serve('area.homePractiseHandler.onDecoUpgrade', (player, { id }) => {
      // Stars come one at a time. A decoration that he does not have counts as star 0, so buying
      // it is the upgrade to star 1.
      const star = starOf(player, id) + 1;
      // A missing row also marks the end: after the last star there is no next one to buy.
      const row = sys.getPratiseDecoraStarConf(id, star) ?? refuse('no such star');
      const costList = pay(player, row.consume);
      const { decorations } = player.practice;
      // The order of the spread matters. The zeros hold only for a new decoration, one that
      // already stands keeps its place, and the star comes last to replace the old one.
      decorations[id] = { pos: 0, x: 0, y: 0, ...decorations[id], star };
      return { costList, id, star };
    }),
    serve('area.homePractiseHandler.onDefaultDecoChange', (player, { id }) => {
      const row = sys.getPratiseDecoraConf(id);
      // Free decorations go through `onDecoChange`. This route swaps the fixed ones, of which each
      // type has exactly one in use.
      if (!row || row.type === pratice_deco_type.deco) refuse('no such decoration');
      // A row marked `tacitly` can be used without a star, and the others have to be bought first.
      if (!row.tacitly && starOf(player, id) === 0) refuse('still locked');
      const { fixed } = player.practice;
      // Types count from 1 and the array from 0. With 10 in the first slot, choosing 11 of type 1
      // writes index 0 and returns 10 as `lastid`.
      const lastid = fixed[row.type - 1];
      fixed[row.type - 1] = id;
      return { id, lastid };
    }),
    serve('area.homePractiseHandler.onDecoChange', (player, { id, pos, x, y }) => {
      const { decorations } = player.practice;
      // This is the stored object itself, so the assignment at the end changes the player's room.
      const own = decorations[id] ?? refuse('still locked');
      if (sys.getPratiseDecoraConf(id)?.type !== pratice_deco_type.deco) refuse('it has its place');
      // The keys of the object are strings, so the ids are turned back into numbers. The list
      // still holds the decoration that is being moved.
      const others = Object.entries(decorations).map(([other, each]) => ({ id: Number(other), ...each }));
      // Position 0 puts it away, which needs no room. Its coordinates then go back to 0, so no old
      // spot stays behind.
      if (pos !== 0 && !canStand({ id, pos, x, y }, others)) refuse('no room there');
      const place = pos === 0 ? { pos, x: 0, y: 0 } : { pos, x, y };
      Object.assign(own, place);
      return { id, ...place };
    }),

    serve('area.homePractiseHandler.onDetailFightRead', (player, { targetId, dtMill }, context) => ({
      record: fightToWatch(context, player, player.practiceFights, {
        targetId,
        dtMill,
        battleType: ChatBattleType.PRATICE,
      }),
    })),
    serve('area.homePractiseHandler.onEventLog', ({ practiceNews = [] }) => ({
      log: practiceNews.filter(({ event }) => !isFight(event)),
    })),
    serve('area.homePractiseHandler.onFightLog', ({ practiceNews = [] }) => ({
      log: practiceNews.filter(({ event }) => isFight(event)),
    })),
  ],
} satisfies Feature;
