import type { CopyEndReply } from '#features/copies/copy-api';
import { CopyRewardView, type TeamScreen } from '#features/copies/rewards/copy-reward-view';
import type { FighterRecord } from '#messages/records/fight-record';
import type { TeamMemberInfo } from '#messages/records/team';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { CycleOperType } from '#state/public-def/counters';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';

interface Fought {
  /** Seconds that were left; nothing for a sweep. */
  fightTime?: number;
  /** None for a sweep. Their `fightScore` is the damage. */
  fightList?: readonly FighterRecord[];
  memberList?: readonly TeamMemberInfo[];
  isNewLevel?: boolean;
}

/** What a visit to the team copy has brought. All of it is stored already. */
export function showTeamRewards(
  reply: CopyEndReply,
  { fightTime, fightList = [], memberList = [], isNewLevel = false }: Fought,
): void {
  const { firstPass, totalRewards = [], assistRewards = [], extendPercs = [], assistCount = 0 } = reply;
  playerData.cycle.updateData(CycleOperType.Day0_Team_Assist, assistCount);
  if (firstPass === 1) showCommonReward(totalRewards);
  else if (assistRewards.length > 0) showCommonReward(assistRewards);
  else if (extendPercs.length > 0) {
    const copy = sysData.sysCopy.getCopyRefById(FubenType.team)!;
    const screen: TeamScreen | null = viewManage.getViewByName('CopyTeamView');
    viewManage.open(DRD.viewObject.jarRewardView, view => {
      view.init(reply, copy, screen, fightList, memberList);
      if (fightTime !== undefined) view.initTime(fightTime, copy.Ttime ?? 0, isNewLevel);
    });
  }
}

/** Of an earlier fight: the next one does not wait for its cards and its podium. */
export function closeOldRewardView(): void {
  viewManage.getViewByName('CopyTeamMvpView')?.close();
  const view = viewManage.getViewByName('CopyRewardView');
  if (view instanceof CopyRewardView) view.forceClose();
}
