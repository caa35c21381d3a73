import { CCLog } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '../views/view-manage';
import type { ViewObject } from '../views/view-object';
import { Greeting, greetings } from './greetings';
import type { EquipScreen } from './slots';

/** How the view of idle rewards is opened. */
export const OutboardViewType = { TYPE_OFFLINE: 1, TYPE_IDLE: 2 } as const;
export type OutboardViewType = (typeof OutboardViewType)[keyof typeof OutboardViewType];

/** The view of idle rewards shares the flag: true once the reward of the time away has been dealt with. */
export const idleReward = { getReward: false };

interface IdleRewardView extends ViewObject {
  initData(type: OutboardViewType, reward: object): void;
}

const isGuided = () => viewManage.guideMask?.isGuide ?? false;

/** More than it takes a broken connection to come back. */
const ATTEMPTS = 3;

/** What the hero earned while the player was away. A tutorial comes first; then the next call asks again. */
export function requestOfflineReward(attempts = ATTEMPTS): void {
  const { stageApi } = gameApi;
  if (!stageApi || isGuided() || idleReward.getReward) {
    greetings.release();
    return;
  }
  stageApi.requestOfflineReward(({ code, data, msg }) => {
    if (code === MsgCode.OK) takeReply(data);
    else if (code !== MsgCode.ERROR && attempts > 1) {
      requestOfflineReward(attempts - 1);
      return;
    } else {
      idleReward.getReward = true;
      CCLog('请求离线挂机奖励失败', msg);
    }
    greetings.release();
  });
}

/** A server may also name what is 0 or empty. */
const isNothing = (value: unknown) => !value || (Array.isArray(value) && value.length === 0);

function takeReply(reward: object = {}): void {
  playerData.needAutoOpenSevenDay = false;
  const { sysFuncOpen } = sysData;
  if (Object.values(reward).every(isNothing)) {
    const isOpen = sysFuncOpen.hasScreen(Functions.SIGN_IN) && sysFuncOpen.IsOpenFunction(Functions.SIGN_IN);
    const hasSignIn = isOpen && playerData.role?.sevenSignReddot();
    if (hasSignIn) greetings.add(Greeting.signIn, () => sysFuncOpen.goHome(Functions.SIGN_IN));
    idleReward.getReward = true;
  } else if (isGuided()) return;
  else if (!sysFuncOpen.IsOpenFunction(Functions.IDLE_REWARDS)) idleReward.getReward = true;
  else greetings.add(Greeting.income, () => showIdleReward(reward));
}

function showIdleReward(reward: object): void {
  // He has collected it at its entrance while other things came first.
  if (idleReward.getReward) return;
  const open = (view: IdleRewardView) => {
    playerData.needAutoOpenSevenDay = true;
    view.show();
    view.initData(OutboardViewType.TYPE_OFFLINE, reward);
  };
  viewManage.shortLoad(DRD.viewObject.outboardView, open);
}

/**
 * Stages that the server passed for the player. What they brought is his at once; stored only when the window shows, the
 * amounts would undo what he has earned and spent since.
 */
export function showOfflinePass(equipView: EquipScreen | null): void {
  const pass = playerData.ionStageOfflinePass;
  if (!pass) return;
  playerData.ionStageOfflinePass = null;
  const { bag, equip, role } = playerData;
  const { rewards, newStageId = 0 } = pass;
  const drops = (pass.equipDrops ?? []).filter(({ id = 0 }) => id > 0);
  const stageBefore = role?._roleData.stageId ?? 0;
  bag?.resultData(rewards);
  if (drops.length > 0) equip?.drawEquip(drops);
  if (role && newStageId > 0 && newStageId !== stageBefore) {
    Object.assign(role._roleData, { stageId: newStageId, stageBoss: 0 });
    overallEventTarget.emit('flushStageId');
  }
  greetings.add(Greeting.stages, () => {
    viewManage.open(DRD.viewObject.equip_offline_challenge, view => view.init(pass, stageBefore));
    if (drops[0]?.id && !role?.getAutoData().autoType) equipView?.presentDrop(drops[0].id);
  });
}
