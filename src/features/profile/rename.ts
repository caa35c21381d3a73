/*
 * Changes the player's name through a shared input window. openRename shows either the gain of a
 * first change or the price of a later one, and rename checks the input, asks the server and
 * applies the answer. Both rely on isFirstRename, which derives its result from the length of the
 * present name, so no separate flag is stored.
 */
import { gameApi, MsgCode, outcomeOf } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { LONGEST_NAME } from '../role/role-red-points';

/** Tells the maker's platform that the player has another name. */
const RENAMED = 5;

const ownName = (): string => playerData.role._roleData.name ?? '';

/** The first change of name brings something, all others cost. */
export const isFirstRename = (): boolean => ownName().length > LONGEST_NAME;

export function openRename(): void {
  viewManage.shortLoad(DRD.viewObject.changeName, view => {
    // The input is limited to LONGEST_NAME, so a longer name cannot come from this window and
    // marks a player who has not renamed yet. A missing name counts as empty and thus not as
    // first.
    const isFirst = isFirstRename();
    const { ModifyRoleNameRename, ModifyRoleNameCost } = sysData.sysSet.modifyCostRef;
    const [itemId, amount] = isFirst ? ModifyRoleNameRename : ModifyRoleNameCost;
    view.show();
    view.setTitle('请输入您的新名字');
    view.setMaxLength(LONGEST_NAME);
    view.setCostInfo(DRD.icon.itemPath + (sysData.sysItem.getItemCfg(itemId)?.icon ?? ''), amount);
    if (isFirst) view.setDescTxt('首次改名获得');
    view.setBtnRedPoint(isFirst);
    view.setCallback = name => void rename(name);
  });
}

async function rename(name: string): Promise<void> {
  const [itemId, amount] = sysData.sysSet.modifyCostRef.ModifyRoleNameCost;
  // Evaluated anew on confirming. A first change skips both checks, as it needs no items.
  if (!isFirstRename()) {
    if (name === ownName()) {
      viewManage.showTips('名字重复，请重新输入');
      return;
    }
    if (playerData.bag.getAmount(itemId) < amount) {
      viewManage.showTips('道具不足');
      return;
    }
  }
  const result = await gameApi.setApi.modifyPlayerName(name);
  // Only a refusal gets this tip; other failures end at the next line without one.
  if (outcomeOf(result) === 'refused') viewManage.showTips('改名失败');
  if (result.code !== MsgCode.OK) return;
  const { bag, role } = playerData;
  const { consumeItems, rewards = [] } = result.data;
  void bag.resultData(consumeItems);
  void bag.resultData(rewards);
  showCommonReward(rewards);
  // Must precede the event and tellRed: isFirstRename reads this name, so the red point would
  // otherwise still be worked out from the old one.
  role._roleData.name = name;
  overallEventTarget.emit('ChangePlayerName');
  tellRed(RedPointType.changeName);
  viewManage.showTips('改名成功');
  cvSdk.upploadRoleData(RENAMED);
}
