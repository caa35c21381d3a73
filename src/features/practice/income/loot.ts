import type { ItemChange } from '#messages/records/item-change';
import { playerData } from '#state/player-data';
import { showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';

/** What a robbery has brought; a halo that is out may have had nothing. */
export function takeLoot({ status, award = [] }: { status?: number; award?: ItemChange[] }): void {
  void playerData.bag.resultData(award);
  if (award.length > 0) showCommonReward(award);
  else viewManage.showTips(status ? '对方的阵法离开了练功房' : '抢夺失败');
}
