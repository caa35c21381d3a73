import { gameApi, MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import type { CrossSystemType } from '#state/public-def/cross-server';
import { viewManage } from '#ui/views/view-manage';

/** Shows whose players meet in a copy. */
export function showMatchServers(type: CrossSystemType): void {
  gameApi.setApi.getCrossJoinServers(type, ({ code, data }) => {
    if (code !== MsgCode.OK) return;
    viewManage.shortLoad(DRD.viewObject.matchServer, view => {
      view.serverList = (data.list ?? []).map(name => ({ name, state: 1 }));
      view.show();
    });
  });
}
