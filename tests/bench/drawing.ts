import { veteran } from '#battle/testing/sample-fight';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import { monsterFighter } from '#server/fight-records';
import { gameServerPlugin } from '#server/vite-plugin';
import { startSourcePages } from '#tests/source-pages';
import { gameBundles } from '../../tools/vite/plugin';

const UNITS = 40;
const PLAYERS = 'node_modules/.cache/bench/players.json';

/** Milliseconds that a frame of the running game takes for its drawing and for all else. */
export async function benchDrawing() {
  const pages = await startSourcePages([gameBundles(), gameServerPlugin({ path: PLAYERS })]);
  try {
    const { page, run } = await pages.open('?view');
    // Pixels are not what is measured, and without a graphics card they would hold up the rest.
    await page.setViewportSize({ width: 150, height: 267 });
    await page.waitForFunction('globalThis.look?.isReady', undefined, { timeout: 120_000 });
    const times = await run('/tests/bench/painter/fight.ts', 'fight', crowd());
    return times as Awaited<ReturnType<typeof import('./painter/fight').fight>>;
  } finally {
    await pages.close();
  }
}

/** Three heroes against a crowd of monsters. Nobody falls while it is measured. */
function crowd(): FightRecord {
  const lasting = (fighter: FighterRecord) => ({ ...fighter, attrs: { ...fighter.attrs, 2: 1e9 } });
  const heroes = [1, 2, 3].map(role => ({ ...veteran(role, role), companions: [] }));
  const monsters = Array.from({ length: UNITS - heroes.length }, () => monsterFighter(2001, 20)!);
  return { leftFights: heroes.map(lasting), rightFights: monsters.map(lasting), dtMill: 1, winSide: -1 };
}
