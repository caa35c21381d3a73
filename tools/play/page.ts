import { game } from '#engine/game';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { middleOf, textOf } from '../../src/debug/shown';

/** All that can be read on the screen. */
function texts(): string {
  const found: string[] = [];
  game.scene.walk(node => {
    const text = textOf(node);
    if (text && middleOf(node)) found.push(text);
  });
  return found.join(' | ');
}

// Runs in the page, beside the game, for what is typed there.
// Two of them the game makes later, or anew.
Object.defineProperties(globalThis, {
  playerData: { get: () => playerData },
  viewManage: { get: () => viewManage },
});
Object.assign(globalThis, { gameApi, sysData, texts });
