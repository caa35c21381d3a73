import { gameApi, MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import type { CrossSystemType } from '#state/public-def/cross-server';
import { viewManage } from '#ui/views/view-manage';

/** Shows whose players meet in a copy. */
export function showMatchServers(type: CrossSystemType): void {
  gameApi.setApi.getCrossJoinServers(type, ({ code, data }) => {
    if (code === MsgCode.OK) showServers(data.list);
  });
}

/** Shows servers by their names. */
export function showServers(names: readonly string[] = []): void {
  viewManage.open(DRD.viewObject.matchServer, view => {
    view.serverList = names.map(name => ({ name, state: 1 }));
  });
}
