import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { viewManage } from '#ui/views/view-manage';
import { LEAST_MEMBERS } from './timetable';

/** The way to the war, from wherever it is asked for. */
export const openGuildWar = oneAtATime(async () => {
  const { guild, guildWar } = playerData;
  const detail = await guildWar.getGuildWarTimeInfo();
  if (!detail || (detail.crossGroup ?? 0) <= 0) {
    const isSmall = detail && (guild.guilddata?.memberNum ?? LEAST_MEMBERS) < LEAST_MEMBERS;
    viewManage.showTips(isSmall ? `公会人数达到${LEAST_MEMBERS}人才能参加公会战` : '请等待开启下一轮公会战');
    return;
  }
  if (!(await guildWar.fetchAllocation())) {
    viewManage.showTips('暂无资格参加公会战');
    return;
  }
  await new Promise<void>(done =>
    viewManage.shortLoad(DRD.viewObject.guildWarScene, view => {
      view.show();
      view.initView();
      done();
    }),
  );
});
