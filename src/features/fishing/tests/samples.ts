/*
 * Sets up sample data for the fishing views, so that they can be shown without a game being
 * played. Most entries go through `fish`, which writes a team, casts, catches, events and a
 * collection into the shared `playerData`. Views that get their data from whoever opens them are
 * given it by their own setters, and lists that come from a request are answered with made-up
 * ones.
 */
import { answering, own, runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import { card } from '#features/chat/tests/card-sample';
import type { FishingBagView } from '#features/fishing/catch/fishing-bag-view';
import type { FishingReapView } from '#features/fishing/catch/fishing-reap-view';
import type { FishingMainView } from '#features/fishing/pond/fishing-main-view';
import type { FishingSelectPropView } from '#features/fishing/room/fishing-event-view';
import type { FishingNoticeView } from '#features/fishing/room/fishing-notice-view';
import type { FishingFriendInviteView } from '#features/fishing/team/fishing-friend-invite-view';
import type { FishingInviteView } from '#features/fishing/team/fishing-invite-view';
import type { FishInfo } from '#messages/records/fish';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { ChatMsgType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';

/**
 * Two companions made from one formula: index 0 gets id 500 and level 38, index 1 gets id 501 and
 * level 68. The shift halves the fight score for the second, from 98765432 to 49382716.
 */
const others = ['冒险者小星星', '青柠'].map(
  (name, i): PlayerShow => ({
    id: 500 + i,
    name,
    level: 38 + 30 * i,
    head: String(2 + i),
    role_type: 2 + 9 * i,
    serverId: 1,
    serverName: '星落湖畔',
    fightScore: String(98_765_432 >> i),
  }),
);

/** Pays for fishing. */
const EVENT = 4_400_003;

/**
 * Takes the place of requests: it resolves at once and changes nothing, so a view that asks for
 * data on opening leaves the prepared state as it is.
 */
const silent = async () => {};

/** Three at the pond; a fish is at the player's line. */
function fish({ waited = 0, isInPond = true } = {}): void {
  own({ 1006: 1200, 1076: 12, 300001: 2, 300002: 4560 });
  const self = { ...playerData.getPlayerShow(), serverName: '星落湖畔' };
  const members = [self, ...others];
  // Seats are numbered from 1 in the order of `members`, so the player has seat 1 and the others 2
  // and 3.
  const extras = Object.fromEntries(members.map(({ id = 0 }, i) => [id, { seatPos: i + 1 }]));
  const team = { id: 7, leader: self.id, approval: 0, members };
  playerData.teamData.take(CommonTeamType.CrossFishPlay, { team, extras, applies: others });
  playerData.teamData.reqSelfTeam = silent;
  const { fishingData } = playerData;
  const now = getSecond();
  Object.assign(fishingData, { reqFishingData: silent, reqTeamFishing: silent, reqFishingEvent: silent });
  Object.assign(fishingData, { reqFishPackage: silent, reqFishingCollection: silent });
  fishingData.serverData = { dayFreeFishing: 1, preUseFishCount: 1, fisingEndTime: now + 430 };
  // The casts go through the handler for the server's messages instead of being written into the
  // state. With `waited` 12 and a `waitTime` of 10 the player's wait has been over for 2 seconds,
  // while the others cast 1 second ago. Their time ends 90 seconds apart: 430, 340 and 250 seconds
  // from now. Outside the pond the list is empty and nobody casts.
  for (const [i, { id }] of isInPond ? members.entries() : [])
    fishingData.onFishingTeamPlayerFishing({
      playerId: id,
      fishId: 34_013,
      fishTime: now - (i === 0 ? waited : 1),
      waitTime: 10,
      fisingEndTime: now + 430 - 90 * i,
    });
  fishingData.fishPackage = caught;
  fishingData.fishEvent = [5, 3, 1, 8].map((eventId, i) => ({ id: i + 1, eventId, endTime: now + 7000 - i }));
  // The first four kinds and the ninth count as collected, but only the first four list catches,
  // so the ninth shows a collected kind with nothing caught.
  fishingData.fishCollection = sysData.sysFishing.fishBook.map(({ id }, i) => ({
    fishType: id,
    collectStatus: i < 4 || i === 8 ? 1 : 0,
    caught: caught.filter(each => sysData.sysFishing.fish.get(each.fishId!)?.type === id && i < 4),
  }));
  // The log entries name the first companion, not the player, as the one who caught the fish.
  for (const info of caught.slice(0, 4)) fishingData.addLog({ process: { playerId: others[0]!.id }, info });
}

/**
 * Weights rise by 950 from 340 up to 7940, and the counts repeat 1, 5, 9, so single fish and
 * stacks both appear. The function above may use this list because it runs only after the module
 * has loaded.
 */
const caught: FishInfo[] = [34_011, 34_012, 34_013, 34_021, 34_022, 34_031, 34_033, 34_041, 34_103].map(
  (fishId, i) => ({ fishId, fishWeight: 340 + 950 * i, fishCount: 1 + (i % 3) * 4 }),
);

export default {
  'view/fishingMainView': (_: FishingMainView) => {
    runActivity(EVENT);
    fish({ waited: 12 });
  },
  'view/fishingTeamView': () => {
    fish({ isInPond: false });
    // Teams of one, two, three and one members. The two companions are doubled before slicing, so
    // the team of three lists the first of them twice.
    const teams = [1, 2, 3, 1].map((size, i) => ({
      id: i + 1,
      leader: 500,
      members: [...others, ...others].slice(0, size),
    }));
    gameApi.teamApi.reqGetTeamList = answering({ teamList: teams });
  },
  'view/fishingFriendInviteView': (view: FishingFriendInviteView) => {
    fish();
    gameApi.friendApi.getOnlineFriends = answering({ list: others.map(showInfo => ({ showInfo })) });
    view.initView();
  },
  'view/fishingInviteView': (view: FishingInviteView) => view.setData(others[0]!, 7),
  'view/fishing/apply_view': () => fish(),
  'view/fishingBagView': (_: FishingBagView) => fish(),
  'view/fishingBookView': () => fish(),
  'view/fishingReapView': (view: FishingReapView) => view.setData(caught),
  'view/fishingEventView': () => fish(),
  'view/fishing/select_prop_view': (view: FishingSelectPropView) => {
    fish();
    view.setData({ id: 1, eventId: 5 });
    view.setCallback(() => {});
  },
  'view/fishing/notice_view': (view: FishingNoticeView) => view.setData(0, 34_013),
  'view/fishingOverTimeView': () => fish(),
  'view/fishing/ticket_view': () => fish(),
  'view/fishingAutoView': () => fish(),
  'view/fishingCardView': () => fish(),
  'view/fishingRankView': () => {
    // Six rows, with values falling by 700 from 9000 to 5500 so that they are already in order of
    // rank. `caught` has nine entries, enough for each row.
    const list = [...others, ...others, ...others].map((playerInfo, i) => ({
      fishId: caught[i]!.fishId,
      playerInfo: { ...playerInfo, valueStr: String(9000 - 700 * i) },
    }));
    gameApi.fishingApi.reqOnRankGet = answering({ totalLen: list.length, list });
  },
  'view/chat/cards/fishing': card(ChatMsgType.FISHING, () => ({
    fishingData: { teamId: 1, num: 2, expireTime: getSecond() + 300 },
  })),
  'view/chat/cards/fishing_share': card(ChatMsgType.FISHING_SHARE, () => ({
    data: { fishInfo: { fishId: 34_103, fishWeight: 12_500 } },
  })),
} satisfies Samples;
