/*
 * Fetches the list of servers and opens the match view with it; without a reply no view opens.
 */
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { viewManage } from '#ui/views/view-manage';

/** Whose guilds meet on the map. */
export async function showMapServers(): Promise<void> {
  const reply = await gameApi.gvgApi.getServerList();
  if (!reply) return;
  viewManage.open(DRD.viewObject.matchServer, view => {
    view.serverList = (reply.list ?? []).map(name => ({ name, state: 1 }));
  });
}
