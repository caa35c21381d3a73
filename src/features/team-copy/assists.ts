import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { CommonTeamType } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';

const { TeamCopy } = CommonTeamType;

/** Row of the window-tips table: no more rewards for helpers today. */
const NOTHING_LEFT = 80_002;

const NONE = '#f74343';

const assistRewardsLeft = (): number =>
  sysData.sysCopy.copyParamRef.TeamCopyHelpRewardMax -
  playerData.cycle.getCysNum(CycleOperType.Day0_Team_Assist);

/** How many rewards a helper can still have today. */
export function assistText(): string {
  const left = assistRewardsLeft();
  const shown = left > 0 ? left : `<color=${NONE}>${left}</color>`;
  return `助战奖励(${shown}/${sysData.sysCopy.copyParamRef.TeamCopyHelpRewardMax})`;
}

/** Runs it at once, or asks first whether the player helps for nothing. */
export function afterWarning(act: () => void): void {
  if (assistRewardsLeft() > 0) act();
  else confirmByTips(NOTHING_LEFT, act);
}

/** Who of the team only helps: without a ticket, and for a reward of its own. Copies of players always do. */
export class Assists {
  readonly #memberAssistStatus = new Map<number, number>();

  /** From what the server has told. */
  updateAssistStatus(): void {
    const { copyData, teamData } = playerData;
    this.#memberAssistStatus.clear();
    this.#memberAssistStatus.set(playerData.getPlayerId(), 0);
    for (const { memberId = 0, assistStatus = 0 } of copyData.copyTeamAssistData?.assistInfoList ?? [])
      this.#memberAssistStatus.set(memberId, assistStatus);
    for (const id of teamData.getMirrorIds(TeamCopy)) this.#memberAssistStatus.set(id, 1);
  }

  has(memberId = 0): boolean {
    return this.#memberAssistStatus.get(memberId) === 1;
  }

  get isOwn(): boolean {
    return this.has(playerData.getPlayerId());
  }

  /** The player changes his mind. False when he may not, or has to confirm it first. */
  toggle(tickets: number): boolean {
    const { teamData } = playerData;
    const members = teamData.getTeam(TeamCopy)?.members;
    const wanted = this.isOwn ? 0 : 1;
    if (members && !wanted && tickets === 0) {
      viewManage.showTips('门票不足，不能取消助战');
      return false;
    }
    if (members && wanted) {
      const helpers = members.filter(({ id }) => this.has(id)).length;
      if (helpers >= members.length - 1) {
        viewManage.showTips('队伍不能全为助战玩家');
        return false;
      }
      if (assistRewardsLeft() <= 0) {
        confirmByTips(NOTHING_LEFT, () => {
          if (teamData.isInTeam(TeamCopy)) gameApi.copyApi.getChangeAssist(1);
        });
        return false;
      }
    }
    this.#memberAssistStatus.set(playerData.getPlayerId(), wanted);
    if (members) gameApi.copyApi.getChangeAssist(wanted);
    return true;
  }
}
