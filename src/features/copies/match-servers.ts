/*
 * Asks the server which servers meet in a kind of copy and lists their names in a view; without a
 * usable reply nothing opens.
 */
import { gameApi, replyOf } from '#startup/game-api';
import { DRD } from '#state/drd';
import { once } from '#state/one-at-a-time';
import type { CrossSystemType } from '#state/public-def/cross-server';
import { viewManage } from '#ui/views/view-manage';

/** Shows whose players meet in a copy. */
export const showMatchServers = (type: CrossSystemType): Promise<void> =>
  once(`servers ${type}`, async () => {
    const reply = replyOf(await gameApi.setApi.getCrossJoinServers(type));
    if (reply) showServers(reply.list);
  });

/** Shows servers by their names. */
export function showServers(names: readonly string[] = []): void {
  // A missing list counts as empty, so the view still opens, with no servers in it.
  viewManage.open(DRD.viewObject.matchServer, view => {
    view.serverList = names.map(name => ({ name, state: 1 }));
  });
}
