import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { lead } from '#state/tables/function-screens';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent } from '#ui/views/view-object';

/** The way to the war, from wherever it is asked for. `left` runs when the player comes back from there. */
export const openGuildWar = oneAtATime(async (left: () => void = () => {}) => {
  const { guildWar } = playerData;
  const detail = await guildWar.getGuildWarTimeInfo(false);
  if (!detail || (detail.crossGroup ?? 0) <= 0) {
    viewManage.showTips('请等待开启下一轮公会战');
    left();
    return;
  }
  if (!(await guildWar.fetchAllocation())) {
    viewManage.showTips('暂无资格参加公会战');
    left();
    return;
  }
  const scene = await lead(() =>
    viewManage.shortLoad(DRD.viewObject.guildWarScene, view => {
      view.setEventCallback(event => {
        if (event === ViewEvent.close) left();
      });
      view.show();
      view.initView();
    }),
  );
  if (!scene) left();
});
