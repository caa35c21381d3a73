// An activity for two. On the screen: 极限挑战; in messages: areaActivityTeam, crossTeamChallenge.

import { parse } from '#features/activities/activity-api';
import { gameApi } from '#startup/game-api';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { ActivityTCCrossServerData, ActivityTeamChallengeData } from './challenge-data';
import type { ChallengeRecord, ChapterMarks } from './rows';
import { ActivityTCCrossServerSubCom, ActivityTCTeamSubscribeCom } from './screen/subscribe-com';
import { SysActivityTeamChallenge } from './sys-activity-team-challenge';
import { TeamChallengeApi } from './team-challenge-api';

/**
 * Merges into the shared interface, so that a record looked up by this activity type is typed as a
 * ChallengeRecord.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.TEAM_CHALLENGE]: ChallengeRecord;
  }
}

/** The record, with the chapters that have been passed. */
async function fetchRecord({ actId }: { actId: number }): Promise<void> {
  const { activityApi } = gameApi;
  // The two requests run one after the other: without a record the pass list is not asked for, and
  // without a pass list nothing is stored. A failed fetch therefore leaves the earlier data as it
  // was.
  const record = await activityApi.requestActivityData<ChallengeRecord>(actId);
  const passed = record && (await activityApi.getPassList(actId));
  if (!passed) return;
  // A pass list that parses to nothing becomes an empty one, meaning that no chapter has been
  // passed.
  const passList = (parse(passed.passList) ?? {}) as ChapterMarks;
  playerData.actTeamChallengeData.teamChallengeData = { ...record, passList };
}

export default feature({
  player: {
    actTeamChallengeData: ActivityTeamChallengeData,
    actTCCrossServerData: ActivityTCCrossServerData,
  },
  tables: { sysActTeamChallenge: SysActivityTeamChallenge },
  requests: { teamChallengeApi: TeamChallengeApi },
  // The data across servers is asked for here, at home and at the daily clear, through the same
  // getBasicInfo. The data of the own server takes another way: fetchRecord at the beginning,
  // recordCame for later changes.
  returned: () => playerData.actTCCrossServerData.getBasicInfo(),
  opens: { [Functions.CROSS_TEAM_CHALLENGE]: 'activityTeamChallengeCrossServer' },
  entrances: {
    [Functions.CROSS_TEAM_CHALLENGE]: {
      isShown: () => playerData.actTCCrossServerData.checkActTCCrossServerIsOpen(),
    },
  },
  onHome: [ActivityTCTeamSubscribeCom, ActivityTCCrossServerSubCom],
  atHome: { teamChallenge: () => playerData.actTCCrossServerData.getBasicInfo() },
  dots: { [Functions.CROSS_TEAM_CHALLENGE]: () => playerData.actTCCrossServerData.checkRed() },
  pushes: {
    // It runs on some days, with new fights each day.
    onDailyClear: () => void playerData.actTCCrossServerData.getBasicInfo(),
    // Both fight pushes are only passed on as events of the same name; nothing is stored here.
    onTeamChallengeFightInfo: notice => overallEventTarget.emit('onTeamChallengeFightInfo', notice),
    onTeamChallengeExit: () => overallEventTarget.emit('onTeamChallengeExit'),
  },
  activities: {
    [ACTIVITY_MODE_TYPE.TEAM_CHALLENGE]: {
      view: 'view/activityTeamChallenge',
      button: { hasCountdown: true },
      begin: fetchRecord,
      // Either reason is enough for the dot, and the rewards are checked only when the count gives
      // none.
      isRed() {
        const data = playerData.actTeamChallengeData;
        return data.checkTeamChallengeCountRed() || data.checkTeamChallengeRewardRed();
      },
      ignoresFlag: true,
      // The chapters that have been passed come by themselves.
      recordCame(_, record) {
        const { teamChallengeData: known } = playerData.actTeamChallengeData;
        // The known passList goes first, so it survives a record that has none, while one that the
        // record does bring would replace it. Without this, each new record would wipe the passed
        // chapters until the next fetch.
        playerData.actTeamChallengeData.teamChallengeData = { passList: known?.passList, ...record };
      },
    },
  },
});
