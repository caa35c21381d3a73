import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { lead } from '#state/tables/function-screens';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent } from '#ui/views/view-object';

/** The way to the map, from wherever it is asked for. `opened` runs once it is seen, for the grounds of the guild. */
export const openGuildMap = oneAtATime(async (opened?: () => void) => {
  const { guild } = playerData;
  guild.gvgInfo = (await gameApi.gvgApi.getGvgInfo()) ?? guild.gvgInfo;
  if (!guild.checkGvgOpen()) return;
  // The grounds would have made room for nothing.
  if (!guild.gvgInfo?.isJoin) {
    viewManage.showTips('公会暂时未参与');
    return;
  }
  await lead(() =>
    viewManage.shortLoad(DRD.viewObject.gvgMainView, view => {
      if (opened) view.whenSeen(opened);
      view.isFromGrounds = !!opened;
      view.setEventCallback(event => {
        if (event === ViewEvent.close) void gameApi.gvgApi.closeGvgView();
      });
      view.show();
      void view.init();
    }),
  );
});
