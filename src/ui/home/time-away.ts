import { CCLog } from '#startup/cc-log';
import { MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '../views/view-manage';
import type { ViewObject } from '../views/view-object';
import { Greeting, greetings } from './greetings';
import { type EquipScreen, holders, wrappers } from './neighbours';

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
  const { stageApi } = wrappers();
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

function takeReply(reward: object = {}): void {
  playerData.needAutoOpenSevenDay = false;
  const { sysFuncOpen } = sysData;
  if (Object.keys(reward).length === 0) {
    const hasSignIn =
      holders().role?.sevenSignReddot() && sysFuncOpen.hasScreen(FunctionOpenId.openid_190014);
    if (hasSignIn) sysFuncOpen.goHome(FunctionOpenId.openid_190014);
    idleReward.getReward = true;
  } else if (isGuided()) return;
  else if (!sysFuncOpen.IsOpenFunction(FunctionOpenId.openid_100008)) idleReward.getReward = true;
  else greetings.add(Greeting.income, () => showIdleReward(reward));
}

function showIdleReward(reward: object): void {
  const open = (view: IdleRewardView) => {
    playerData.needAutoOpenSevenDay = true;
    view.show();
    view.initData(OutboardViewType.TYPE_OFFLINE, reward);
  };
  viewManage.shortLoad(DRD.viewObject.outboardView, open);
}

type OfflinePass = NonNullable<typeof playerData.ionStageOfflinePass>;

/** Stages that the server passed for the player, and the equipment that dropped there. */
export function showOfflinePass(equipView: EquipScreen | null): void {
  const pass = playerData.ionStageOfflinePass;
  if (!pass) return;
  playerData.ionStageOfflinePass = null;
  greetings.add(Greeting.stages, () => showPass(pass, equipView));
}

function showPass(pass: OfflinePass, equipView: EquipScreen | null): void {
  const open = (view: ViewObject & { init(pass: OfflinePass): void }) => {
    view.init(pass);
    view.show();
  };
  viewManage.shortLoad(DRD.viewObject.equip_offline_challenge, open);
  const drops = (pass.equipDrops ?? []).filter(({ id = 0 }) => id > 0);
  if (drops.length === 0) return;
  holders().equip?.drawEquip(drops);
  if (holders().role?.getAutoData().autoType) return;
  equipView?.presentDrop(drops[0]!.id!);
}
