import { veteran } from '#battle/testing/sample-fight';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import { monsterFighter } from '#server/fight-records';
import { gameServerPlugin } from '#server/vite-plugin';
import { startSourcePages } from '#tests/source-pages';
import { gameBundles } from '../../tools/vite/plugin';

const UNITS = 40;
const PLAYERS = 'node_modules/.cache/bench/players.json';

/** Milliseconds that a frame of the running game takes for its drawing and for all else. */
export const benchDrawing = () => inGame('fight', crowd());

/** The same for whatever features set up in their `tests/bench.ts`, by the names of the features. */
export async function benchScenes() {
  const files = Object.keys(import.meta.glob('../../src/features/*/tests/bench.ts'));
  const times = new Map<string, Awaited<ReturnType<typeof inGame>>>();
  for (const file of files)
    times.set(file.split('/').at(-3)!, await inGame('scene', file.replace('../..', '')));
  return times;
}

async function inGame(name: 'fight' | 'scene', ...given: unknown[]) {
  const pages = await startSourcePages([gameBundles(), gameServerPlugin({ path: PLAYERS })]);
  try {
    const { page, run } = await pages.open('?view');
    // Pixels are not what is measured, and without a graphics card they would hold up the rest.
    await page.setViewportSize({ width: 150, height: 267 });
    await page.waitForFunction('globalThis.look?.isReady', undefined, { timeout: 120_000 });
    const times = await run('/tests/bench/painter/fight.ts', name, ...given);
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
