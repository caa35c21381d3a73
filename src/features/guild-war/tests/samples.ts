/*
 * Supplies the war views with made-up data so that they can be displayed without a real war. The
 * default export maps the name of a view to a function that prepares the player's state and the
 * replies, and then initialises the view where it does not do so itself. sampleWar moves the
 * timetable around the present moment, replies sets the answers of the remaining routes, and at
 * runs one after the other.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import { leadSampleGuild, sampleFolk, sampleGuilds, sampleReplies } from '#features/guild/tests/sample-guild';
import type { GuildWarBossView } from '#features/guild-war/boss/guild-war-boss-view';
import type { GuildWarBuildRankView } from '#features/guild-war/building/guild-war-build-rank-view';
import type { GuildWarBuildView } from '#features/guild-war/building/guild-war-build-view';
import { Side } from '#features/guild-war/kinds';
import type { GuildBattleInfoView } from '#features/guild-war/reports/guild-battle-info-view';
import type { GuildWarReport } from '#features/guild-war/reports/guild-war-report';
import type { GuildWarResultView } from '#features/guild-war/results/guild-war-result-view';
import type { GuildWarAllGodView, GuildWarGodDetailView } from '#features/guild-war/roads/artifact-lists';
import type { GuildWarRoad } from '#features/guild-war/roads/guild-war-road';
import type { GuildWarScene } from '#features/guild-war/scene/guild-war-scene';
import type { GuildWarStartTipsView } from '#features/guild-war/scene/guild-war-start-tips-view';
import type { SeasonPage } from '#features/guild-war/season/season-pages';
import { timesOf } from '#features/guild-war/timetable';
import { GameRoute } from '#messages/game-route';
import type { FighterRecord } from '#messages/records/fight-record';
import type {
  ArtifactPlacement,
  GuildWarAllocation,
  GuildWarDetail,
  WarGuild,
} from '#messages/records/guild-war';
import { weekNumber } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';

const allocation: GuildWarAllocation = {
  l_guildId: 1,
  r_guildId: 2,
  r_guildName: '烈焰王座骑士团',
  l_serverName: '24服 灯塔海角',
  r_serverName: '17服 彩虹瀑布',
  my_road: 2,
  l_up: 14,
  l_mid: 18,
  l_down: 11,
  r_up: 9,
  r_mid: 16,
  r_down: 12,
};

/**
 * The second duel and every third one after it get status 2, the others 1: four duels give 1, 2,
 * 1, 1.
 */
const duels = (count: number) => ({
  round: count,
  fight: Array.from({ length: count }, (_, i) => ({ status: i % 3 === 1 ? 2 : 1 })),
});

/** So many seconds after the fight of today began; before it with a negative number. */
export function sampleWar(sinceFight: number): void {
  leadSampleGuild();
  const now = getSecond();
  const times: GuildWarDetail = timesOf(weekNumber(now));
  // Puts the start of the fight at now minus sinceFight. With 3000 it began 50 minutes ago; with
  // -20,000 it begins in about five and a half hours.
  const shift = now - sinceFight - times.fight_round_3!;
  // One shift for all times keeps the distances between the phases as they are in the real
  // timetable.
  const moved = Object.fromEntries(Object.entries(times).map(([name, time]) => [name, Number(time) + shift]));
  const { guildWar } = playerData;
  guildWar.setGuildWarDetail({ ...moved, crossGroup: 1, canPlayer: 1, inRoad: 1 });
  guildWar.setBuilding({ level: 8 });
  guildWar.setGuildWarEmbattle(allocation);
  const battle = { top: duels(20), mid: duels(28), down: duels(12) };
  // The list starts at index road times side minus 1, so the roads differ in length. For a side
  // with the value 1, road 3 leaves out the first two people.
  for (const road of [1, 2, 3])
    for (const side of [Side.own, Side.other])
      guildWar.updateRoadData(side, road, { road, list: sampleFolk.slice(road * side - 1) });
  // The replies reuse the objects that the state is built from, so a view that asks again gets
  // matching numbers.
  sampleReplies({
    [GameRoute.cross_crossGuildWarHandler_onAllocationInfo]: allocation,
    [GameRoute.cross_crossGuildWarHandler_onGetFightInfo]: battle,
  });
  // The state knows a battle only once the fight has begun, although the reply above exists in
  // either case.
  if (sinceFight > 0) guildWar.setGuildWarBattleInfo(battle);
}

/**
 * Roads go 1, 2, 3 and begin again, while the bonus falls by 230 from one entry to the next: 2550,
 * 2320, 2090. The list is therefore already in descending order.
 */
const placements: ArtifactPlacement[] = sampleFolk.map((showInfo, i) => ({
  uid: showInfo.id,
  road: 1 + (i % 3),
  time: getSecond(),
  total_add: 2550 - 230 * i,
  showInfo,
  normal: { [30 - i]: 600 - 20 * i },
  gList: [
    { id: 105, lv: 5, add: 1500 },
    { id: 101, lv: 2, add: 600 },
  ],
}));

/**
 * Scores run 640, 580, 520 and so on. The second guild has 580, which is why the reply to the rank
 * list names rank 2 with that score as the player's own.
 */
const guilds: WarGuild[] = sampleGuilds.map(({ name, flag1, flag2 }, i) => ({
  rank: i + 1,
  name,
  serverName: '24服 灯塔海角',
  score: 640 - 60 * i,
  flag1,
  flag2,
}));

/**
 * The shift halves the value from one person to the next, 9,876,543 then 4,938,271, so the order
 * of the list agrees with the ranking.
 */
const ranked = sampleFolk.map((showInfo, i) => ({
  ...showInfo,
  guildPos: 1 + (i % 5),
  value: 9_876_543 >> i,
}));

const fighter = (i: number): FighterRecord => {
  // Indexes from 9 on begin again with the first person, so the sample needs at least nine people.
  const { id, name, role_type } = sampleFolk[i % 9]!;
  // Life falls with the index. The highest one used here is 10, which leaves 10,000; from 12 on it
  // would be negative.
  return { id, name, role_type, lifePercBef: 100_000 - 9000 * i };
};

/** As a guild at war hears it from its server. */
function replies(): void {
  // Fighters on the right are three places ahead of those on the left, so nobody meets himself,
  // and the winning side alternates between 0 and 1.
  const records = Array.from({ length: 8 }, (_, i) => ({
    leftFights: [fighter(i)],
    rightFights: [fighter(i + 3)],
    dtMill: i,
    winSide: i % 2,
  }));
  // Entries of the building record are JSON texts. There are two kinds, a gift with its giver and
  // amount, and a new level, so the list below mixes them.
  const given = (num: number) => JSON.stringify({ uid: 1, name: '追风少年七号机', num });
  const fame = sampleFolk.map(({ id, name, head, role_type, serverId }, i) => ({
    season: 3,
    round: 4 - (i % 4),
    uid: id,
    serverId,
    roleType: role_type,
    head,
    sName: name,
    fight: 98_765_432 >> i,
    score: 420 - 10 * i,
  }));
  // Together with the two routes that sampleWar answers, these are what the views below may ask
  // for.
  sampleReplies({
    [GameRoute.cross_crossGuildWarHandler_onSideRoadInfo]: { road: 1, list: sampleFolk },
    [GameRoute.cross_crossGuildWarHandler_onGetGodEquip]: { godList: placements },
    [GameRoute.cross_crossGuildWarHandler_onBuildInfo]: { level: 7, exp: 420 },
    [GameRoute.cross_crossGuildWarHandler_onBuildRecord]: {
      list: [given(20), JSON.stringify({ newLv: 7 }), given(60), given(120), given(5)],
    },
    [GameRoute.cross_crossGuildWarHandler_onBuildRank]: { list: ranked },
    [GameRoute.cross_crossGuildWarHandler_onHurtInfo]: { l_hurt: 98_765_432, r_hurt: 87_654_321 },
    [GameRoute.area_guildWarHandler_onBossInfo]: { count: 1, maxHurt: 12_345_678 },
    [GameRoute.area_guildWarHandler_onHurtRank]: { list: ranked },
    [GameRoute.area_guildWarHandler_onScoreRank]: { list: ranked, score: 230 },
    [GameRoute.cross_crossGuildWarHandler_onGetFightRecord]: { record: records },
    [GameRoute.cross_crossGuildWarHandler_onRankList]: { list: guilds, myRank: 2, score: 580 },
    [GameRoute.cross_crossGuildWarHandler_onGetGuildWarResultRecord]: season(fame),
  });
}

/**
 * Defined after replies, which uses it. That works because replies runs only when a sample is
 * opened, after the whole module has been evaluated.
 */
const season = (fame: object[] = []) => ({ season: 3, day: 17, grade: 3, score: 1720, guilds, fame });

/**
 * Seconds relative to the start of the fight, as sampleWar takes them: this one lies before it,
 * the next one after it.
 */
const ADJUSTMENT = -20_000;
const AFTER = 3000;

/**
 * Both calls are needed, since the allocation and the fight are answered by sampleWar and the
 * other routes by replies.
 */
const at = (sinceFight: number): void => {
  sampleWar(sinceFight);
  replies();
};

/**
 * Does what the opener of a season page does, namely assign the season. initView is not called
 * here because the page calls it on start.
 */
const page = (view: SeasonPage): void => {
  at(AFTER);
  const fame = sampleFolk.map(({ id, name, role_type }, i) => ({
    season: 3,
    round: 4 - (i % 4),
    uid: id,
    roleType: role_type,
    sName: name,
    fight: 98_765_432 >> i,
    score: 420 - 10 * i,
  }));
  view.season = season(fame);
};

export default {
  'view/guildWarScene': (view: GuildWarScene) => {
    // The state has to be in place before initView, which builds the view from it.
    at(ADJUSTMENT);
    view.initView();
  },
  'view/guildWarStartTips': (view: GuildWarStartTipsView) => view.init(45_000, () => {}),
  'view/guildWarRoad': (view: GuildWarRoad) => {
    at(ADJUSTMENT);
    view.initView(1, 1);
  },
  'view/guildWarAllGodView': (view: GuildWarAllGodView) => {
    at(ADJUSTMENT);
    view.initView(1);
  },
  'view/guildWarGodDetailView': (view: GuildWarGodDetailView) => view.initView(1, placements[0]!),
  'view/guildWarBuildView': (view: GuildWarBuildView) => {
    // The building material, so that there is something to give.
    own({ 70004: 12_345 });
    at(ADJUSTMENT);
    void view.initView();
  },
  'view/guildWarBuildRankView': (view: GuildWarBuildRankView) => {
    // Needs only the replies; the timetable is not moved for it.
    replies();
    void view.initView();
  },
  'view/guildWarBossView': (view: GuildWarBossView) => {
    at(ADJUSTMENT);
    void view.initView();
  },
  'view/guildBattleInfoView': (view: GuildBattleInfoView) => {
    // The fight began 400 seconds ago; the view is opened on road 2 with six rounds over.
    at(400);
    view.initView(2, 6);
  },
  'view/guildWarReport': (view: GuildWarReport) => {
    at(AFTER);
    // Stored before initView and under the same number that initView is given.
    playerData.guildWar.updateGuildWarReport(
      1,
      [fighter(0), fighter(1), fighter(2)].map((left, i) => ({
        leftFights: [left],
        rightFights: [fighter(i + 3)],
        dtMill: i,
        winSide: i % 2,
      })),
    );
    view.initView(1);
  },
  'view/guildWarResultView': (view: GuildWarResultView) =>
    view.initView({
      list: sampleFolk.slice(0, 3).map(({ name, role_type }, i) => ({ name, role_type, value: 7 - i })),
      status: 1,
      kill: 3,
      roundScore: 80,
      totalScore: 12_345,
    }),
  'view/guildWarRankView': () => at(AFTER),
  'view/guildWarRewardView': () => at(AFTER),
  'view/guildWarMainView': () => at(AFTER),
  'view/guildGradeGroupView': page,
  'view/guildSeasonDetails': page,
  'view/guildHallFameView': page,
} satisfies Samples;
