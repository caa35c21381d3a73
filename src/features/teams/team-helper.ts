import type { PlayerShow } from '#messages/records/player-show';
import type { TeamRecord } from '#messages/records/team';
import { ErrorCodes } from '#startup/error-utils';
import { playerData } from '#state/player-data';
import { ports } from '#state/ports';
import { FubenType } from '#state/public-def/copies';
import { CommonTeamType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { scoreText } from '#state/utils';
import { challengeLevels, copyLevelOf, joinableLevel, teamKinds } from './kinds';

/** What the common screens of teams need to know of one kind. */
export interface TeamCustomInfo {
  isCross: boolean;
  maxNum: number;
  teamName: string;
  /** What the player reads when the server refuses, by its code. */
  errorTips: Readonly<Record<number, string>>;
  /** Orders the list of open teams. */
  funcHallTeamList?(teams: readonly TeamRecord[]): TeamRecord[];
  funcHallInfo(team: TeamRecord): string;
  funcApplyInfo(applicant: PlayerShow): string;
  /** Opens the screen of the kind. */
  funcJumpToView?(): void;
  /** Whether the player may apply; if not, he is told why when `isTold`. */
  funcApply?(team: TeamRecord, isTold?: boolean): boolean;
}

const { TeamCopy, TeamChallenge, CrossTeamChallenge } = CommonTeamType;
const CHALLENGE_ACTIVITY = 1_600_001;

const levelOf = (team: TeamRecord) => copyLevelOf(team) ?? 1;

function common(teamType: CommonTeamType, teamName: string) {
  const { isCross, size } = teamKinds[teamType];
  return {
    isCross,
    maxNum: size,
    teamName,
    errorTips: {
      [ErrorCodes.cross_team_copy_level_not_enough]: '难度已变化，请刷新',
      [ErrorCodes.common_team_not_exist]: '队伍已解散，请刷新',
    },
    funcApplyInfo: ({ fightScore }: PlayerShow) => `战力：${scoreText(fightScore)}`,
  };
}

function teamCopy(): TeamCustomInfo {
  const levels = sysData.sysCopy.getCopyRefById(FubenType.team)?.copyLevelRefs.length;
  const joinable = joinableLevel(playerData.role._roleData.copyLevel?.[FubenType.team], levels);
  return {
    ...common(TeamCopy, '幽暗城池'),
    funcHallTeamList: teams => [...teams].sort((a, b) => inCopyHall(a, b, joinable)),
    funcHallInfo: team => `难度：${levelOf(team)}`,
    funcJumpToView: () => sysData.sysFuncOpen.goHome(Functions.TEAM_COPY),
    funcApply(team, isTold) {
      const isOpen = levelOf(team) <= joinable;
      if (!isOpen && isTold) ports.viewManage.showTips('难度未解锁');
      return isOpen;
    },
  };
}

/** Teams that the player can join first, then the hardest, then those that are nearly full; full ones last. */
function inCopyHall(a: TeamRecord, b: TeamRecord, joinable: number): number {
  const [levelA, levelB] = [levelOf(a), levelOf(b)];
  if (levelA <= joinable !== levelB <= joinable) return levelA <= joinable ? -1 : 1;
  if (levelA !== levelB) return levelB - levelA;
  const [sizeA, sizeB] = [a.members?.length ?? 0, b.members?.length ?? 0];
  const { size } = teamKinds[TeamCopy];
  if ((sizeA === size) !== (sizeB === size)) return sizeA === size ? 1 : -1;
  return sizeB - sizeA || (b.id ?? 0) - (a.id ?? 0);
}

function challenge(teamType: CommonTeamType): TeamCustomInfo {
  const { errorTips, ...rest } = common(teamType, '极限挑战');
  return {
    ...rest,
    errorTips: {
      ...errorTips,
      [ErrorCodes.activity_start_fight]: '队伍已经进行战斗',
      [ErrorCodes.activity_level_not_open]: '前置难度未通关',
    },
    funcHallInfo(team) {
      const level = levelOf(team);
      return `难度：${challengeLevels[level - 1] ?? level}`;
    },
  };
}

const kinds: Readonly<Partial<Record<CommonTeamType, () => TeamCustomInfo>>> = {
  [TeamCopy]: teamCopy,
  [TeamChallenge]: () => ({
    ...challenge(TeamChallenge),
    funcJumpToView: () => void playerData.activityData?.activityListView?.gotoActivity(CHALLENGE_ACTIVITY),
  }),
  [CrossTeamChallenge]: () => challenge(CrossTeamChallenge),
};

export class TeamHelper {
  /** As things stand now. Kinds with screens of their own, such as fishing, have none. */
  static getCustomInfo(teamType: CommonTeamType): TeamCustomInfo | undefined {
    return kinds[teamType]?.();
  }
}
