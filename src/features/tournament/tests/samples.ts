/*
 * Shows the tournament's views and pages with made-up data, each at a chosen moment of the
 * timetable. A sample first replaces the methods of the tournament's API by fixed answers whose
 * times are counted back from the present second, then loads the player's data through them, and
 * only then shows the view or page. The small windows at the end of the list need no answers and
 * are just handed their data.
 */
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import { OccPVPViewStatus } from '#features/tournament/kinds';
import type { TournamentNewsView } from '#features/tournament/news';
import { ContentPanel } from '#features/tournament/screen/content-panel';
import type { OccupationPVPReportView, OccupationPVPRewardView } from '#features/tournament/screen/reports';
import type { OccupationPVPFailView, OccupationPVPWinView } from '#features/tournament/screen/score-windows';
import type { OccupationPVPView } from '#features/tournament/screen/tournament-view';
import type { PlayerShow } from '#messages/records/player-show';
import type { TournamentMatch, TournamentRound } from '#messages/records/tournament';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils/server-time';

const names = ['星野旅人', '青柠', '月影', '追风少年', '雷霆老王', '小山', '云朵', '夜行者'];
/**
 * Ids run from 200,000 to 200,007 in the order of the names, and other samples refer to them by
 * number. Roles go round 1, 2, 3, and the fight score falls by 900,000 from one player to the
 * next.
 */
const players: PlayerShow[] = names.map((name, i) => ({
  id: 200_000 + i,
  name,
  head: '1',
  role_type: 1 + (i % 3),
  skins: {},
  serverId: 12,
  fightScore: String(12_345_678 - 900_000 * i),
  serverName: '12服 云上之城',
}));

/**
 * Takes places in the list of players, not ids. In the results 0 is a session won by the first, 1
 * by the second.
 */
const match = (a: number, b: number, resultlist: number[]): TournamentMatch => ({
  opponentlist: [players[a]!.id!, players[b]!.id!],
  sprooflist: [players[a]!, players[b]!],
  resultlist,
});

/**
 * Winners must reappear in the next round: 0, 4, 1 and 2 win the first, 0 and 2 the second, and 0
 * the last by two sessions to one. The winner 200,000 in the answer for the finals across servers
 * is that same player, so change them together.
 */
const roundlist: TournamentRound[] = [
  {
    round: 1,
    opponentlist: [match(0, 7, [0, 0]), match(3, 4, [1, 0, 1]), match(1, 6, [0, 1, 0]), match(2, 5, [0, 0])],
  },
  { round: 2, opponentlist: [match(0, 4, [0, 0]), match(1, 2, [1, 1])] },
  { round: 3, opponentlist: [match(0, 2, [0, 1, 0])] },
];

/**
 * One session between the two players of the last match; the replay answer repeats it with winners
 * 0, 1, 0, as in that match's results.
 */
const fight = { leftFights: [players[0]!], rightFights: [players[2]!], winSide: 0, dtMill: 1 };

/** Answers in place of the server, so many seconds after the first round has begun. */
function answer(later: number, hasFinals: boolean): void {
  // A positive number puts the start of the first round into the past, a negative one into the
  // future: -900 means that it begins in a quarter of an hour, while guessing, open from nine
  // hours before the race, still goes on.
  const race = getSecond() - later;
  const answers: Record<string, object> = {
    reqGetAreaOccPvPInfo: { openTime: race - 32_400, closeTime: race, nextOpenTime: race + 140_000 },
    reqGetAreaOccPvPPreInfo: {
      raceStartTime: race,
      isJoin: 1,
      opponents: [1, 200_001],
      opponentlist: [players[0], players[1]],
    },
    reqGetAreaOccPvPPreRankList: {
      list: players.map(({ id, name }, i) => ({ id, name, rank: i + 1, score: 250 - 30 * i })),
      selfInfo: { rank: 12, name: '旅人', score: 130 },
    },
    reqGetAreaOccPvPFinalsInfo: { raceTime: race + 450 },
    reqGetAreaOccPvPFinalsGroupInfo: {
      grouplist: [1, 2, 3].map(group => ({
        group,
        roundlist: hasFinals
          ? [...roundlist.slice(0, 2), { round: 3, opponentlist: [match(group - 1, group + 1, [0, 1, 0])] }]
          : roundlist.slice(0, 2),
      })),
    },
    reqGetAreaOccPvPFinalsWatchInfo: {
      round: 1,
      opponents: [200_001, 200_006],
      opponentlist: [players[1], players[6]],
      resultlist: [],
      assistlist: [28, 12],
      option: 0,
      playerlist: players.map(({ id, name, head, role_type }) => ({
        id,
        name,
        head,
        roleType: role_type,
        process: 0,
      })),
    },
    reqGetCrossOccPvPInfo: { guessOpenTime: race - 32_400, guessCloseTime: race, raceOpenTime: race },
    reqGetCrossOccPvPPlayerInfo: {
      serverList: [12, 13].map(serverId => ({
        serverId,
        serverName: `${serverId}服 云上之城`,
        playerList: players.map(({ id, name, head, role_type, fightScore }) => ({
          playerId: id! + serverId * 100,
          playerName: name,
          playerHead: head,
          roleType: role_type,
          serverId,
          playerPower: fightScore,
          assistInfo: [{ assistType: 1, assistCount: 28 }],
        })),
        assistInfo: [{ assistType: 2, assistCount: 128, selfAssistCount: serverId === 12 ? 1 : 0 }],
      })),
    },
    reqGetCrossOccPvPFinalsGroupInfo: {
      grouplist: [1, 2, 3].map(group => ({ group, roundlist, playerlist: players })),
    },
    reqGetCrossOccPvPFinalsInfo: {
      winnerId: hasFinals ? 200_000 : 0,
      roundList: roundlist,
      playerList: players.map((playerInfo, i) => ({ playerInfo, winCount: 4 - (i % 4), winScore: 12 - i })),
      roundAssistInfo: { option: 1, assists: [28, 12] },
    },
    reqGetAreaOccPvPFinalsReplayInfo: { replaylist: [fight, { ...fight, winSide: 1 }, fight] },
  };
  // The methods stay replaced until the next sample calls this again. They ignore their arguments,
  // and repeated calls get the same object, so whatever a view changes in it is still changed at
  // the next call.
  for (const [name, data] of Object.entries(answers))
    Object.assign(gameApi.occupationPVPApi, { [name]: async () => ({ code: MsgCode.OK, data }) });
}

/**
 * A gain of 30 points; the sample of a defeat overrides only the score, with 80 against the former
 * 100.
 */
const score = { score: 130, lastScore: 100, rank: 12, lastRank: 20 };

/** So many seconds after the first round has begun. */
const during =
  (later: number, hasFinals = false) =>
  async (view: OccupationPVPView) => {
    // Loading must be over before the view shows, or its first drawing would find no times and no
    // stage.
    await begin(later, hasFinals);
    view.show();
  };

async function begin(later: number, hasFinals: boolean): Promise<void> {
  // The answers have to be in place before the first request below, which would otherwise go to
  // the real API.
  answer(later, hasFinals);
  const { occupationPVPData: data } = playerData;
  await data.getPVPInfo();
  await data.getPVPPreInfo();
  await data.getPVPFinalsInfo();
  await data.getCrossOccPvPInfo();
}

/** A page alone. */
const page =
  (later: number, hasFinals = false) =>
  async (node: Node) => {
    await begin(later, hasFinals);
    // No tournament view surrounds the page here to open it, so its content is asked for directly.
    // The node must hold a ContentPanel.
    await node.getComponentInChildren(ContentPanel)!.onShowContent();
  };

/**
 * The number is the moment in seconds after the first round began: 460 lies ten seconds after the
 * start of the local finals, which are answered as race + 450. With true, the last round and a
 * winner are known as well; together with -900 this gives finished finals while the next race is
 * yet to come.
 */
export default {
  'view/tournament/tournament_view': during(460),
  'view/tournament/cross_tournament_view': during(320),
  'view/tournament/qualify': page(40),
  'view/tournament/schedule': page(2000, true),
  'view/tournament/champions': page(2000, true),
  'view/tournament/guess': page(-900),
  'view/tournament/cross_groups': page(200),
  'view/tournament/cross_final_stage': page(-900, true),
  'view/tournament/cross_schedule': page(3000, true),
  'view/tournament/cross_champion': page(3000, true),
  'view/occupationPVPReport': async (view: OccupationPVPReportView) => {
    // The report is handed its match directly, so the player's data need not be loaded; the
    // answers serve what the view itself asks for, such as the replays.
    answer(460, false);
    view.show();
    await view.setData(roundlist[0]!.opponentlist![0]!, 1);
  },
  'view/tournament/rewards': (view: OccupationPVPRewardView) => view.setData(1),
  'view/tournament/win': (view: OccupationPVPWinView) => view.setData(score),
  'view/tournament/fail': (view: OccupationPVPFailView) => view.setData({ ...score, score: 80 }),
  'view/tournament/news': (view: TournamentNewsView) => view.setData(OccPVPViewStatus.SignUp),
} satisfies Samples;
