import { game } from '#engine/game';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { middleOf, textOf as textIn } from '../../src/debug/shown';

/** All that can be read on the screen. */
function texts(): string {
  const found: string[] = [];
  game.scene.walk(node => {
    const text = textIn(node);
    if (text && middleOf(node)) found.push(text);
  });
  return found.join(' | ');
}

/** Of a value: views and nodes, which hold each other, can't be sent as they are. */
function textOf(value: unknown): string {
  try {
    return JSON.stringify(value) ?? '';
  } catch {
    return String(value);
  }
}

// Runs in the page, beside the game, for what is typed there.
// Two of them the game makes later, or anew.
Object.defineProperties(globalThis, {
  playerData: { get: () => playerData },
  viewManage: { get: () => viewManage },
});
Object.assign(globalThis, { gameApi, sysData, texts, textOf });
