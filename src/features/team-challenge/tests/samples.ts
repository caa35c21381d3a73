/*
 * Opens each window of the team challenge with made-up data, so that it can be looked at without a
 * server. The helpers replace requests by fixed answers or fill the player's state, and the table
 * at the end calls them before it shows a window. What they replace is shared and stays replaced,
 * apart from the team, which is taken away again.
 */
import { answering, runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import { card } from '#features/chat/tests/card-sample';
import { CHALLENGE_ACTIVITY } from '#features/team-challenge/numbers';
import type { ActivityTCCrossServerView } from '#features/team-challenge/screen/cross-server-view';
import type { ActivityTCDiffRewardView } from '#features/team-challenge/screen/diff-reward-view';
import type { ActivityTCInviteView } from '#features/team-challenge/screen/invite-view';
import type { ActivityTCRankView } from '#features/team-challenge/screen/rank-view';
import type { ActivityTeamChallengeView } from '#features/team-challenge/screen/team-challenge-view';
import type { ActivityTCTeamHallView } from '#features/team-challenge/screen/team-hall-view';
import type { ActivityTCTeamView } from '#features/team-challenge/screen/team-view';
import type { RankEntry } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { ChatMsgType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';

const { TeamChallenge } = CommonTeamType;

/**
 * Chapters 1 to 3 are passed and only the first is claimed, so 2 and 3 have rewards waiting and 4
 * is next.
 */
const passList = { 1: { 1: 1, 2: 1, 3: 1 } };
const rewardList = { 1: { 1: 1 } };

/** In the middle of the first difficulty. */
function progress(): void {
  runActivity(CHALLENGE_ACTIVITY);
  // In no team: its room would open.
  gameApi.teamApi.reqGetSelfTeamList = answering({});
  const record = { rewardList, count: 1 };
  // The passed chapters come in a reply of their own, as JSON text, which is why the record above
  // lacks them.
  gameApi.activityApi.requestActivityData = async () => record as never;
  gameApi.activityApi.getPassList = async () => ({ passList: JSON.stringify(passList) });
  const { actTeamChallengeData: own, actTCCrossServerData: cross } = playerData;
  own.teamChallengeData = { ...record, passList };
  // Fills the state when it is called, and so stands in for both the request and the handling of
  // its reply.
  cross.getBasicInfo = async () => {
    cross.basicInfo = {};
    cross.teamChallengeData = { ...record, passList };
    return true;
  };
}

/**
 * The first is the player himself, the second has a long name and a smaller score, to try the
 * width of the labels and the difference between the two.
 */
const mates = (): RankEntry[] => [
  { ...playerData.getPlayerShow(), fightScore: '123456789' },
  {
    id: 5001,
    name: '一只很长名字的小狐狸',
    level: 214,
    role_type: 11,
    head: '2',
    serverId: 1,
    fightScore: '9876543',
  },
];

/**
 * The player is ready in seat 1 and his mate not yet in seat 2, so both states are seen at once.
 */
function join(): void {
  const [player, mate] = mates();
  const extras = {
    [player!.id!]: { readyStatus: 1, seatPos: 1 },
    [mate!.id!]: { readyStatus: 0, seatPos: 2 },
  };
  // The extra info is JSON text, and its copyLevel agrees with the curDiff of the screen below.
  // The mate is listed among the applicants too, which gives that list a row.
  const team = { id: 1, leader: player!.id, members: [player!, mate!], extraInfo: '{"copyLevel":2}' };
  playerData.teamData.take(TeamChallenge, { team, extras, applies: [mate!] });
}

/**
 * Two entries share each value and so make a team. For value 1 they read '181,49382716,0' and
 * '181,24691358,1': time, damage and place in the team. The jump from 4 to 12 tries a rank of two
 * digits.
 */
const ranks = (): RankEntry[] =>
  [1, 2, 3, 4, 12].flatMap(value =>
    mates().map((mate, i) => ({
      ...mate,
      value,
      valueStr: `${150 + 31 * value},${98_765_432 >> (value + i)},${i}`,
    })),
  );

/** The screen under all others. */
const screen = () =>
  ({
    actId: CHALLENGE_ACTIVITY,
    curDiff: 2,
    stage: 1,
    teamType: TeamChallenge,
    teamCreateData: {
      serverId: 1,
      teamType: TeamChallenge,
      teamId: 1,
      approval: 0,
      leaderId: playerData.getPlayerId(),
    },
    teamData: playerData.actTeamChallengeData,
    diffChapterList: sysData.sysActTeamChallenge.getChapters(1, 2),
    // The cast below silences the compiler about everything that is left out: a view that reads
    // another member of the screen gets undefined at run time, so it has to be added here.
    getCurrDiffClgTime: () => 2,
    requestRankInfo: async () => ({ list: ranks() }),
  }) as unknown as ActivityTeamChallengeView;

export default {
  'view/activityTeamChallenge': (view: ActivityTeamChallengeView) => {
    progress();
    view.init(CHALLENGE_ACTIVITY);
    void view.show();
  },
  'view/activityTeamChallengeCrossServer': (view: ActivityTCCrossServerView) => {
    progress();
    void view.show();
  },
  'view/activityTCDiffRewardView': (view: ActivityTCDiffRewardView) => {
    view.init(1, 4);
    void view.show();
  },
  'view/activityTCTeamHallView': (view: ActivityTCTeamHallView) => {
    view.setData(TeamChallenge, 1, CHALLENGE_ACTIVITY);
    view.show();
  },
  'view/activityTCTeamView': (view: ActivityTCTeamView) => {
    // The team must be in the state before the room is shown, as the room shows its members.
    join();
    view.show();
    view.init(sysData.sysActTeamChallenge.getChapters(1, 2)[0]!, screen(), mates());
    // Other samples know nothing of the team.
    playerData.teamData.take(TeamChallenge, undefined);
  },
  'view/activityTCRankView': (view: ActivityTCRankView) => {
    view.init(2, screen());
    void view.show();
  },
  'view/activityTCInviteView': (view: ActivityTCInviteView) => {
    // The same two players twice, for a list of four rows.
    const list = [...mates(), ...mates()].map(showInfo => ({ showInfo }));
    gameApi.friendApi.getOnlineFriends = answering({ list });
    view.show();
    view.init(screen());
  },
  'view/chat/cards/team_challenge': card(ChatMsgType.TEAM_CHALLENGE, () => ({
    diff: 3,
    teamMember: 1,
    expireTime: getSecond() + 300,
  })),
} satisfies Samples;
